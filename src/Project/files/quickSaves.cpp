#include "Project/files/quickSaves.h"

#include "Application/memoryMap/memoryMap.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/fileNames.h"
#include "Foundation/files/wholeFiles.h"
#include "Project/files/projectFile.h"

#include <wx/filename.h>
#include <wx/wfstream.h>
#include <wx/zipstrm.h>

#include <memory>

namespace {

constexpr char timeFormat[] = "%Y%m%d_%H%M_%S";
constexpr std::size_t mostCopies = 100;

wxString endingOf(CopyReason reason) {
    constexpr const char* words[] = {"_permanent", "_loaded", "_replaced", "_exit", "_upgrade"};
    return words[static_cast<int>(reason)] + getProjectExtension();
}

/// From the oldest to the newest, without those that the user has renamed.
wxArrayString copiesIn(const wxString& folder, const wxString& ending) {
    wxArrayString copies = filesIn(folder, "????????_????_??" + ending);
    copies.Sort();
    return copies;
}

/// Of the project's text. The archive around it holds the time, too.
std::uint32_t checksumOf(const wxString& path) {
    wxFFileInputStream file(path);
    wxZipInputStream archive(file);
    const std::unique_ptr<wxZipEntry> project(archive.GetNextEntry());
    return project ? project->GetCrc() : 0;
}

/// The copy before this one, when both hold the same values. An older equal one tells nothing: the newest
/// copy is what people go back to. By its name a copy of an exit tells what was open then, so it stays beside
/// one that was made for another reason.
wxString equalPredecessor(const wxString& path, CopyReason reason) {
    const wxArrayString copies = copiesIn(wxPathOnly(path), "_*" + getProjectExtension());
    const int index = copies.Index(path);
    if (index < 1) return {};
    const wxString& previous = copies[index - 1];
    if (reason == CopyReason::exit && !previous.EndsWith(endingOf(reason))) return {};
    const bool isEqual = wxFileName::GetSize(previous) == wxFileName::GetSize(path) &&
                         checksumOf(previous) == checksumOf(path);
    return isEqual ? previous : wxString();
}

/// The client has written it at the time in its name, and nobody since.
bool isUntouched(const wxFileName& copy) {
    wxDateTime time;
    wxString::const_iterator end;
    return time.ParseFormat(copy.GetName(), timeFormat, &end) &&
           (copy.GetModificationTime() - time).Abs() < wxTimeSpan::Minute();
}

void removeOldest(const wxArrayString& copies) {
    for (std::size_t i = 0; i + mostCopies < copies.size(); ++i)
        if (isUntouched(copies[i])) wxRemoveFile(copies[i]);
}

} // namespace

wxString quickSaveFile(CopyReason reason, const DocumentPaths& device) {
    const wxString folder = device.quickSaveFolder() + "/";
    ensureFolder(folder); // without it the writer fails and tells the path
    wxDateTime time = wxDateTime::Now();
    while (!wxFindFirstFile(folder + time.Format(timeFormat) + "_*").empty()) // they are sorted by their time
        time += wxTimeSpan::Second();
    return folder + time.Format(timeFormat) + endingOf(reason);
}

wxString copyOfLastExit(const DocumentPaths& device) {
    const wxArrayString copies = copiesIn(device.quickSaveFolder(), "_*" + getProjectExtension());
    const bool isNewest = !copies.empty() && copies.back().EndsWith(endingOf(CopyReason::exit));
    return isNewest ? copies.back() : wxString();
}

Result<wxString> writeQuickSaveCopy(eMemoryMap& map, CopyReason reason) {
    eMemoryMap copy(map);
    copy.copyEcuOnlyVariables(eMemoryMap::VariablesImage{}, copy.variablesImage); // they make no difference
    const wxString path = quickSaveFile(reason, map.home.folders());
    if (const auto written = writeProjectFile(copy, path, false); !written) return Failure{written.error()};
    map.home.copied(path);
    if (const wxString equal = equalPredecessor(path, reason); !equal.empty()) {
        wxRemoveFile(path);
        map.home.copied(equal);
        return equal;
    }
    removeOldest(copiesIn(wxPathOnly(path), endingOf(reason)));
    return path;
}
