#pragma once

#include "Core/link/commTimer.h"
#include "Core/link/connectionHost.h"
#include "Core/link/deviceManager.h"
#include "UI/framework/typing.h"
#include "UI/mainFrame/frameLink.h"

#include <wx/stopwatch.h>

#include <memory>

class InfoPanel;
class QorFrame;
class wxProgressDialog;

/// The connection to the ECU, with everything that it asks of the user and of the windows.
///
/// It begins to look for an ECU when it is built, and lets go of it when it is destroyed.
class ClientLink : public FrameLink, private ConnectionHost, private DeviceNaming {
public:
    /// `wantedPorts`: see Core/converter/converterList.h.
    ClientLink(QorFrame& frame, const wxString& wantedPorts);
    ~ClientLink() override;

    void suspendProgress(bool suspend) override;
    void upgradeFirmwareFromMenu(const wxString& path) override;
    bool isInTick() const override { return m_connection.isInTick(); }
    bool isInputTaken() const override;
    void afterFirstLook(std::function<void()> work) override { m_waitingWork.push_back(std::move(work)); }

private:
    // What the connection asks
    bool isUserBusy() const override;
    bool isUserTyping() const override { return ::isUserTyping(); }
    void refuse(Refusal reason, const eFirmwareInfo& ecu) override;
    bool offerUpgrade(Refusal reason) override;
    bool isNewDevice(const wxString& serial, const eFirmwareInfo& ecu) override {
        return deviceManager().isNew(serial, ecu.deviceIdText());
    }
    void selectDevice(const wxString& serial, const eFirmwareInfo& ecu) override;
    bool needsDefinitionSwitch(int firmwareVersion) const override;
    bool setFirmwareVersion(int firmwareVersion) override;
    bool setLiveVersion(int firmwareVersion) override;
    std::optional<SecretBytes> askDevicePassword(int wrongKeys) override;
    ImageChoice askWhichImagesWin() override;
    bool askToDropProject(const wxString& reason) override;
    void dropQuestion() override { m_dropsQuestion = true; }
    void warn(const wxString& text) override;
    void showProgress(int step) override;
    void connected() override;
    void linkChanged() override;
    void ticked() override;

    void changeEdition(Edition edition);
    void tellFullLog();
    void keepDesktopsOnce();
    bool reloadDesktopsAfter(const Result<bool>& switched);

    // What the device manager asks
    std::optional<wxString> askDeviceName(const wxString& proposal, bool refused) override;
    bool hasEcuLeft() const override { return m_hasLeftUnnamed; }
    void saveDesktops(const wxString& path) override;

    QorFrame& m_frame;
    InfoPanel* m_infoPanel;
    KeyWatch m_keys;
    int m_ticks = 0;
    wxStopWatch m_sinceRefresh;
    std::unique_ptr<wxProgressDialog> m_progress;
    bool m_dropsQuestion = false;
    bool m_isOtherCar = false; ///< than the one that was connected last
    bool m_hasLeftUnnamed = false;
    bool m_reloadDesktops = false; ///< other windows belong to the device, or the old ones were closed
    bool m_fullLogTold = false;
    std::vector<std::function<void()>> m_waitingWork;
    Connection m_connection;
    eCommTimer m_timer{m_connection};
};
