#pragma once

#include "Core/link/commTimer.h"
#include "Core/logs/frameRecorder.h"

#include <wx/modalhook.h>

/// The client's link to the ECU, from the start of the program to its end: it looks for the ECU, follows it,
/// and records what it sends.
///
/// What the connection asks of the program is answered here, by message boxes and by loading definitions.
class ClientLink : private ConnectionHost {
public:
    ClientLink();
    ~ClientLink() override;

private:
    /// A dialog leaves the main frame's timers running, so open ones have to be counted.
    class DialogCounter : public wxModalDialogHook {
    public:
        DialogCounter() { Register(); }
        ~DialogCounter() override { Unregister(); }
        int open = 0;

    protected:
        int Enter(wxDialog*) override { return ++open, wxID_NONE; }
        void Exit(wxDialog*) override { --open; }
    };

    bool isUserBusy() const override { return m_dialogs.open > 0; }
    void refuse(Refusal reason, const eFirmwareInfo& ecu) override;
    void selectDevice(const wxString&, const eFirmwareInfo&) override {} ///< all share the folder "Default"
    bool needsDefinitionSwitch(int firmwareVersion) const override;
    bool setFirmwareVersion(int firmwareVersion) override;
    std::optional<SecretBytes> askDevicePassword(int) override { return std::nullopt; } ///< read-only
    ImageChoice askWhichImagesWin() override;
    bool askToDropProject() override;
    void showProgress(int) override {}
    void connected() override {}
    void linkChanged() override;
    void ticked() override {}

    DialogCounter m_dialogs;
    FrameRecorder m_recorder;
    ProgramObject<FrameRecorder> m_installedRecorder{m_recorder};
    eCommunication m_link;
    ProgramObject<eCommunication> m_installedLink{m_link};
    Connection m_connection;
    eCommTimer m_timer{m_connection};
};
