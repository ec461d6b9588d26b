#pragma once

#include "Application/liveData/liveData.h"
#include "Foundation/settings/appSettings.h"
#include "drivenLog.h"

/// Live data with at least so many minutes in the simulated car.
struct LongLog {
    static constexpr int tenHours = 600;

    eAppSettings settings;
    ProgramObject<eAppSettings> installed{settings};
    LiveData live;

    explicit LongLog(int minutes) { recordDrive(live, minutes * 60 * logFrameRate); }

    void recordOneMore() { live.frames.record(std::array{live.frames.newestFrame()}); }
};
