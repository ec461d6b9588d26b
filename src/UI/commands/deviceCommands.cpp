#include "UI/commands/deviceCommands.h"

#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "Core/link/communication.h"
#include "Core/link/makePermanent.h"
#include "Foundation/texts/localizedTexts.h"
#include "UI/device/devicePasswordDialog.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/programTitle.h"
#include "UI/mainFrame/mainFrame.h"

#include <wx/utils.h>

namespace {

constexpr int informationText = 8, killedText = 180, notConnectedText = 183, loggerCaptionText = 185,
              timeSetText = 186, timeNotSetText = 187, noLoggerText = 188, aboutCalibrationText = 189,
              calibrationText = 190, wrongSensorText = 191, calibratedText = 192, removeOrChangeText = 193,
              removalText = 194, removedText = 195, notConfirmedText = 345, messageText = 532;
constexpr char passwordNotChanged[] =
    "The ECU did not take the change. The device password is what it was before.";

void tell(QorFrame& frame, const wxString& text, int caption, long icon = 0) {
    localizedMessageBox(text, localizedText(caption), wxOK | wxCENTRE | icon, &frame);
}

/// Writes the password's key, none to remove it, and lets the ECU keep it. The connection is then made anew.
/// What went wrong; empty when all is well.
wxString storePassword(std::span<const std::uint8_t> key) {
    eCommunication& link = communication();
    const wxBusyCursor busy;
    if (!link.writePasswordPage(key)) return passwordNotChanged;
    const bool isStored = makeMapsPermanent(link, mainMemoryMap()).stored;
    link.disconnect();
    return isStored ? wxString() : localizedText(notConfirmedText);
}

void removePassword(QorFrame& frame) {
    if (localizedMessageBox(localizedText(removalText), localizedText(informationText),
                            wxYES_NO | wxICON_QUESTION, &frame) != wxYES)
        return;
    const wxString problem = storePassword({});
    tell(frame, problem.empty() ? localizedText(removedText) : problem, informationText);
}

} // namespace

void changeDevicePassword(QorFrame& frame) {
    if (communication().firmware().has(eFirmwareInfo::passwordSet)) {
        const int answer =
            localizedMessageBox(localizedText(removeOrChangeText), localizedText(informationText),
                                wxYES_NO | wxCANCEL | wxICON_QUESTION, &frame);
        if (answer == wxYES) return removePassword(frame);
        if (answer != wxNO) return;
    }
    eSetPasswordDialog dialog(&frame, wxString(), eSetPasswordDialog::Mode::set);
    if (dialog.ShowModal() != wxID_OK || dialog.isEmpty()) return;
    const wxString problem = storePassword(dialog.key());
    if (!problem.empty()) tell(frame, problem, informationText, wxICON_ERROR);
}

void setLoggerTime(QorFrame& frame) {
    constexpr int dataLogger = 4;
    eCommunication& link = communication();
    const bool hasLogger =
        link.isLoggingMode() || mainMemoryMap().getRawValueByName("extPortDeviceID") == dataLogger;
    const int text = !hasLogger ? noLoggerText : link.sendClock() ? timeSetText : timeNotSetText;
    tell(frame, localizedText(text), loggerCaptionText, wxICON_EXCLAMATION);
}

void calibrateWbo(QorFrame& frame) {
    if (localizedMessageBox(localizedText(aboutCalibrationText), localizedText(calibrationText),
                            wxYES_NO | wxICON_QUESTION, &frame) != wxYES)
        return;
    eCommunication& link = communication();
    const int sensor = mainMemoryMap().getRawValueByName("oxygenSensorType");
    const bool fits = link.isLoggingMode() || sensor == 1 || sensor == 2; // LSU 4.2 and 4.9
    if (!fits) return tell(frame, localizedText(wrongSensorText), calibrationText);
    if (!link.calibrateWbo())
        return tell(frame, localizedText(notConfirmedText), calibrationText, wxICON_ERROR);
    tell(frame, localizedText(calibratedText), calibrationText);
    wxCommandEvent showLogbook(wxEVT_MENU, Command::logbook);
    frame.ProcessWindowEvent(showLogbook);
}

void killEngine(QorFrame& frame) {
    eCommunication& link = communication();
    if (!link.isConnected()) return tell(frame, localizedText(notConnectedText), messageText);
    const bool isKilled = link.killEngine();
    tell(frame, localizedText(isKilled ? killedText : notConfirmedText), messageText,
         isKilled ? 0 : wxICON_ERROR);
}

void resetEcu(QorFrame& frame) {
    if (!communication().resetEcu()) tell(frame, localizedText(notConfirmedText), messageText, wxICON_ERROR);
}
