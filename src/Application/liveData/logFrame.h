#pragma once

#include "Foundation/helpers/littleEndian.h"

#include <array>
#include <cstdint>

/// One live frame, as it is received, stored and written to log files.
///
///     0 … frame size − 1   channel data, laid out by the live-channel definition, little-endian
///     … 514                zero
///     515                  number of the log marker that was set when the frame came; 0: none
///     516 … 519            time of day at reception, in seconds
struct eLogFrame {
    static constexpr int maxDataSize = 515;

    std::array<std::uint8_t, 520> bytes{};

    int marker() const { return bytes[markerOffset]; }
    void setMarker(int number) { bytes[markerOffset] = static_cast<std::uint8_t>(number); }

    int timeOfDay() const { return readLittleEndian<std::int32_t>(bytes, timeOffset); }
    void setTimeOfDay(int seconds) { writeLittleEndian<std::int32_t>(bytes, timeOffset, seconds); }

private:
    static constexpr int markerOffset = 515;
    static constexpr int timeOffset = 516;
};

static_assert(sizeof(eLogFrame) == 520);

/// Frames in a second: the frame's index is the time base of every view of a log.
constexpr int logFrameRate = 25;
