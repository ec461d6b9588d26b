#include "Foundation/files/documentsMove.h"

#include "Foundation/files/documentPaths.h"
#include "Foundation/files/fileNames.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/xmlHelpers.h"

#include <wx/filename.h>
#include <wx/log.h>

#include <initializer_list>
#include <map>
#include <set>

namespace {

Result<void> copyFile(const wxString& from, const wxString& to) {
    const auto content = readWholeFile(from);
    if (!content) return Failure{content.error()};
    ensureFolder(wxPathOnly(to));
    return writeWholeFile(to, *content);
}

/// One that goes is what the client works with, so it also replaces an older file there, which is kept beside
/// it.
enum class Original { stays, goes };

bool isNewer(const wxString& file, const wxString& other) {
    return wxFileName(file).GetModificationTime() > wxFileName(other).GetModificationTime();
}

void takeAlong(const wxString& from, const wxString& to, std::initializer_list<const char*> patterns,
               Original original = Original::stays) {
    for (const char* pattern : patterns)
        for (const wxString& file : filesIn(from, pattern, wxDIR_DEFAULT)) {
            const wxString target = to + file.Mid(from.length());
            if (wxFileName::Exists(target)) {
                if (original == Original::stays || !isNewer(file, target)) continue;
                wxRenameFile(target, wxPathOnly(target) + "/earlier " + wxFileNameFromPath(target));
            }
            if (const auto copied = copyFile(file, target); !copied)
                wxLogWarning("%s", copied.error());
            else if (original == Original::goes)
                wxRemoveFile(file);
        }
}

/// The list of devices is a file like any other, and may name any folder.
bool isPlainName(const wxString& name) {
    return !name.empty() && !name.Contains("/") && !name.StartsWith(".");
}

/// Devices that only the old place knows, and the files in the folder of each: they go into the folder that
/// the same ECU has there. Where another one bears its name, a new device goes by its id.
void takeDevicesAlong(const wxString& from, const wxString& to) {
    constexpr char list[] = "/devices.xml";
    const SharedFileLock lock(to + list);
    const auto old = loadXmlFile(from + list), present = loadXmlFile(to + list);
    if (!old || !present) return;
    std::map<wxString, wxString> names;
    std::set<wxString> taken;
    for (const wxXmlNode& device : XmlChildren(present->GetRoot(), "device")) {
        names.emplace(device.GetAttribute("id"), device.GetAttribute("name"));
        taken.insert(device.GetAttribute("name").Lower());
    }
    for (const wxXmlNode& device : XmlChildren(old->GetRoot(), "device")) {
        const wxString id = device.GetAttribute("id"), name = device.GetAttribute("name");
        const wxString newName = taken.contains(name.Lower()) ? id : name;
        if (!names.contains(id) && taken.insert(newName.Lower()).second) {
            auto* const added = new wxXmlNode(device);
            added->DeleteAttribute("name");
            added->AddAttribute("name", newName);
            present->GetRoot()->AddChild(added);
            names.emplace(id, newName);
        }
        if (!names.contains(id) || !isPlainName(name) || !isPlainName(names[id])) continue;
        const wxString folder = from + "/" + name, newFolder = to + "/" + names[id];
        takeAlong(folder, newFolder, {"desktops.*"});
        takeAlong(folder, newFolder, {"beforeUpgrade.*"}, Original::goes);
    }
    if (const auto written = writeXmlFile(to + list, *present); !written) wxLogWarning("%s", written.error());
}

} // namespace

void takeClientFilesAlong(const DocumentPaths& from, const DocumentPaths& to) {
    for (const Edition edition : {Edition::nerox, Edition::vetrano}) {
        const wxString product = "/" + getProductFolderName(edition);
        const wxString documents = from.documentsRoot() + product,
                       newDocuments = to.documentsRoot() + product;
        takeAlong(from.configurationRoot() + product, to.configurationRoot() + product,
                  {"config.xml", "logChannels.xml", "mathChannels.xml"});
        takeAlong(documents, newDocuments, {"devices.xml", "userDefault.*", "desktops.*"});
        takeDevicesAlong(documents, newDocuments);
    }
}
