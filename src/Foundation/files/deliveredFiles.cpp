#include "Foundation/files/deliveredFiles.h"

#include "Foundation/files/documentPaths.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/files/wholeFiles.h"

#include <wx/filename.h>
#include <wx/log.h>

namespace {

/// The client's own copies bear this date. Another one is what the user has saved under the same name.
constexpr time_t dateOfCopies = 1'577'836'800; // 1 January 2020

/// A file that is up to date already costs no write.
void copyFile(const wxString& from, const wxString& to) {
    const auto delivered = readWholeFile(from);
    if (delivered && wxFileName::Exists(to)) {
        if (wxFileModificationTime(to) != dateOfCopies) return;
        if (const auto present = readWholeFile(to); present && *present == *delivered) return;
    }
    const auto copied = delivered ? writeWholeFile(to, *delivered) : Result<void>(Failure{delivered.error()});
    if (!copied) wxLogWarning("%s", copied.error());
    const wxDateTime date(dateOfCopies);
    if (copied) wxFileName(to).SetTimes(nullptr, &date, nullptr);
}

void copyFolder(const wxString& from, const wxString& to) {
    ensureFolder(to);
    for (const wxString& file : filesIn(from))
        copyFile(file, to + "/" + wxFileName(file).GetFullName());
}

} // namespace

void copyDeliveredFiles() {
    const DocumentPaths& documents = documentPaths();
    copyFolder(programPaths().firmwareFolder(), documents.firmwareFolder());
    copyFolder(programPaths().baseMapsFolder(), documents.baseMapsFolder());
}
