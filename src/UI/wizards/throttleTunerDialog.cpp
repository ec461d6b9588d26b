/*
 * Runs the calibration of an electronic throttle in a modal dialog and mirrors its state. Start
 * passes the chosen preset and the output file to m_tuner, which calls showRun back; that one
 * reads progress, log and outcome from the tuner and sets the controls to match. Failures of the
 * check, of a run and on leaving meet in fail, which closes the dialog. The controls are declared
 * before the tuner, as its callback touches them.
 */
#include "UI/wizards/throttleTunerDialog.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "Core/actuators/throttleTuner.h"
#include "Core/link/communication.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/messageBoxes.h"
#include "UI/wizards/programActuators.h"

#include <wx/choice.h>
#include <wx/dialog.h>
#include <wx/gauge.h>
#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

namespace {

class eETCTunerDialog : public wxDialog {
public:
    explicit eETCTunerDialog(wxWindow* parent)
        : wxDialog(parent, wxID_ANY, localizedText(Text::dbwCalibrationTool)) {
        m_throttle->Append(std::vector<wxString>{"Standard throttle", "BMW S54 ITB"});
        // The position is cast to ThrottlePreset in onStart, so the entries must stand in that
        // enum's order.
        m_throttle->SetSelection(isSingleOutputItb(mainMemoryMap()) ? 1 : 0);
        arrange();
        m_exit->SetFocus(); // a second Enter must not start the motor
        Bind(
            wxEVT_BUTTON, [this](wxCommandEvent&) { onStart(); }, wxID_OK);
        Bind(
            wxEVT_BUTTON, [this](wxCommandEvent&) { onExit(); }, wxID_CANCEL);
        // The close box goes the same way as Exit, so it too asks while a run goes on. Without
        // EndModal the dialog stays open.
        Bind(wxEVT_CLOSE_WINDOW, [this](wxCloseEvent&) { onExit(); });
    }

private:
    void arrange() {
        const int gap = scaled(10);
        auto* controls = new wxBoxSizer(wxHORIZONTAL);
        controls->Add(new wxStaticText(this, wxID_ANY, localizedText(Text::throttleKind)),
                      wxSizerFlags().CentreVertical().Border(wxRIGHT, gap));
        controls->Add(m_throttle, wxSizerFlags().CentreVertical());
        m_start->SetMinSize({scaled(190), -1});

        auto* rows = new wxBoxSizer(wxVERTICAL);
        rows->Add(controls, wxSizerFlags().Expand().Border(wxALL, gap));
        rows->Add(m_gauge, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT, gap));
        rows->Add(m_log, wxSizerFlags(1).Expand().Border(wxALL, gap));
        rows->Add(m_buttons, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM, gap));
        SetSizer(rows);
        SetClientSize(scaled(wxSize(700, 580)));
    }

    void onStart() {
        // A failed check ends the dialog, whereas a failed start only warns and leaves it open for
        // another try.
        if (const auto ready = m_tuner.check(); !ready) return fail(ready);
        const auto throttle = static_cast<ThrottlePreset>(m_throttle->GetSelection());
        if (const auto started = m_tuner.start(programPaths().throttleAutotuneFile(), throttle); !started)
            showWarning(this, started.error(), Text::warning);
    }

    void onExit() {
        if (m_tuner.isRunning()) {
            // The run rests while the question is open. After a No it goes on, unless it has
            // failed meanwhile: showRun kept quiet because of m_asking, so the failure is reported
            // below.
            m_tuner.setPaused(true);
            m_asking = true;
            const bool stops = confirm(
                this, {.text = Text::askStopDbwCalibration, .caption = Text::question, .isHarmless = true});
            m_asking = false;
            m_tuner.setPaused(false);
            if (stops) m_tuner.abort();
            if (!stops && m_tuner.outcome()) return;
        }
        if (!m_tuner.outcome()) return fail(m_tuner.outcome());
        EndModal(wxID_CANCEL);
    }

    /// Inside the connection's tick: a message has to wait until that is over.
    void showRun() {
        const bool runs = m_tuner.isRunning();
        // Start is enabled just while nothing runs, so equal values mean that a run has begun or
        // ended since the last call.
        if (m_start->IsEnabled() == runs) {
            m_exit->SetFocus();
            m_start->SetLabel(localizedText(runs ? Text::calibrationRuns : Text::start));
            m_start->Enable(!runs);
            m_throttle->Enable(!runs);
        }
        m_gauge->SetValue(m_tuner.progress());
        // Setting only a changed text leaves the user's scrolling alone between entries.
        if (const wxString log = m_tuner.log(); log != m_log->GetValue()) {
            m_log->ChangeValue(log);
            m_log->ShowPosition(m_log->GetLastPosition());
        }
        // Further calls may queue this again before it runs; fail lets just the first one through.
        if (!m_tuner.outcome() && !m_asking) CallAfter([this] { fail(m_tuner.outcome()); });
    }

    void fail(const Result<void>& failure) {
        if (std::exchange(m_failed, true)) return;
        showFailure(this, failure, Text::error);
        EndModal(wxID_CANCEL);
    }

    wxChoice* m_throttle = new wxChoice(this, wxID_ANY);
    wxGauge* m_gauge = new wxGauge(this, wxID_ANY, ThrottleCalibration::fullProgress);
    wxTextCtrl* m_log =
        new wxTextCtrl(this, wxID_ANY,
                       localizedText(Text::keepClearOfThrottle) + "\n\n" +
                           ThrottleCalibration::missingSettings(mainMemoryMap(), configTree()),
                       wxDefaultPosition, wxDefaultSize, wxTE_MULTILINE | wxTE_READONLY);
    DialogButtons* m_buttons =
        new DialogButtons(*this, {.ok = localizedText(Text::start), .cancel = localizedText(Text::exit)});
    // The buttons are looked up by their ids, so m_buttons has to be initialised before these two.
    wxWindow* m_start = FindWindow(wxID_OK);
    wxWindow* m_exit = FindWindow(wxID_CANCEL);
    bool m_asking = false;
    bool m_failed = false;
    ThrottleTuner m_tuner{actuatorParts(), [this] { showRun(); }};
};

} // namespace

void calibrateThrottle(wxWindow* parent) {
    eETCTunerDialog dialog(parent);
    dialog.ShowModal();
}
