#include "UI/framework/typing.h"

#include "UI/framework/typedEntry.h"

#include <wx/event.h>

#include <chrono>

namespace {

using Clock = std::chrono::steady_clock;

constexpr std::chrono::seconds pauseBetweenValues{2};
Clock::time_point lastKey;

} // namespace

bool isUserTyping() {
    return isValueBeingTyped() || Clock::now() - lastKey < pauseBetweenValues;
}

KeyWatch::KeyWatch() {
    wxEvtHandler::AddFilter(this);
}

KeyWatch::~KeyWatch() {
    wxEvtHandler::RemoveFilter(this);
}

int KeyWatch::FilterEvent(wxEvent& event) {
    if (event.GetEventType() == wxEVT_CHAR_HOOK) lastKey = Clock::now();
    return Event_Skip;
}
