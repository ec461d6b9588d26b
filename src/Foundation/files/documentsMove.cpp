#include "Foundation/files/documentsMove.h"

#include "Foundation/files/documentPaths.h"
#include "Foundation/files/fileNames.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/xmlHelpers.h"

#include <wx/dir.h>
#include <wx/filename.h>
#include <wx/log.h>

#include <initializer_list>
#include <set>

namespace {

Result<void> copyFile(const wxString& from, const wxString& to) {
    const auto content = readWholeFile(from);
    if (!content) return Failure{content.error()};
    ensureFolder(wxPathOnly(to));
    return writeWholeFile(to, *content);
}

enum class Original { stays, goes };

void takeAlong(const wxString& from, const wxString& to, std::initializer_list<const char*> patterns,
               Original original = Original::stays) {
    wxArrayString files;
    for (const Edition edition : {Edition::nerox, Edition::vetrano})
        for (const char* pattern : patterns)
            if (const wxString folder = from + "/" + getProductFolderName(edition); wxDir::Exists(folder))
                wxDir::GetAllFiles(folder, &files, pattern);
    for (const wxString& file : files) {
        const wxString target = to + file.Mid(from.length());
        if (wxFileName::Exists(target)) continue;
        if (const auto copied = copyFile(file, target); !copied)
            wxLogWarning("%s", copied.error());
        else if (original == Original::goes)
            wxRemoveFile(file);
    }
}

/// Devices that only the old place knows: what lies in their folders, such as the values from before an
/// upgrade, is lost on an ECU that counts as new.
void takeDevicesAlong(const wxString& from, const wxString& to) {
    const SharedFileLock lock(to);
    const auto old = loadXmlFile(from), present = loadXmlFile(to);
    if (!old || !present) return;
    std::set<wxString> ids, names;
    for (const wxXmlNode& device : XmlChildren(present->GetRoot(), "device")) {
        ids.insert(device.GetAttribute("id"));
        names.insert(device.GetAttribute("name").Lower());
    }
    for (const wxXmlNode& device : XmlChildren(old->GetRoot(), "device"))
        if (!ids.contains(device.GetAttribute("id")) && !names.contains(device.GetAttribute("name").Lower()))
            present->GetRoot()->AddChild(new wxXmlNode(device));
    if (const auto written = writeXmlFile(to, *present); !written) wxLogWarning("%s", written.error());
}

} // namespace

void takeClientFilesAlong(const DocumentPaths& from, const DocumentPaths& to) {
    takeAlong(from.configurationRoot(), to.configurationRoot(),
              {"config.xml", "logChannels.xml", "mathChannels.xml"});
    takeAlong(from.documentsRoot(), to.documentsRoot(), {"devices.xml", "userDefault.*", "desktops.*"});
    for (const Edition edition : {Edition::nerox, Edition::vetrano}) {
        const wxString list = "/" + getProductFolderName(edition) + "/devices.xml";
        takeDevicesAlong(from.documentsRoot() + list, to.documentsRoot() + list);
    }
    takeAlong(from.documentsRoot(), to.documentsRoot(), {"beforeUpgrade.*"}, Original::goes);
}
