/*
 * Shows a text in a panel above its siblings. `show` decides on text and visibility, `place` wraps
 * the stored text and sets the size, so it has to follow `show`. The timer only delays hiding.
 */
#include "UI/framework/noticeLine.h"

#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/labelWrapping.h"
#include "UI/framework/nativeWindow.h"

#include <wx/stattext.h>

#include <algorithm>

NoticeLine::NoticeLine(wxWindow* parent) : wxPanel(parent), m_label(new wxStaticText(this, wxID_ANY, "")) {
    Hide();
    keepNative(*this); // else toolbars and graphs would lie above it
    SetBackgroundColour(colourOf(Colours::alert));
    m_label->SetForegroundColour(colourOf(Colours::alertText));
    // Mouse events do not climb from the label to the panel, so both need the handler. A click
    // hides the line but leaves `m_text`, so `show` with the same text does not bring it back.
    for (wxWindow* window : {static_cast<wxWindow*>(this), static_cast<wxWindow*>(m_label)})
        window->Bind(wxEVT_LEFT_DOWN, [this](wxMouseEvent&) {
            Hide();
            if (onClick) onClick();
        });
    m_reading.Bind(wxEVT_TIMER, [this](wxTimerEvent&) {
        // A text that is still set stays beyond the reading time; only one emptied meanwhile goes
        // now.
        if (m_text.empty()) Hide();
    });
}

void NoticeLine::show(const wxString& text, bool stays) {
    constexpr int readingTime = 4000; // milliseconds
    if (text == m_text) return;
    m_text = text;
    if (text.empty()) {
        if (!m_reading.IsRunning()) Hide();
        return;
    }
    m_reading.Stop();
    if (stays) m_reading.StartOnce(readingTime);
    Show();
    raiseNative(*this);
}

void NoticeLine::takeAway() {
    // Stopped first, or `show` would leave the line up. The last `Hide` is for a text that was
    // empty already, where `show` returns early.
    m_reading.Stop();
    show({});
    Hide();
}

void NoticeLine::place(const wxRect& title, int contentTop) {
    if (m_text.empty()) return;
    const int margin = scaled(6);
    m_label->SetLabelText(m_text);
    wrapLabel(*m_label, std::max(title.width - 2 * margin, 1));
    const wxSize needed = m_label->GetBestSize();
    // With a title at 0, 24 high, and content from 60, a text of 20 gets 24, one of 40 gets 60 and
    // one of 80 gets 80.
    const int height = needed.y <= title.height ? title.height : std::max(contentTop - title.y, needed.y);
    SetSize(title.x, title.y, title.width, height);
    m_label->SetSize(margin, (height - needed.y) / 2, needed.x, needed.y);
}

void NoticeLine::placeBeside(const wxRect& field) {
    const wxSize room = GetParent()->GetClientSize();
    // A content top of 0 leaves the text's own height as the only other choice when it exceeds the
    // field's.
    place({0, field.GetBottom() + 1, room.x, field.height}, 0);
    if (GetRect().GetBottom() >= room.y) Move(0, field.y - GetSize().y);
}
