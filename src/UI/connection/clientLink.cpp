/*
 * Joins the connection to the ECU with the main window. A timer drives the connection, which calls
 * back through the host interface to ask questions, select devices, switch definitions and report
 * changes; each tick also brings the displays up to date. Whatever would disturb the user is put
 * off: work, reminders and desktop changes are stored and taken up by a later tick. Most calls
 * into the frame thus start in ticked or linkChanged.
 */
#include "UI/connection/clientLink.h"

#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/scope/scopeData.h"
#include "Core/link/commTimer.h"
#include "Core/link/connection.h"
#include "Core/link/deviceManager.h"
#include "Core/link/ecuCommands.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/connection/firmwareUpgrade.h"
#include "UI/connection/infoPanel.h"
#include "UI/connection/questionBar.h"
#include "UI/desktops/desktopCommands.h"
#include "UI/framework/inputGrab.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/programTitle.h"
#include "UI/framework/typing.h"
#include "UI/mainFrame/clientRestart.h"
#include "UI/mainFrame/definitionSwitch.h"
#include "UI/mainFrame/frameCommands.h"
#include "UI/mainFrame/frameLink.h"
#include "UI/mainFrame/linkDisplay.h"
#include "UI/mainFrame/mainFrame.h"

#include <wx/log.h>
#include <wx/progdlg.h>
#include <wx/stopwatch.h>

#include <algorithm>

namespace {

/// Gets the ECU's scope capture if the user wants it. Without an answer the shown one stays.
void fetchWantedScope() {
    // Called on each tick, so it returns at once unless a capture has been asked for and the link
    // is not paused.
    ScopeData& scope = scopeData();
    if (communication().isPaused() || scope.fetch != ScopeData::Fetch::wanted) return;
    // A failed transfer is passed on as an empty capture, so the fetch is finished in either case.
    scope.finishFetch(receiveScope(communication()).value_or(std::vector<std::uint8_t>()));
}

/// The connection to the ECU, with everything that it asks of the user and of the windows.
///
/// It begins to look for an ECU when it is built, and lets go of it when it is destroyed.
class ClientLink : public FrameLink, private ConnectionHost {
public:
    /// `wantedPorts`: see Core/converter/converterList.h.
    ClientLink(QorFrame& frame, const wxString& wantedPorts)
        : m_frame(frame), m_infoPanel(new InfoPanel(&frame)), m_bar(new QuestionBar(frame.area())),
          m_connection({.link = communication(),
                        .map = mainMemoryMap(),
                        .liveMap = liveLogMap(),
                        .recorder = frameRecorder(),
                        .host = *this},
                       wantedPorts) {}

    // The leading :: is needed: without it the name would find the member upgradeFirmware, which
    // takes no path.
    void upgradeFirmwareFromMenu(const wxString& path) override { ::upgradeFirmware(m_frame, *this, path); }
    bool isInTick() const override { return m_connection.isInTick(); }
    /// A progress dialog grabs nothing, but switches the frame off.
    bool isInputTaken() const override { return isInputGrabbed() || !m_frame.IsEnabled(); }
    // The work waits in a list until ticked finds that the connection has looked for an ECU and
    // the user is not busy.
    void afterFirstLook(std::function<void()> work) override { m_waitingWork.push_back(std::move(work)); }
    wxString reasonToWatch() const override {
        const Text reason = m_connection.watching();
        return reason == Text::none ? wxString() : localizedText(reason);
    }

    bool focusQuestion() override { return m_bar->takeKeyboard(); }
    bool askAgain() override { return m_connection.askAgain(); }

private:
    // What the connection asks
    bool isUserBusy() const override { return isInputTaken() || isUserTyping(); }
    std::optional<LinkAnswer> ask(const LinkQuestion& question) override {
        // Copied because the device's comment may have to be added. It appears as a further line,
        // and only with a question for a password.
        LinkQuestion asked = question;
        const wxString note = deviceManager().currentComment();
        if (question.field == LinkQuestion::Field::password && !note.empty()) asked.text += "\n" + note;
        return m_bar->ask(asked);
    }

    void withdrawQuestion() override { m_bar->withdraw(); }

    /// Not while he is typing: his next Return would close the box.
    void warn(const wxString& text) override {
        // The text is captured by value, since the box opens long after this call has returned.
        afterFirstLook([this, text] { showWarning(&m_frame, text, Text::important); });
    }

    void remind(const wxString& text) override {
        // A text that is still waiting is not added twice. Once read, it can come again.
        if (std::ranges::find(m_reminders, text) == m_reminders.end()) m_reminders.push_back(text);
    }

    wxString deviceName(const wxString& serial, const eFirmwareInfo& ecu) const override {
        return deviceManager().nameOf(serial, ecu.deviceIdText());
    }

    bool selectDevice(const wxString& serial, const eFirmwareInfo& ecu, const wxString& newName,
                      bool replacesOther) override {
        // The previous name has to be read, and the desktops kept, before selectDevice makes
        // another device the current one.
        const wxString previous = deviceManager().getCurrentDeviceName();
        keepDesktops();
        if (!deviceManager().selectDevice(serial, ecu.deviceIdText(), newName, replacesOther)) return false;
        const wxString name = deviceManager().getCurrentDeviceName();
        if (!newName.empty() && !replacesOther) { // it begins with the desktops as they are
            const auto saved = m_frame.desktops().saveDesktops(documentPaths().desktopsFile(name));
            // A failure to save the desktops is only logged; the device has been selected all the
            // same.
            if (!saved) wxLogError("%s", saved.error());
        } else if (name != previous && appSettings().getValue(Option::loadECUDesktops)) {
            // The desktops of the other device are only marked as due. ticked loads them when no
            // dialog or menu is open.
            m_frame.desktopCommands().expectOthers();
        }
        return true;
    }

