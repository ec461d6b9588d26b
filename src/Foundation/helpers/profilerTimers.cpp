/*
 * Collects timings by name and writes their statistics. start notes the counter in the timer, stop
 * adds the difference to its samples, and dump prints and clears them all.
 */
#include "Foundation/helpers/profilerTimers.h"

#include <wx/ffile.h>

#include <algorithm>
#include <chrono>
#include <numeric>

#ifdef __x86_64__
#include <cpuid.h>
#include <x86intrin.h>
#endif

std::uint64_t readCycleCounter() {
#ifdef __x86_64__
    unsigned a, b, c, d;
    // cpuid makes the processor finish earlier instructions; rdtsc alone could be executed ahead
    // of them.
    __cpuid(0, a, b, c, d);
    return __rdtsc();
#else
    return std::chrono::nanoseconds(std::chrono::steady_clock::now().time_since_epoch()).count();
#endif
}

void ProfilerTimers::start(std::string_view name) {
    const std::uint64_t now = readCycleCounter();
    if (const auto timer = std::ranges::find(m_timers, name, &Timer::name); timer != m_timers.end())
        timer->startedAt = now;
    else
        m_timers.push_back({std::string(name), now});
}

void ProfilerTimers::stop(std::string_view name) {
    // Read before the search, so that finding the timer does not count. A second stop without a
    // new start adds another sample from the same start.
    const std::uint64_t now = readCycleCounter();
    if (const auto timer = std::ranges::find(m_timers, name, &Timer::name); timer != m_timers.end())
        timer->samples.push_back(now - timer->startedAt);
}

wxString ProfilerTimers::Timer::statistics() const {
    const int count = static_cast<int>(samples.size());
    const double total = std::accumulate(samples.begin(), samples.end(), 0.0) / 1000;
    // The minimum and maximum of no samples are undefined, hence the tests of count. Samples of
    // 2000 and 4000 give an average of 3.0 and a total of 6.0.
    return wxString::Format("%s  MIN: %.1f  MAX: %.1f  AVG: %.1f TOTAL: %.1f NUM: %d \n", name,
                            count ? std::ranges::min(samples) / 1000.0 : 0.0,
                            count ? std::ranges::max(samples) / 1000.0 : 0.0, count ? total / count : 0.0,
                            total, count);
}

bool ProfilerTimers::dump(const wxString& path) {
    wxString text = "----------------------------------------------- \n";
    for (const Timer& timer : m_timers)
        text += timer.statistics();
    // The samples are gone even if the file then fails to open.
    m_timers.clear();
    wxFFile file(path, "a");
    return file.IsOpened() && file.Write(text) && file.Close();
}
