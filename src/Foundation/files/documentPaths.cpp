#include "Foundation/files/documentPaths.h"

#include "Foundation/files/fileNames.h"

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

/// Where an entry of the same name exists in other letter case, that one is meant: names in data files and
/// folders of documents that moved here from elsewhere don't always agree in case.
wxString pathBelow(const wxString& folder, const wxString& relative) {
    wxString path = folder;
    for (const wxString& name : wxStringTokenize(relative, "/", wxTOKEN_STRTOK))
        path += "/" + existingName(path, name);
    return path;
}

} // namespace

wxString DocumentPaths::configuration(const wxString& name) const {
    return pathBelow(m_configurationRoot, getProductFolderName() + "/" + name);
}

wxString DocumentPaths::product(const wxString& name) const {
    return pathBelow(m_documentsRoot, getProductFolderName() + "/" + name);
}

wxString DocumentPaths::deliveredLayout() const {
    return product("programDefault" + getLayoutExtension());
}

wxString DocumentPaths::userDefaultLayout() const {
    return product("userDefault" + getLayoutExtension());
}

wxString DocumentPaths::desktopsFile(const wxString& deviceName) const {
    return product(deviceName + "/desktops" + getLayoutExtension());
}

bool DocumentPaths::isQuickSave(const wxString& path) {
    return path.Contains(wxString::Format("/%s/", quickSavesName));
}

wxString DocumentPaths::deviceOf(const wxString& path) const {
    wxString below;
    if (!path.StartsWith(productFolder() + "/", &below) || !below.Contains("/")) return {};
    const wxString name = below.BeforeFirst('/');
    return name == firmwareName || name == baseMapsName ? wxString() : name;
}

wxString DocumentPaths::nameWithCar(const wxString& path) const {
    wxString below;
    if (path.StartsWith(productFolder() + "/", &below)) return below;
    const wxString folder = wxFileNameFromPath(wxPathOnly(path));
    return folder.empty() ? path : folder + "/" + wxFileNameFromPath(path);
}

bool ensureFolder(const wxString& path) {
    return wxFileName::Mkdir(path, wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
}
