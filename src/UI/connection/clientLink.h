#pragma once

#include "Core/link/commTimer.h"
#include "Core/link/connection.h"
#include "UI/framework/typing.h"
#include "UI/mainFrame/frameLink.h"

#include <wx/stopwatch.h>

class InfoPanel;
class QorFrame;
class QuestionBar;

/// The connection to the ECU, with everything that it asks of the user and of the windows.
///
/// It begins to look for an ECU when it is built, and lets go of it when it is destroyed.
class ClientLink : public FrameLink, private ConnectionHost {
public:
    /// `wantedPorts`: see Core/converter/converterList.h.
    ClientLink(QorFrame& frame, const wxString& wantedPorts);
    ~ClientLink() override;

    void upgradeFirmwareFromMenu(const wxString& path) override;
    bool isInTick() const override { return m_connection.isInTick(); }
    bool isInputTaken() const override;
    void afterFirstLook(std::function<void()> work) override { m_waitingWork.push_back(std::move(work)); }
    wxString reasonToWatch() const override;
    bool focusQuestion() override;
    void askAgain() override { m_connection.askAgain(); }

private:
    // What the connection asks
    bool isUserBusy() const override { return isInputTaken() || isUserTyping(); }
    std::optional<LinkAnswer> ask(const LinkQuestion& question) override;
    void withdrawQuestion() override;
    void warn(const wxString& text) override;
    void remind(const wxString& text) override;
    wxString deviceName(const wxString& serial, const eFirmwareInfo& ecu) const override;
    bool selectDevice(const wxString& serial, const eFirmwareInfo& ecu, const wxString& newName,
                      bool replacesOther) override;
    bool isDevice(const wxString& name) const override;
    bool needsDefinitionSwitch(int firmwareVersion) const override;
    bool setFirmwareVersion(int firmwareVersion) override;
    bool setLiveVersion(int firmwareVersion) override;
    int liveVersion() const override;
    void startEdition(Edition edition) override;
    void upgradeFirmware() override;
    void linkChanged() override;
    void ticked() override;

    wxString hint() const;
    void showReminder();
    void tellFullLog();
    void keepDesktopsOnce();
    bool reloadDesktopsAfter(const Result<bool>& switched);

    QorFrame& m_frame;
    InfoPanel* m_infoPanel;
    QuestionBar* m_bar;
    std::vector<wxString> m_reminders; ///< until they are read
    int m_ticks = 0;
    wxStopWatch m_sinceRefresh;
    bool m_reloadDesktops = false; ///< other windows belong to the device, or the old ones were closed
    bool m_fullLogTold = false;
    std::vector<std::function<void()>> m_waitingWork;
    Connection m_connection;
    eCommTimer m_timer{m_connection};
};
