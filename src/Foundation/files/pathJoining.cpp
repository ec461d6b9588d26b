#include "Foundation/files/pathJoining.h"

#include <wx/dir.h>
#include <wx/filename.h>
#include <wx/tokenzr.h>

namespace {

/// The entry's name as the folder spells it; the name itself when there is none.
wxString existingName(const wxString& folder, const wxString& name) {
    if (wxFileName::Exists(folder + "/" + name) || !wxDir::Exists(folder)) return name;
    const wxDir entries(folder);
    wxString entry;
    for (bool more = entries.IsOpened() && entries.GetFirst(&entry); more; more = entries.GetNext(&entry))
        if (entry.IsSameAs(name, false)) return entry;
    return name;
}

} // namespace

wxString pathBelow(const wxString& folder, const wxString& relative) {
    wxString path = folder;
    wxStringTokenizer names(relative, "\\/", wxTOKEN_STRTOK);
    while (names.HasMoreTokens())
        path += "/" + existingName(path, names.GetNextToken());
    return path;
}
