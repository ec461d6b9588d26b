/*
 * Saves the open work, builds a command line that lets a new process take it up, and closes this
 * client only when that process has started.
 */
#include "UI/mainFrame/clientRestart.h"

#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandLine.h"
#include "Core/link/communication.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/messageBoxes.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/mainFrame/unsavedWork.h"

#include <wx/stdpaths.h>
#include <wx/utils.h>

ProgramStarter& programStarter() {
    // The static object is handed out by reference, so assigning to it replaces the starter for
    // later calls. The pointers in `words` stay valid because `program` and `arguments` outlive
    // the call.
    static ProgramStarter starter = [](const std::vector<wxString>& arguments) {
        const wxString program = wxStandardPaths::Get().GetExecutablePath();
        std::vector<const wchar_t*> words = {program.wc_str()};
        for (const wxString& argument : arguments)
            words.push_back(argument.wc_str());
        words.push_back(nullptr);
        return wxExecute(words.data(), wxEXEC_ASYNC | wxEXEC_MAKE_GROUP_LEADER) > 0;
    };
    return starter;
}

void restartClient(QorFrame& frame, Edition edition) {
    ValuesHome& home = mainMemoryMap().home;
    if (showFailure(&frame, keepWork())) return;
    if (showFailure(&frame, home.giveWay())) return; // the new client gets them from a file
    showFailure(&frame, frame.saveSettings()); // the new client may read them before this one has closed

    std::vector<wxString> arguments = {edition == Edition::vetrano ? "-vetrano" : "-nerox"};
    if (runMode().developer) arguments.push_back("-dev");
    // The project is passed on only to the same edition, and not while it runs in the ECU.
    const bool isForNew = edition == runMode().edition && !communication().runsProject();
    if (isForNew && home.isInFile()) {
        if (home.keptIn() != home.file() && home.isOwnFile(home.file()))
            arguments.push_back(CommandLine::copyOf + home.file());
        arguments.push_back(home.keptIn());
    }
    if (!programStarter()(arguments)) return showError(&frame, Text::restartFailed, Text::information);
    // Closing waits until the current event is done, so callers still have a frame; `true` allows
    // no veto.
    frame.CallAfter([&frame] { frame.Close(true); });
}
