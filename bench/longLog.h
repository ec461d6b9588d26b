#pragma once

#include "Application/liveData/liveData.h"
#include "Foundation/settings/appSettings.h"
#include "clocks.h"

#include <benchmark/benchmark.h>

/// Live data of firmware 3.075 with so many minutes in the simulated car: twenty of them, over and over.
///
/// Ten hours are half a gigabyte, so the benchmarks share one log of each length. Frames that one of them
/// appends are gone for the next.
struct LongLog {
    static constexpr int tenHours = 600;
    static constexpr int framesPerMinute = 60 * logFrameRate;

    eAppSettings settings;
    ProgramObject<eAppSettings> installed{settings};
    LiveData& live;

    explicit LongLog(int minutes);
};

/// Times what `Log::follow` does after each new frame, in turns on a log of one minute and one of ten hours,
/// and tells how many times as long the latter takes (`longAgainstShort`).
///
/// Recording is left out: now and then it takes a new block of memory, which costs as much as the work for a
/// thousand frames.
template <typename Log>
void timeNewFrames(benchmark::State& state) {
    Log shortLog(1), longLog(LongLog::tenHours);
    int next = 0;
    const auto timeOn = [&](Log& log) {
        log.live.frames.record(std::array{log.live.frames.getLogFrame(next)});
        const double start = workingSeconds();
        log.follow();
        return workingSeconds() - start;
    };
    double onShort = 0, onLong = 0;
    for (auto _ : state) {
        onShort += timeOn(shortLog);
        const double time = timeOn(longLog);
        onLong += time;
        state.SetIterationTime(time);
        ++next;
    }
    state.counters["longAgainstShort"] = onLong / onShort;
}
