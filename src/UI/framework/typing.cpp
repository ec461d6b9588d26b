#include "UI/framework/typing.h"

#include "UI/framework/typedEntry.h"

#include <wx/textentry.h>

#include <chrono>

namespace {

using Clock = std::chrono::steady_clock;

constexpr std::chrono::seconds pauseBetweenValues{2}, pauseWithinValue{10};
Clock::time_point lastKey;

} // namespace

bool isUserTyping() {
    return Clock::now() - lastKey < (isValueBeingTyped() ? pauseWithinValue : pauseBetweenValues);
}

KeyWatch::KeyWatch() {
    wxEvtHandler::AddFilter(this);
}

KeyWatch::~KeyWatch() {
    wxEvtHandler::RemoveFilter(this);
}

int KeyWatch::FilterEvent(wxEvent& event) {
    if (event.GetEventType() == wxEVT_CHAR_HOOK && dynamic_cast<wxTextEntryBase*>(event.GetEventObject()))
        lastKey = Clock::now();
    return Event_Skip;
}
