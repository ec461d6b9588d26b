#pragma once

#include <wx/event.h>
#include <wx/eventfilter.h>

/// Sees every event of the program before the windows do, for as long as it lives. Not for a class that makes
/// windows while it is built: their events would come too early.
class EventFilter : public wxEventFilter {
public:
    EventFilter(const EventFilter&) = delete;
    EventFilter& operator=(const EventFilter&) = delete;

protected:
    EventFilter() { wxEvtHandler::AddFilter(this); }
    ~EventFilter() override { wxEvtHandler::RemoveFilter(this); }
};
