#include "UI/connection/clientLink.h"

#include "Application/autotune/autotuneRecord.h"
#include "Application/autotune/cellLocks.h"
#include "Application/dyno/dynoSamples.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/scope/scopeData.h"
#include "Core/link/scopeFetching.h"
#include "Core/link/upgradeBackup.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/connection/firmwareUpgrade.h"
#include "UI/connection/infoPanel.h"
#include "UI/desktops/desktopCommands.h"
#include "UI/device/devicePasswordDialog.h"
#include "UI/framework/inputGrab.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/programTitle.h"
#include "UI/framework/textField.h"
#include "UI/framework/typedEntry.h"
#include "UI/mainFrame/clientRestart.h"
#include "UI/mainFrame/definitionSwitch.h"
#include "UI/mainFrame/frameCommands.h"
#include "UI/mainFrame/linkDisplay.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/mainFrame/unsavedWork.h"

#include <wx/log.h>
#include <wx/progdlg.h>

namespace {

/// The "Connecting" dialog makes way for a question.
class ProgressPause {
public:
    explicit ProgressPause(ClientLink& link) : m_link(link) { m_link.suspendProgress(true); }
    ~ProgressPause() { m_link.suspendProgress(false); }
    ProgressPause(const ProgressPause&) = delete;
    ProgressPause& operator=(const ProgressPause&) = delete;

private:
    ClientLink& m_link;
};

} // namespace

ClientLink::ClientLink(QorFrame& frame, const wxString& wantedPorts)
    : m_frame(frame), m_infoPanel(new InfoPanel(&frame)), m_connection({.link = communication(),
                                                                        .map = mainMemoryMap(),
                                                                        .liveMap = liveLogMap(),
                                                                        .recorder = frameRecorder(),
                                                                        .host = *this},
                                                                       wantedPorts) {}

ClientLink::~ClientLink() = default;

/// A progress dialog grabs nothing, but switches the frame off.
bool ClientLink::isInputTaken() const {
    return isInputGrabbed() || !m_frame.IsEnabled();
}

bool ClientLink::isUserBusy() const {
    return (isInputGrabbed() && !mayEcuReturn()) || !m_frame.IsEnabled() || isUserTyping();
}

void ClientLink::refuse(Refusal reason, const eFirmwareInfo& ecu) {
    const ProgressPause pause(*this);
    if (reason == Refusal::otherEdition)
        changeEdition(static_cast<Edition>(ecu.edition));
    else if (reason == Refusal::newerThanClient)
        showError(&m_frame, localizedText(Text::ecuNeedsNewerClient, ecu.version / 1000, ecu.version % 1000));
    else
        showError(&m_frame, Text::ecuWriteFailed);
}

void ClientLink::changeEdition(Edition edition) {
    const wxString reason =
        localizedText(edition == Edition::vetrano ? Text::restartsForVetrano : Text::restartsForNerox);
    const wxString question = reason + "\n\n" + localizedText(Text::askRestartWithUnsavedChanges);
    if (mainMemoryMap().compareImageWithBackup())
        showInformation(&m_frame, reason);
    else if (!confirm(&m_frame, {.text = question, .preset = Answer::no}))
        return;
    restartForEdition(m_frame, edition);
}

bool ClientLink::offerUpgrade(Refusal reason) {
    m_progress.reset();
    const wxString question = reason == Refusal::unfinishedUpgrade
                                  ? localizedText(Text::askFinishUpgrade)
                                  : localizedText(Text::askUpgradeOldFirmware,
                                                  firmwareVersionText(communication().firmware().version));
    const Answer preset = reason == Refusal::unfinishedUpgrade ? Answer::yes : Answer::no;
    if (confirm(&m_frame, {.text = question, .preset = preset})) return upgradeFirmware(m_frame, *this, {});
    // A firmware that runs can be connected as it is.
    if (hasUpgradeBackup() && !communication().firmware().has(eFirmwareInfo::bootloaderOnly))
        retireUpgradeBackup();
    return false;
}