    bool isDevice(const wxString& name) const override { return deviceManager().isDevice(name); }

    bool needsDefinitionSwitch(int firmwareVersion) const override {
        return m_frame.definitions().isNeeded(firmwareVersion);
    }

    bool setFirmwareVersion(int firmwareVersion) override {
        wxProgressDialog progress(programTitle(), "Connecting", 2, &m_frame, wxPD_APP_MODAL);
        progress.Update(1);
        // Has to come before the switch, which closes the windows.
        keepDesktops();
        return reloadDesktopsAfter(m_frame.definitions().switchTo(firmwareVersion));
    }

    bool setLiveVersion(int firmwareVersion) override {
        keepDesktops();
        return reloadDesktopsAfter(m_frame.definitions().switchLiveChannels(firmwareVersion));
    }

    int liveVersion() const override { return m_frame.definitions().liveVersion(); }
    void startEdition(Edition edition) override { restartClient(m_frame, edition); }

    void upgradeFirmware() override {
        // Put off to the event loop, so that the connection's call returns before the upgrade
        // begins.
        m_frame.CallAfter([this] { upgradeFirmwareFromMenu({}); });
    }

    void linkChanged() override {
        // The configuration is hidden in logging mode.
        m_frame.explorer().showConfiguration(!communication().isLoggingMode());
        m_frame.linkDisplay().refresh(hint());
        m_infoPanel->refresh();
        m_frame.updateTitle();
        m_frame.commands().refresh();
        if (communication().isConnected()) m_frame.desktops().updateAllChildren(); // the values may be others
    }

    void ticked() override {
        // Behind a dialog or a menu, its window would go.
        if (m_frame.desktopCommands().areOthersDue() && !isUserBusy())
            m_frame.desktopCommands().loadDesktops();
        if (!m_waitingWork.empty() && m_connection.hasLooked() && !isUserBusy())
            m_frame.CallAfter([works = std::exchange(m_waitingWork, {})] {
                for (const auto& work : works)
                    work();
            });
        fetchWantedScope();
        if (communication().isEngineInSight()) m_frame.desktops().stayAwake();
        m_frame.desktops().showLiveFrame();
        m_infoPanel->refresh();
        tellFullLog();
        showReminder();
        constexpr int pause = 50; // milliseconds: nobody sees the rest sooner
        // What stands above runs on every tick, what follows at most once in 50 ms.
        if (m_sinceRefresh.Time() < pause) return;
        m_sinceRefresh.Start();
        // The focus is left alone while a dialog or menu has the input, or while the user is in
        // the question bar.
        if (!isInputTaken() && !m_bar->IsDescendant(wxWindow::FindFocus())) m_frame.repairFocus();
        m_frame.commands().refresh();
        m_frame.updateTitle(); // names the log file, too
        constexpr int ticksOfDisplay = 5;
        // Counts the refreshes that got past the pause, not the ticks: with an ECU the link
        // display follows every fifth one, so after 250 ms at the earliest.
        if (++m_ticks % ticksOfDisplay == 0 || !communication().isConnected()) // the search ticks seldom
            m_frame.linkDisplay().refresh(hint());
    }

    /// What the field of the link says about it.
    wxString hint() const {
        // The reason for only watching takes precedence over a problem of the connection.
        const wxString reason = reasonToWatch();
        return reason.empty() ? m_connection.problem() : reason;
    }

    void showReminder() {
        if (m_reminders.empty()) return;
        const LinkQuestion reminder{m_reminders.front(), {localizedText(Text::ok)}};
        // Only the first reminder is offered, and it stays in the list until the bar returns an
        // answer. Until then each tick offers it again.
        if (m_bar->isFreeFor(reminder) && m_bar->ask(reminder)) m_reminders.erase(m_reminders.begin());
    }

    /// Once for each log. The live views go on behind the box.
    void tellFullLog() {
        // The flag is cleared as soon as the recorder is no longer full, which makes the next log
        // count anew. It is set only when the user is free, so a busy user gets the message later
        // instead of missing it.
        if (!frameRecorder().isFull())
            m_fullLogTold = false;
        else if (!isUserBusy() && !std::exchange(m_fullLogTold, true))
            m_frame.CallAfter([&frame = m_frame] { showWarning(&frame, Text::recordingStopped); });
    }

    void keepDesktops() {
        // Without windows there is nothing to keep. After a switch has closed them, a second call
        // must not store an empty desktop over the one just kept.
        if (!m_frame.area().children().empty()) m_frame.desktopCommands().keepDesktops();
    }

    bool reloadDesktopsAfter(const Result<bool>& switched) {
        // A failure gives false. Success without a switch gives true and leaves the desktops
        // alone; only a real switch makes others due.
        if (switched && *switched) m_frame.desktopCommands().expectOthers(); // the old ones were closed
        return bool(switched);
    }

    QorFrame& m_frame;
    // Both windows are created with a parent in the frame and, as usual in wxWidgets, are deleted
    // by it.
    InfoPanel* m_infoPanel;
    QuestionBar* m_bar;
    std::vector<wxString> m_reminders; ///< until they are read
    int m_ticks = 0;
    wxStopWatch m_sinceRefresh;
    bool m_fullLogTold = false;
    std::vector<std::function<void()>> m_waitingWork;
    // Declared after the members that its callbacks use, so it is built after them and destroyed
    // before them.
    Connection m_connection;
    // Last, because it drives the connection: it starts when all else stands and is the first to
    // be destroyed.
    eCommTimer m_timer{m_connection};
};

} // namespace

std::unique_ptr<FrameLink> createLink(QorFrame& frame, const wxString& wantedPorts) {
    return std::make_unique<ClientLink>(frame, wantedPorts);
}
