#include "Foundation/files/documentPaths.h"

#include "Foundation/files/fileNames.h"
#include "Foundation/files/pathJoining.h"

#include <wx/filename.h>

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

wxString DocumentPaths::deviceOf(const wxString& path) const {
    wxString below;
    if (!path.StartsWith(productFolder() + "/", &below) || !below.Contains("/")) return {};
    const wxString name = below.BeforeFirst('/');
    return name == firmwareName || name == baseMapsName ? wxString() : name;
}

bool ensureFolder(const wxString& path) {
    return wxFileName::Mkdir(path, wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
}
