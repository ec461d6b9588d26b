#pragma once

#include "Application/liveData/fuelScale.h"
#include "Foundation/helpers/littleEndian.h"

#include <array>
#include <cstdint>

/// One live frame, as it is received, stored and written to log files.
///
///     0 … frame size − 1   channel data, laid out by the live-channel definition, little-endian
///     … 482                zero
///     483 … 514            the ECU's fuel settings, as `FuelScale`; zeros: nobody knows them
///     515                  number of the log marker that was set when the frame came; 0: none
///     516 … 519            time of day at reception, in seconds
struct eLogFrame {
    static constexpr int maxDataSize = 483;

    std::array<std::uint8_t, 520> bytes{};

    int marker() const { return bytes[markerOffset]; }
    void setMarker(int number) { bytes[markerOffset] = static_cast<std::uint8_t>(number); }

    int timeOfDay() const { return readLittleEndian<std::int32_t>(bytes, timeOffset); }
    void setTimeOfDay(int seconds) { writeLittleEndian<std::int32_t>(bytes, timeOffset, seconds); }

    FuelScale fuelScale() const {
        FuelScale scale;
        for (int i = 0; i < std::ssize(scale.numbers); ++i)
            scale.numbers[i] = readLittleEndian<std::uint16_t>(bytes, maxDataSize + 2 * i);
        return scale;
    }
    void setFuelScale(const FuelScale& scale) {
        for (int i = 0; i < std::ssize(scale.numbers); ++i)
            writeLittleEndian<std::uint16_t>(bytes, maxDataSize + 2 * i, scale.numbers[i]);
    }

private:
    static constexpr int markerOffset = 515;
    static constexpr int timeOffset = 516;
};

static_assert(sizeof(eLogFrame) == 520 && eLogFrame::maxDataSize + sizeof(FuelScale) == 515);

/// Frames in a second: the frame's index is the time base of every view of a log.
constexpr int logFrameRate = 25;
