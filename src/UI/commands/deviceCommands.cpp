/*
 * Carries out the commands that address the connected ECU: password, logger clock, lambda sensor
 * calibration, engine stop and restart. The commands check the state and ask where needed, then
 * send through communication() and turn the outcome into a message. The engine stop is the most
 * involved. Without a line to a known ECU, LateStop waits and calls killEngine again, and
 * tellOfStop keeps repeated answers from piling up as boxes.
 */
#include "UI/commands/deviceCommands.h"

#include "Application/liveData/engineState.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Core/link/ecuCommands.h"
#include "Core/link/makePermanent.h"
#include "Foundation/texts/textNames.h"
#include "UI/device/devicePasswordDialog.h"
#include "UI/device/logbookWindow.h"
#include "UI/framework/messageBoxes.h"
#include "UI/mainFrame/frameLink.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/mainFrame/unsavedWork.h"

#include <wx/stopwatch.h>
#include <wx/timer.h>
#include <wx/utils.h>
#include <wx/weakref.h>

#include <memory>

namespace {

/// Writes the password's key, none to remove it, and lets the ECU keep it. The connection is then made anew.
/// What went wrong; empty when all is well.
wxString storePassword(std::span<const std::uint8_t> key) {
    eCommunication& link = communication();
    // The busy cursor lasts until the function returns, so it is gone before the caller opens a
    // message box.
    const wxBusyCursor busy;
    using enum EcuEeprom::PasswordChange;
    const auto change = link.eeprom().writePassword(key);
    // A refusal leaves before the disconnect below, so this connection goes on as it was.
    if (change == refused) return localizedText(Text::passwordRefused);
    // The maps are stored only after a confirmed change. For an uncertain one the `&&` skips the
    // storing, yet the connection is still closed.
    const bool isStored = change == made && makeMapsPermanent(link, mainMemoryMap()).stored;
    link.disconnect();
    if (change == uncertain) return localizedText(Text::passwordUncertain);
    return isStored ? wxString() : localizedText(Text::passwordChangedNotPermanent);
}

void removePassword(QorFrame& frame) {
    if (!confirm(&frame, {.text = Text::askRemovePassword, .caption = Text::information})) return;
    const wxString problem = storePassword({});
    if (!problem.empty()) return showError(&frame, problem, Text::information);
    showInformation(&frame, Text::passwordRemoved, Text::information);
}

/// The stop key is pressed again and again: there is one box at most, and another answer follows it.
void tellOfStop(QorFrame& frame, Text answer) {
    // Both variables outlive the call, because a second call can come while the box of the first
    // is open and still handling events.
    static Text newest = Text::none;
    static bool isTelling = false;
    newest = answer;
    // An inner call finds true here and leaves, having put its answer in `newest` for the outer
    // call to show.
    if (std::exchange(isTelling, true)) return;
    // With answer A on display and B arriving meanwhile, A differs from B and the loop shows B
    // next. If A arrives again, the two are equal and no second box follows.
    for (Text told = Text::none; told != newest;) {
        told = newest;
        (told == Text::ecuDidNotConfirm ? showError : showInformation)(&frame, told, Text::message);
    }
    isTelling = false;
}

/// A cable that slips for a moment must not cost the stop: it is sent as soon as the ECU answers again.
class LateStop : public wxTimer {
public:
    static void begin(QorFrame& frame) {
        static std::unique_ptr<LateStop> stop;
        // Another key press during the wait changes nothing: the running timer keeps its deadline,
        // counted from the first press.
        if (stop && stop->IsRunning()) return;
        stop.reset(new LateStop(frame));
        stop->Start(pause);
    }

private:
    static constexpr int pause = 20, patience = 3000; // milliseconds

    explicit LateStop(QorFrame& frame) : m_frame(&frame) {}

    void Notify() override {
        // Read once, so that the decision to stop waiting and the choice below rest on the same
        // state.
        const bool isBack = communication().line();
        // Waiting goes on while the frame exists, the line is missing and less than 3000 ms have
        // passed. At 2990 ms the timer goes on; at 3000 ms it gives up with a message. If the
        // frame is gone, it ends silently.
        if (m_frame && !isBack && m_sinceKey.Time() < patience) return;
        // The timer repeats until stopped. It must end before the calls below, whose message box
        // would let it fire again.
        Stop();
        if (m_frame && isBack)
            killEngine(*m_frame);
        else if (m_frame)
            tellOfStop(*m_frame, Text::ecuNotConnected);
    }

