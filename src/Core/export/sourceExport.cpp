#include "Core/export/sourceExport.h"

#include "Foundation/files/userRegistry.h"
#include "Foundation/files/wholeFiles.h"

#include <wx/log.h>

#include <set>

namespace {

/// In the order of `ExportFolder`.
constexpr const char* folderSettings[] = {
    "exportHelpSourceFolder",    "exportFirmwareIncludeFolder", "exportFirmwareSourceFolder",
    "exportFirmwareBuildFolder", "exportLoggerIncludeFolder",   "exportDashboardFolder",
};
constexpr char dashboardModuleSetting[] = "exportDashboardFileName";

const char* settingOf(ExportFolder folder) {
    return folderSettings[static_cast<int>(folder)];
}

Result<void> write(const GeneratedFile& file, const UserRegistry& settings) {
    const wxString folder = settings.text(settingOf(file.folder));
    if (!folder.StartsWith("/"))
        return Failure{wxString::Format("%s is not set to a full path in %s", settingOf(file.folder),
                                        UserRegistry::standardFile())};
    return writeWholeFile(folder + '/' + file.name, file.text.utf8_string());
}

void report(const GeneratedFile& file, const wxString& text) {
    if (wxLog::IsLevelEnabled(wxLOG_Message, wxLOG_COMPONENT))
        wxLogger(wxLOG_Message, __FILE__, __LINE__, file.step, wxLOG_COMPONENT).Log("%s", text);
}

} // namespace

GeneratedFiles buildCMemoryMap(const eLogMap& map, const UserRegistry& settings) {
    GeneratedFiles files{exportChannelList(map)};
    append(files, buildBatFile(settings.text(settingOf(ExportFolder::firmwareBuild))));
    append(files, buildCANLogMap(map));
    files.push_back(logStructureHeader(map));

    GeneratedFiles forLogger = dashboardFiles(map, settings.text(dashboardModuleSetting));
    append(forLogger, {channelScheduleHeader(map), fastDivisionSource()});
    for (GeneratedFile& file : forLogger)
        if (file.needs.empty()) file.needs = files.back().name;
    append(files, forLogger);
    return files;
}

bool writeGeneratedFiles(const GeneratedFiles& files, const UserRegistry& settings) {
    std::set<wxString> written;
    for (const GeneratedFile& file : files) {
        if (!file.needs.empty() && !written.contains(file.needs)) continue;
        if (const Result<void> result = write(file, settings); !result) {
            const wxString& name = file.nameInLog.empty() ? file.name : file.nameInLog;
            report(file, "Cannot open file " + name + " for writting");
            report(file, result.error());
            continue;
        }
        written.insert(file.name);
        if (file.announced) report(file, "File " + file.name + " created sucessfully !");
    }
    return written.size() == files.size();
}
