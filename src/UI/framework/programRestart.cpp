#include "UI/framework/programRestart.h"

#include "Foundation/texts/textNames.h"
#include "UI/framework/messageBoxes.h"

#include <wx/app.h>
#include <wx/stdpaths.h>
#include <wx/utils.h>
#include <wx/window.h>

ProgramStarter& programStarter() {
    static ProgramStarter starter = [](const std::vector<wxString>& switches) {
        std::vector<wxString> words = {wxStandardPaths::Get().GetExecutablePath()};
        words.insert(words.end(), switches.begin(), switches.end());
        std::vector<const wchar_t*> arguments;
        for (const wxString& word : words)
            arguments.push_back(word.wc_str());
        arguments.push_back(nullptr);
        return wxExecute(arguments.data(), wxEXEC_ASYNC | wxEXEC_MAKE_GROUP_LEADER) > 0;
    };
    return starter;
}

bool restartProgram(Edition edition, const std::vector<wxString>& arguments) {
    std::vector<wxString> switches = {edition == Edition::vetrano ? "-vetrano" : "-nerox"};
    if (runMode().developer) switches.push_back("-dev");
    switches.insert(switches.end(), arguments.begin(), arguments.end());
    wxWindow* frame = wxTheApp->GetTopWindow();
    if (!programStarter()(switches)) {
        showError(frame, Text::restartFailed, Text::information);
        return false;
    }
    frame->CallAfter([frame] { frame->Close(true); });
    return true;
}
