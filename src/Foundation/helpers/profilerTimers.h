#pragma once

#include <wx/string.h>

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

/// The processor's cycle counter, read after all earlier instructions; nanoseconds where there is none.
std::uint64_t readCycleCounter();

/// A developer's aid: put `start` and `stop` around a stretch of code, and `dump` what it took.
///
/// Nothing in the program uses it for good. It belongs to one thread.
class ProfilerTimers {
public:
    void start(std::string_view name);
    /// Adds the cycles since the timer's last start to its samples. A name that was never started is ignored.
    void stop(std::string_view name);

    /// Appends a line of statistics for each timer to the file, in thousands of cycles, and forgets all
    /// timers. False when the file cannot be written.
    bool dump(const wxString& path);

private:
    struct Timer {
        std::string name;
        std::uint64_t startedAt = 0;
        std::vector<std::uint64_t> samples;

        wxString statistics() const;
    };

    std::vector<Timer> m_timers; ///< in the order of their first start
};
