#include "UI/framework/typing.h"

#include "UI/framework/typedEntry.h"

#include <wx/textentry.h>

#include <chrono>

namespace {

using Clock = std::chrono::steady_clock;

constexpr std::chrono::seconds pauseBetweenValues{2}, pauseWithinValue{10};
Clock::time_point lastKey, lastKeyInText;

} // namespace

bool isUserTyping() {
    const auto now = Clock::now();
    return now - lastKeyInText < pauseBetweenValues ||
           (now - lastKey < pauseWithinValue && isValueBeingTyped());
}

KeyWatch::KeyWatch() {
    wxEvtHandler::AddFilter(this);
}

KeyWatch::~KeyWatch() {
    wxEvtHandler::RemoveFilter(this);
}

int KeyWatch::FilterEvent(wxEvent& event) {
    if (event.GetEventType() != wxEVT_CHAR_HOOK) return Event_Skip;
    lastKey = Clock::now();
    if (dynamic_cast<wxTextEntryBase*>(event.GetEventObject())) lastKeyInText = lastKey;
    return Event_Skip;
}