    // The timer sits in a static pointer and can outlive the frame; this reference turns null when
    // the frame is destroyed.
    wxWeakRef<QorFrame> m_frame;
    wxStopWatch m_sinceKey;
};

} // namespace

void changeDevicePassword(QorFrame& frame) {
    if (communication().firmware().has(eFirmwareInfo::passwordSet)) {
        const Answer answer =
            ask(&frame,
                {.text = Text::askRemoveOrChangePassword, .caption = Text::information, .canCancel = true});
        // Yes removes the password and cancel ends the command; no goes on to the dialog for a new
        // one.
        if (answer == Answer::yes) return removePassword(frame);
        if (answer == Answer::cancel) return;
    }
    // storePassword also makes the maps permanent, so values missing in flash need the user's
    // consent first.
    if (mainMemoryMap().home.isMissingInFlash() &&
        !confirm(&frame, {.text = Text::askSetPassword, .caption = Text::information, .isWarning = true}))
        return;
    eSetPasswordDialog dialog(&frame, wxString(), eSetPasswordDialog::Mode::set);
    if (dialog.ShowModal() != wxID_OK || dialog.isEmpty()) return;
    const wxString problem = storePassword(dialog.key());
    if (!problem.empty()) showError(&frame, problem, Text::information);
}

void setLoggerTime(QorFrame& frame) {
    constexpr int dataLogger = 4;
    eCommunication& link = communication();
    const bool hasLogger =
        link.isLoggingMode() || mainMemoryMap().getRawValueByName("extPortDeviceID") == dataLogger;
    // The order of the tests matters: the clock is sent while this expression is evaluated, and
    // not at all without a logger.
    const Text text = !hasLogger        ? Text::loggerNotSelected
                      : sendClock(link) ? Text::loggerTimeSet
                                        : Text::loggerTimeNotSet;
    showWarning(&frame, text, Text::messageInCapitals);
}

void calibrateWbo(QorFrame& frame) {
    eCommunication& link = communication();
    if (link.isEngineRunning())
        return showInformation(&frame, Text::turnOffEngineFirst, Text::wboCalibration);
    if (!confirm(&frame, {.text = Text::askCalibrateWbo, .caption = Text::wboCalibration})) return;
    const int sensor = mainMemoryMap().getRawValueByName("oxygenSensorType");
    const bool fits = link.isLoggingMode() || sensor == 1 || sensor == 2; // LSU 4.2 and 4.9
    if (!fits) return showInformation(&frame, Text::wboCalibrationNeedsLsuSensor, Text::wboCalibration);
    if (!calibrateWbo(link)) return showError(&frame, Text::ecuDidNotConfirm, Text::wboCalibration);
    showInformation(&frame, Text::wboCalibrated, Text::wboCalibration);
    showLogbookWindow(&frame, true);
}

void killEngine(QorFrame& frame) {
    eCommunication& link = communication();
    // An identity without a line means that an ECU was known before, so the stop is worth a wait.
    // With neither, the user is told at once.
    if (!link.line() && !link.identity().empty()) return LateStop::begin(frame);
    if (!link.line()) return tellOfStop(frame, Text::ecuNotConnected);
    // The stop is sent right here, while the lambda is being made, because the capture calls
    // killEngine(link). Just the message can be postponed, never the stop itself.
    const auto tell = [&frame, answer = killEngine(link) ? Text::engineKilled : Text::ecuDidNotConfirm] {
        tellOfStop(frame, answer);
    };
    // In the middle of the connection's work a box would hold it up, and with it the gauges.
    if (frame.link().isInTick() && !link.isPaused())
        frame.link().afterFirstLook(tell);
    else
        tell();
}

void resetEcu(QorFrame& frame) {
    const wxString loss = lossAtRestart();
    const bool isStopped = isEngineStopped(liveData());
    const Text question = isStopped ? Text::askContinue : Text::askRestartRunningEcu;
    // An ECU with its engine stopped and nothing to lose is restarted without a question. Either
    // reason alone is enough to ask.
    if ((!isStopped || !loss.empty()) &&
        !confirm(&frame,
                 {.text = loss + localizedText(question), .caption = Text::pleaseConfirm, .isWarning = true}))
        return;
    if (!resetEcu(communication())) showError(&frame, Text::ecuDidNotConfirm, Text::message);
}
