#pragma once

#include "UI/framework/dialogFitting.h"

#include <wx/toplevel.h>

/// Brings the owner's open window of a class to the front, or opens one. Closed, it is gone.
template <typename Window>
Window& showSingleWindow(wxWindow& owner) {
    for (wxWindow* child : owner.GetChildren())
        if (auto* const window = dynamic_cast<Window*>(child); window && window->IsShown()) {
            window->Iconize(false);
            window->Raise();
            return *window;
        }
    auto* const window = new Window(&owner);
    placeOver(*window, &owner);
    window->Show();
    return *window;
}
