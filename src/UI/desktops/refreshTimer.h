#pragma once

#include "UI/framework/eventFilter.h"

#include <wx/timer.h>

#include <functional>
#include <utility>

/// The beat at which child windows look whether they have something new to show.
///
/// Merely waking up 21 times a second costs a hundredth of a core, and a laptop its battery. So the beat
/// rests when for two seconds the user has done nothing and nobody has called `wake`. It then comes at an
/// eighth of its pace, and is back at once with the next event.
class RefreshTimer : private wxTimer, private EventFilter {
public:
    explicit RefreshTimer(std::function<void()> tick) : m_tick(std::move(tick)) {}

    void start();
    void stop() { Stop(); }
    /// For what changes without an event.
    void wake();
    bool isResting() const;
    /// Counts the beats, and at rest only each eighth of them: what blinks with it goes on blinking.
    int beat() const { return m_beat; }

private:
    void Notify() override;
    int FilterEvent(wxEvent& event) override;

    std::function<void()> m_tick;
    int m_beat = 0;
    int m_quietTicks = 0;
};
