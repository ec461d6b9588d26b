#pragma once

#include <wx/eventfilter.h>

/// Whether a question that comes up by itself would come in between: a value stands half-typed, or a key was
/// pressed just now. The question would take the keyboard, and the user's next Return would answer it.
bool isUserTyping();

/// Notes each key that the user presses in the program's windows. The main frame's link keeps one.
class KeyWatch : private wxEventFilter {
public:
    KeyWatch();
    ~KeyWatch() override;

private:
    int FilterEvent(wxEvent& event) override;
};
