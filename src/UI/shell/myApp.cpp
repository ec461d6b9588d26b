/*
 * Starts the client in a fixed order and takes it down again. The edition comes from the command
 * line, the stored choice or the dialog, and the run mode is set from it before the run and its
 * window are built. Signals and the normal end both lead to the run held here.
 */
#include "UI/shell/myApp.h"

#include "Foundation/files/crashReporter.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/textNames.h"
#include "UI/about/splashScreens.h"
#include "UI/commands/fileOpening.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/toolkitSetup.h"
#include "UI/shell/clientRun.h"
#include "UI/shell/startupDialog.h"
#include "UI/tables/glContext.h"

#include <wx/filefn.h>
#include <wx/image.h>
#include <wx/log.h>
#include <wx/stdpaths.h>

#include <csignal>

namespace {

/// As stored, else as the user chooses now; none when he does not.
std::optional<Edition> askEdition(const ClientSurroundings& surroundings) {
    UserRegistry registry(surroundings.userValuesFile,
                          ProgramPaths(surroundings.programFolder).deliveredValuesFile());
    constexpr long neroxStored = 1, vetranoStored = 2;
    // Any number but 1 or 2 counts as no stored choice, so the dialog asks.
    const long stored = registry.number(StoredValue::startupDeviceType);
    if (stored == neroxStored) return Edition::nerox;
    if (stored == vetranoStored) return Edition::vetrano;

    StartupDialog dialog;
    if (dialog.ShowModal() != wxID_OK) return std::nullopt;
    const bool isVetrano = dialog.edition() == Edition::vetrano;
    if (dialog.isRemembered()) {
        // A choice that cannot be stored is logged, and this start still goes on with it.
        const auto saved =
            registry.setNumber(StoredValue::startupDeviceType, isVetrano ? vetranoStored : neroxStored);
        if (!saved) wxLogError("%s", saved.error());
    }
    return dialog.edition();
}

} // namespace

// Defined here, where ClientRun is complete, because the unique pointer to it needs its
// destructor.
MyApp::MyApp() = default;
MyApp::~MyApp() = default;

bool MyApp::OnInit() {
    installCrashReporter("QOR NEROX " + firmwareVersionText(newestFirmwareVersion));
    // By itself the toolkit shows every logged error in a box.
    delete wxLog::SetActiveTarget(new wxLogStderr);
    wxInitAllImageHandlers();
    setUpToolkit();

    // The first argument is the program itself and is left out.
    const CommandLine commandLine =
        parseCommandLine({argv.GetArguments().begin() + 1, argv.GetArguments().end()});
    // A developer starts the program over the data of the folder in which he stands.
    const auto surroundings = ClientSurroundings::ofSystem(
        commandLine.developer ? wxGetCwd() : wxPathOnly(wxStandardPaths::Get().GetExecutablePath()));
    const auto edition = commandLine.edition ? commandLine.edition : askEdition(surroundings);
    // With false the toolkit ends the program without entering the event loop or calling OnExit.
    if (!edition) return false;
    runMode() = {*edition, commandLine.developer, commandLine.helpEditor};

    // The toolkit takes a plain function here, so the lambda captures nothing and reaches the
    // object through wxTheApp.
    for (const int signal : {SIGTERM, SIGHUP, SIGINT}) // the toolkit calls this from its event loop
        SetSignalHandler(signal, [](int) { static_cast<MyApp*>(wxTheApp)->endSession(); });
    // Runs beside the rest of the start; its destructor joins it, so OnInit does not return before
    // it is done.
    const std::jthread glDriver = preloadGlDriver();
    showStartScreen();
    m_run = std::make_unique<ClientRun>(surroundings);
    m_run->show();
    for (const CommandLine::File& file : commandLine.files)
        openFile(m_run->frame(), file);
    if (appSettings().darkModeNoticePending && appSettings().darkModeActive)
        showInformation(nullptr, Text::darkModeNotice, Text::importantInformation);
    return true;
}

void MyApp::endSession() {
    if (!m_run) std::_Exit(0); // nothing is there to be saved yet
    m_run->endSession();
}

int MyApp::OnExit() {
    // The run goes first, while the toolkit it was built on is still there.
    m_run.reset();
    return wxApp::OnExit();
}
