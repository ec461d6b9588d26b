/*
 * Starts hidden and lays out its parent again when its visibility has really changed, since sizers
 * give a hidden window no room.
 */
#include "UI/framework/limitsNote.h"

#include "UI/framework/colours.h"

LimitsNote::LimitsNote(wxWindow* parent) : wxStaticText(parent, wxID_ANY, "") {
    SetBackgroundColour(colourOf(Colours::alert));
    SetForegroundColour(colourOf(Colours::alertText));
    Hide();
}

void LimitsNote::setLimits(int lowest, int highest) {
    SetLabel(wxString::Format(L" %d … %d ", lowest, highest));
}

bool LimitsNote::Show(bool show) {
    const bool changed = wxStaticText::Show(show);
    if (changed) GetParent()->Layout();
    return changed;
}
