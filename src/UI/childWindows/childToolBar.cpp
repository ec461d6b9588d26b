/*
 * Builds a wxWidgets toolbar from a list of rows and keeps it current by polling. setTools adds
 * one item per row, in the same order, so the position of an item serves as the index of its row
 * from then on. In idle time, while the toolbar is on the screen, showStates asks the rows for
 * their text, icon and state and hands the answers to the items. A click goes the other way, from
 * the tool's id to its position to the row, whose `run` is called.
 */
#include "UI/childWindows/childToolBar.h"

#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/iconStore.h"
#include "UI/framework/toolkitSetup.h"
#include "UI/framework/typedEntry.h"

#include <wx/dcclient.h>

#include <gtk/gtk.h>

#include <algorithm>

namespace {

/// Paints itself: a label of the toolkit would have the whole frame laid out anew at every change. Two lines
/// stand side by side where there is room for it.
class ToolBarText : public wxControl {
public:
    explicit ToolBarText(wxWindow* parent) : wxControl(parent, wxID_ANY, {}, wxSize(1, 1), wxBORDER_NONE) {
        SetInitialSize({1, GetCharHeight()});
        Bind(wxEVT_PAINT, &ToolBarText::onPaint, this);
    }
    void SetLabel(const wxString& text) override {
        // showStates sets the label at every idle pass, so only a text that differs may cause a
        // repaint.
        if (std::exchange(m_text, text) != text) Refresh();
    }
    wxString GetLabel() const override { return m_text; }
    bool AcceptsFocus() const override { return false; }

private:
    void onPaint(wxPaintEvent&) {
        wxPaintDC dc(this);
        dc.SetTextForeground(colourOf(Colours::text));
        wxRect room = GetClientRect();
        room.x = scaled(4);
        room.width -= room.x;
        wxString text = m_text;
        text.Replace("\n", "  ");
        // A text "a\nb" is drawn as "a  b" if that fits. Otherwise the line break stays and the
        // font shrinks until each line has half the height: in a room 24 high with characters 16
        // high the factor is 12 / 16 = 0.75. It is never above 1.
        if (m_text.Contains("\n") && dc.GetTextExtent(text).x > room.width) {
            text = m_text;
            const double lineHeight = room.height / 2.0;
            dc.SetFont(GetFont().Scaled(static_cast<float>(std::min(lineHeight / GetCharHeight(), 1.0))));
        }
        dc.DrawLabel(Ellipsize(text, dc, wxELLIPSIZE_END, std::max(room.width, 1)), room,
                     wxALIGN_LEFT | wxALIGN_CENTRE_VERTICAL);
    }

    wxString m_text;
};

} // namespace

ChildToolBar::ChildToolBar(wxWindow* parent)
    : wxToolBar(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxTB_FLAT | wxTB_NODIVIDER) {
    Bind(wxEVT_TOOL, &ChildToolBar::onTool, this);
}

void ChildToolBar::setTools(std::vector<ChildTool> tools) {
    ClearTools();
    m_rows = std::move(tools);
    for (ChildTool& tool : m_rows) {
        // The name is kept in the row, where showStates compares it with the next answer.
        if (tool.changingIcon) tool.icon = tool.changingIcon();
        if (tool.text)
            addText();
        else if (!tool.run)
            AddSeparator();
        else
            AddTool(wxID_ANY, tool.label, iconStore().getBitmap(tool.icon),
                    iconStore().getDisabledBitmap(tool.icon), tool.isOn ? wxITEM_CHECK : wxITEM_NORMAL,
                    tool.label);
    }
    Realize();
}

void ChildToolBar::addText() {
    auto* text = new ToolBarText(this);
    AddControl(text);
    addStyle(
        *this, // the tools make room
        "button { min-width: 0; padding-left: 2px; padding-right: 2px; margin-left: 0; margin-right: 0; }"
        "separator { margin-left: 3px; margin-right: 3px; }");
    gtk_widget_set_halign(text->GetHandle(), GTK_ALIGN_FILL);
    gtk_widget_set_valign(text->GetHandle(), GTK_ALIGN_FILL);
    // Expanding is a property of the tool item around the control, not of the control itself. The
    // item is found as an ancestor, so AddControl has to come first.
    gtk_tool_item_set_expand(GTK_TOOL_ITEM(gtk_widget_get_ancestor(text->GetHandle(), GTK_TYPE_TOOL_ITEM)),
                             true);
}

void ChildToolBar::allowEdits(bool allowed) {
    m_allowsEdits = allowed;
    showStates();
}

bool ChildToolBar::isUsable(const ChildTool& tool) const {
    // A row without `isPossible` counts as possible. While edits are off, an editing row is
    // refused without being asked.
    return (m_allowsEdits || !tool.edits) && (!tool.isPossible || tool.isPossible());
}

void ChildToolBar::OnInternalIdle() {
    wxToolBar::OnInternalIdle();
    if (IsShownOnScreen()) showStates();
}

void ChildToolBar::showStates() {
    for (int position = 0; position < std::ssize(m_rows); ++position) {
        ChildTool& tool = m_rows[position];
        if (tool.text) GetToolByPos(position)->GetControl()->SetLabel(tool.text());
        if (!tool.run) continue;
        const int id = GetToolByPos(position)->GetId();
        if (tool.changingIcon && tool.changingIcon() != tool.icon) {
            tool.icon = tool.changingIcon();
            SetToolNormalBitmap(id, iconStore().getBitmap(tool.icon));
            SetToolDisabledBitmap(id, iconStore().getDisabledBitmap(tool.icon));
        }
        EnableTool(id, isUsable(tool));
        if (tool.isOn) ToggleTool(id, tool.isOn());
    }
}

void ChildToolBar::onTool(wxCommandEvent& event) {
    const int position = GetToolPos(event.GetId());
    if (position == wxNOT_FOUND) return event.Skip();
    // The copy keeps the function alive while it runs, even if it calls setTools, which replaces
    // m_rows.
    const ChildTool tool = m_rows[position]; // it may set other tools
    // What the toolbar shows dates from the last idle pass, so the row is asked again. Typed
    // entries are committed only for a tool that can run, and before it runs.
    if (!isUsable(tool) || !commitTypedEntries(*GetParent())) return;
    if (!GetParent()->IsDescendant(FindFocus()))
        GetParent()->SetFocus(); // what is typed next is meant for it
    tool.run();
}
