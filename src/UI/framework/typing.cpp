#include "UI/framework/typing.h"

#include "UI/framework/typedEntry.h"

#include <chrono>

namespace {

using Clock = std::chrono::steady_clock;

constexpr std::chrono::seconds pauseBetweenValues{2}, pauseWithinValue{10};
Clock::time_point lastKey;

} // namespace

bool isUserTyping() {
    const auto pause = Clock::now() - lastKey;
    return pause < pauseBetweenValues || (pause < pauseWithinValue && isValueBeingTyped());
}

int KeyWatch::FilterEvent(wxEvent& event) {
    if (event.GetEventType() == wxEVT_CHAR_HOOK) lastKey = Clock::now();
    return Event_Skip;
}