void ClientLink::upgradeFirmwareFromMenu(const wxString& path) {
    upgradeFirmware(m_frame, *this, path);
}

void ClientLink::selectDevice(const wxString& serial, const eFirmwareInfo& ecu) {
    if (!m_frame.area().children().empty()) m_frame.desktopCommands().keepDesktops();
    const wxString previous = deviceManager().getCurrentDeviceName();
    deviceManager().selectDevice(serial, ecu.deviceIdText(), *this);
    if (deviceManager().getCurrentDeviceName() == previous) return;
    if (previous != DocumentPaths::defaultDeviceName) { // it was another car that was tuned
        autotuneRecord().clear();
        cellLocks().clear();
        dynoRun() = {{}, dynoRun().revision + 1};
        if (scopeData().fileName.empty()) scopeData() = {.revision = scopeData().revision + 1};
        cancelTypedEntries(m_frame.area());
        m_isOtherCar = true;
    }
    if (appSettings().getValue(Option::loadECUDesktops)) m_reloadDesktops = true;
}

bool ClientLink::needsDefinitionSwitch(int firmwareVersion) const {
    return m_frame.definitions().isNeeded(firmwareVersion);
}

bool ClientLink::setFirmwareVersion(int firmwareVersion) {
    keepDesktopsOnce();
    return reloadDesktopsAfter(m_frame.definitions().switchTo(firmwareVersion));
}

bool ClientLink::setLiveVersion(int firmwareVersion) {
    keepDesktopsOnce();
    return reloadDesktopsAfter(m_frame.definitions().switchLiveChannels(firmwareVersion));
}

/// Unless they have been saved, and others are due, the windows that close now are the user's desktops.
void ClientLink::keepDesktopsOnce() {
    if (!m_reloadDesktops && !m_frame.area().children().empty()) m_frame.desktopCommands().keepDesktops();
}

bool ClientLink::reloadDesktopsAfter(const Result<bool>& switched) {
    m_reloadDesktops |= switched && *switched;
    return bool(switched);
}

std::optional<SecretBytes> ClientLink::askDevicePassword(int wrongKeys) {
    wxString text = localizedText(wrongKeys ? Text::passwordNotCorrect : Text::ecuIsProtected);
    if (const wxString comment = deviceManager().currentComment(); !comment.empty()) text += "\n\n" + comment;
    const ProgressPause pause(*this);
    eSetPasswordDialog dialog(&m_frame, text, eSetPasswordDialog::Mode::enter);
    if (dialog.ShowModal() != wxID_OK) return std::nullopt;
    return dialog.key();
}

ImageChoice ClientLink::askWhichImagesWin() {
    if (std::exchange(m_reloadDesktops, false)) m_frame.desktopCommands().loadDesktops(); // the engine runs
    const ProgressPause pause(*this);
    while (!m_dropsQuestion) {
        const Answer answer = ask(&m_frame, {.text = Text::askProjectOrEcuData,
                                             .preset = Answer::cancel,
                                             .canCancel = true,
                                             .yesLabel = Text::writeProjectToEcu,
                                             .noLabel = Text::loadDataFromEcu});
        if (answer != Answer::no) return answer == Answer::yes ? ImageChoice::project : ImageChoice::neither;
        // What was tuned in the car before may be nowhere else.
        const wxString loss = m_isOtherCar ? lossOfValues() : wxString();
        if (loss.empty() || confirm(&m_frame, {.text = loss + localizedText(Text::askContinue),
                                               .preset = Answer::no,
                                               .isWarning = true}))
            return ImageChoice::ecu;
    }
    return ImageChoice::neither;
}

