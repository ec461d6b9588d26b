#pragma once

#include "UI/framework/eventFilter.h"

/// Lets the wheel scroll the page below the mouse, and never turn a value: closed lists and number fields
/// that it passes would follow it. The application object holds one.
class WheelGuard : private EventFilter {
    int FilterEvent(wxEvent& event) override;
};
