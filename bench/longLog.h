#pragma once

#include "Application/liveData/liveData.h"
#include "Foundation/settings/appSettings.h"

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

    /// Times the work that follows each new frame. Recording it is left out: now and then that takes a new
    /// block of memory, which costs as much as the work for a thousand frames.
    void timeNewFrames(benchmark::State& state, const std::function<void()>& work);
};
