/*
 * Gives the tests two small windows with opposite traits. NotesWindow has tools, a state of one
 * number that travels through getState() and setState(), and counters that tell how often the
 * frame called rebuild() and update(). DialWindow has neither tools nor state, but overrides the
 * hooks for square shape, fast updates and its own size.
 */
#pragma once

#include "UI/childWindows/childFrame.h"

#include <wx/dcclient.h>
#include <wx/textctrl.h>

/// The usual kind of window: a toolbar above one control, and a view state of one number.
class NotesWindow : public eChildFrame {
public:
    explicit NotesWindow(MdiArea& area, const wxString& title = "Notes")
        : eChildFrame(area, {.title = title, .icon = "comment"}) {
        // Before the text, so that the toolbar is the first child; tests look for it there. The
        // tool uses the text no sooner than it is clicked, so the pointer may still be unset here.
        useTools(1);
        text = new wxTextCtrl(this, wxID_ANY, "", wxDefaultPosition, wxDefaultSize, wxTE_MULTILINE);
    }

    void useTools(int count) {
        const ChildTool clear{
            .label = "Clear", .icon = "default", .run = [this] { text->Clear(); }, .edits = true};
        setTools(std::vector<ChildTool>(count, clear));
    }

    void getState(eChildState& state) override { state[0] = line; }
    void setState(const eChildState& state) override { line = state.within(0, 0, 99, 0); }
    void rebuild() override { ++rebuilt; }
    void update() override { ++updated; }

    wxTextCtrl* text;
    int line = 0;
    int rebuilt = 0;
    int updated = 0;
};

/// A window whose content paints itself, is always square and fits itself to what it shows.
class DialWindow : public eChildFrame {
public:
    explicit DialWindow(MdiArea& area, int value = 0)
        : eChildFrame(area, {.title = wxString::Format("Dial %d", value), .icon = "gauge"}), m_value(value) {
        auto* dial = new wxPanel(this);
        dial->Bind(wxEVT_PAINT, [this, dial](wxPaintEvent&) {
            wxPaintDC dc(dial);
            // Gives neighbouring values distinct colours and keeps the parts below 256: value 3
            // gives green 40 + 111 = 151 and blue 60 + 273 % 190 = 143.
            dc.SetBackground(wxBrush(wxColour(20, 40 + m_value * 37 % 200, 60 + m_value * 91 % 190)));
            dc.Clear();
            const wxSize size = dial->GetClientSize();
            dc.SetBrush(*wxWHITE_BRUSH);
            dc.DrawCircle(size.x / 2, size.y / 2, size.x * 2 / 5);
            dc.DrawText(GetTitle(), size.x / 4, size.y / 2);
        });
    }

    bool keepsSquare() const override { return true; }
    bool needsFastUpdate() const override { return true; }
    void fitToContents() override { SetClientSize(dpiScale(160), dpiScale(160)); }

private:
    int m_value;
};
