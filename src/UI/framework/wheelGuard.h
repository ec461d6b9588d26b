#pragma once

#include <wx/event.h>
#include <wx/eventfilter.h>

/// Lets the wheel scroll the page below the mouse, and never turn a value: closed lists and number fields
/// that it passes would follow it. The application object holds one.
class WheelGuard : private wxEventFilter {
public:
    WheelGuard() { wxEvtHandler::AddFilter(this); }
    ~WheelGuard() override { wxEvtHandler::RemoveFilter(this); }

private:
    int FilterEvent(wxEvent& event) override;
};
