#pragma once

#include "UI/framework/eventFilter.h"

/// Whether a box that comes up by itself would come in between: a value stands half-typed, or a key was
/// pressed just now. The box would take the keyboard, and the user's next Return would answer it. A value
/// that was left alone for a while holds nothing up: the ECU has to come back, whoever forgot it.
bool isUserTyping();

/// Notes when keys are pressed. The main frame's link keeps one.
class KeyWatch : private EventFilter {
    int FilterEvent(wxEvent& event) override;
};
