#pragma once

#include "UI/framework/dialogFitting.h"
#include "UI/framework/inputGrab.h"

#include <wx/toplevel.h>

/// Brings the owner's open window of a class to the front, or opens one. Escape closes it, and then it is
/// gone.
template <typename Window>
Window& showSingleWindow(wxWindow& owner) {
    for (wxWindow* child : owner.GetChildren())
        if (auto* const window = dynamic_cast<Window*>(child); window && window->IsShown()) {
            window->Iconize(false);
            window->Raise();
            return *window;
        }
    auto* const window = new Window(&owner);
    window->Bind(wxEVT_CHAR_HOOK, [window](wxKeyEvent& event) {
        if (event.GetKeyCode() == WXK_ESCAPE)
            window->Close();
        else
            event.Skip();
    });
    placeOver(*window, &owner);
    takeInputFrom(owner, *window);
    window->Show();
    return *window;
}