bool ClientLink::askToDropProject(const wxString& reason) {
    const wxString question = localizedText(Text::askDropUnconvertibleProject,
                                            firmwareVersionText(communication().firmware().version));
    const ProgressPause pause(*this);
    return confirm(&m_frame, {.text = reason + "\n\n" + question, .preset = Answer::no});
}

void ClientLink::warn(const wxString& text) {
    m_frame.CallAfter([this, text] {
        showWarning(&m_frame, text, Text::important);
        if (m_dropsQuestion) afterFirstLook([this, text] { warn(text); }); // nobody has read it
    });
}

void ClientLink::showProgress(int step) {
    m_frame.lockExplorer(step != 0);
    if (step == 0) {
        m_progress.reset();
        return;
    }
    if (!m_progress)
        m_progress = std::make_unique<wxProgressDialog>(programTitle(), "Connecting", connectionSteps + 1,
                                                        &m_frame, wxPD_APP_MODAL);
    m_progress->Update(step);
}

void ClientLink::suspendProgress(bool suspend) {
    if (m_progress) m_progress->Show(!suspend);
    m_dropsQuestion = false;
}

void ClientLink::connected() {
    m_isOtherCar = false;
    m_frame.desktops().updateAllChildren();
}

void ClientLink::linkChanged() {
    m_frame.explorer().showConfiguration(!communication().isLoggingMode());
    m_frame.linkDisplay().refresh(m_connection.portProblem());
    m_infoPanel->refresh();
    m_frame.updateTitle();
    m_frame.commands().refresh();
    if (std::exchange(m_reloadDesktops, false)) m_frame.desktopCommands().loadDesktops();
}

void ClientLink::ticked() {
    if (!m_waitingWork.empty() && m_connection.hasLooked() && !isUserBusy())
        m_frame.CallAfter([works = std::exchange(m_waitingWork, {})] {
            for (const auto& work : works)
                work();
        });
    if (m_dropsQuestion) closeUppermostDialog(); // down to the question
    if (!communication().isPaused()) fetchWantedScope(communication(), scopeData());
    if (communication().isEngineInSight()) m_frame.desktops().stayAwake();
    m_frame.desktops().showLiveFrame();
    tellFullLog();
    constexpr int pause = 50; // milliseconds: nobody sees the rest sooner
    if (m_sinceRefresh.Time() < pause) return;
    m_sinceRefresh.Start();
    if (!isInputTaken()) m_frame.repairFocus();
    m_frame.commands().refresh();
    m_frame.updateTitle(); // names the log file, too
    constexpr int ticksOfDisplay = 5, ticksOfAlarms = 10;
    if (++m_ticks % ticksOfDisplay == 0 || !communication().isConnected()) // the search ticks seldom
        m_frame.linkDisplay().refresh(m_connection.portProblem());
    if (m_ticks % ticksOfAlarms == 0) m_infoPanel->refresh();
}

/// Once for each log. The live views go on behind the box.
void ClientLink::tellFullLog() {
    if (!frameRecorder().isFull())
        m_fullLogTold = false;
    else if (!isUserBusy() && !std::exchange(m_fullLogTold, true))
        m_frame.CallAfter([&frame = m_frame] { showWarning(&frame, Text::recordingStopped); });
}

std::optional<wxString> ClientLink::askDeviceName(const wxString& proposal, bool refused) {
    const ProgressPause pause(*this);
    const wxString question = localizedText(Text::askEcuName);
    TextDialog dialog(&m_frame, refused ? localizedText(Text::nameNotUsable) + "\n" + question : question,
                      localizedText(Text::newDevice), proposal);
    const bool isNamed = dialog.ShowModal() == wxID_OK;
    m_hasLeftUnnamed = m_dropsQuestion;
    return isNamed ? std::optional(dialog.GetValue()) : std::nullopt;
}

void ClientLink::saveDesktops(const wxString& path) {
    if (const auto saved = m_frame.desktops().saveDesktops(path); !saved) wxLogError("%s", saved.error());
}
