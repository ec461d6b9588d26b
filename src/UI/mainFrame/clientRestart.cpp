#include "UI/mainFrame/clientRestart.h"

#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Core/logs/logFiles.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/fileNames.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectFile.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/programRestart.h"
#include "UI/mainFrame/mainFrame.h"

namespace {

/// False when the user would rather not restart.
bool keepProject(QorFrame& frame, Edition edition, std::vector<wxString>& files) {
    eMemoryMap& map = mainMemoryMap();
    if (!map.isProjectOpen()) return true;
    // What the ECU keeps behind its password does not lie open on the PC.
    if (communication().firmware().has(eFirmwareInfo::passwordSet))
        return map.compareImageWithBackup() || edition != runMode().edition /* he was asked */ ||
               confirm(&frame, {.text = Text::askRestartWithUnsavedChanges, .preset = Answer::no});
    files.push_back(quickSaveFile());
    return !showFailure(&frame, writeProjectFile(map, files.back(), false));
}

bool keepRecording(QorFrame& frame, std::vector<wxString>& files) {
    if (!frameStore().hasFrames()) return true;
    const wxString folder = documentPaths().logsFolder();
    ensureFolder(folder); // without it the writer fails and tells the path
    files.push_back(folder + wxDateTime::Now().Format("/%Y%m%d_%H%M_%S_restart") + logExtension);
    const wxBusyCursor busy;
    return !showFailure(&frame, saveLogFile(liveData(), files.back()));
}

} // namespace

void restartClient(QorFrame& frame, Edition edition) {
    std::vector<wxString> files;
    if (!keepProject(frame, edition, files) || !keepRecording(frame, files)) return;
    // Neither a recording nor a project means the same under other definitions.
    std::vector<wxString> arguments = {wxString::Format("-restart=%d", mainMemoryMap().firmwareVersion())};
    arguments.insert(arguments.end(), files.begin(), files.end());
    if (edition != runMode().edition) arguments.clear();
    showFailure(&frame, frame.saveSettings()); // the new client may read them before this one has closed
    restartProgram(edition, arguments);
}
