/*
 * Starts a scope capture in the ECU, shows its progress and finally asks for the data to be
 * fetched. The dialog hangs itself into the frame recorder while it exists and follows one log
 * channel in the incoming frames. It ends by itself when the capture is full or the link ends, or
 * earlier through its Finish button.
 */
#include "UI/scope/scopeProgressDialog.h"

#include "Application/liveData/liveData.h"
#include "Application/scope/scopeData.h"
#include "Core/link/communication.h"
#include "Core/link/ecuCommands.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/labelWrapping.h"
#include "UI/framework/messageBoxes.h"

#include <wx/dialog.h>
#include <wx/gauge.h>
#include <wx/stattext.h>

namespace {

constexpr char progressChannel[] = "scopeNumReadPulses";
constexpr int full = 255;
/// Frames from before the start may still be on their way, and say "full" of the capture before.
constexpr int fullFramesNeeded = 6;

class eScopeProgressDialog : public wxDialog, private eILogProcessor {
public:
    explicit eScopeProgressDialog(wxWindow* parent)
        : wxDialog(parent, wxID_ANY, localizedText(Text::scopeGathersData)) {
        const int width = scaled(460), gap = scaled(12);
        auto* hint = new wxStaticText(this, wxID_ANY, localizedText(Text::scopeProgressHint));
        wrapLabel(*hint, width);
        m_gauge->SetMinSize({width, -1});
        auto* rows = new wxBoxSizer(wxVERTICAL);
        rows->Add(hint, wxSizerFlags().Expand().Border(wxALL, gap));
        rows->Add(m_gauge, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT, gap));
        rows->Add(new DialogButtons(*this, {.ok = localizedText(Text::finish)}),
                  wxSizerFlags().Expand().Border(wxALL, gap));
        SetSizerAndFit(rows);
        FindWindow(wxID_OK)->SetFocus();
        // Comes last, as frames may arrive from here on and need the finished gauge. The
        // destructor takes the processor out again, so that the recorder keeps no pointer to a
        // dialog that is gone.
        frameRecorder().setProcessor(this);
    }
    ~eScopeProgressDialog() override { frameRecorder().setProcessor(nullptr); }

private:
    void process(const eLogFrame& frame) override {
        const eLogMapEntry* channel = liveLogMap().findChannel(progressChannel);
        // Without the channel the count stays 0, and only the user or the end of the link closes
        // the dialog.
        const int pulses = channel ? channel->rawValueIn(frame.bytes) : 0;
        m_gauge->SetValue(std::clamp(pulses, 0, full));
        // Only frames with exactly 255 are counted, and the sixth closes the dialog. Frames can
        // come before `ShowModal`, when `EndModal` is not allowed; thanks to `>=` a later full
        // frame then still ends it.
        if (pulses == full && ++m_fullFrames >= fullFramesNeeded && IsModal()) EndModal(wxID_OK);
    }

    /// The fetching that follows then tells that there is no capture.
    void linkEnds() override {
        if (IsModal()) EndModal(wxID_OK);
    }

    // Created after the `wxDialog` base, which must exist as its parent, and before the
    // constructor's body, which lays it out.
    wxGauge* m_gauge = new wxGauge(this, wxID_ANY, full);
    int m_fullFrames = 0;
};

Result<void> start() {
    // Checked before the command is sent, so that no capture starts whose progress could not be
    // followed.
    if (!liveLogMap().findChannel(progressChannel))
        return Failure{localizedText(Text::logChannel) + " " + progressChannel +
                       localizedText(Text::notFoundSuffix)};
    if (startScope(communication())) return {};
    return Failure{localizedText(communication().isLocked() ? Text::ecuIsLocked : Text::ecuDidNotConfirm)};
}

} // namespace

void captureScope(wxWindow* parent) {
    if (showFailure(parent, start(), Text::error)) return;
    // The temporary dialog is destroyed at the end of the condition, so the recorder is released
    // before the fetch is requested. Cancel leaves the request as it was.
    if (eScopeProgressDialog(parent).ShowModal() == wxID_OK) scopeData().fetch = ScopeData::Fetch::wanted;
}
