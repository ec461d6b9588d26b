#pragma once

#include "Foundation/helpers/littleEndian.h"

#include <algorithm>
#include <array>
#include <cstdint>

/// One recording of the trigger inputs and of the ignition and injection outputs, as the ECU sends it and as
/// scope files keep it. Offsets in its 654 bytes:
///
/// | offset | size | content |
/// |---|---|---|
/// | 0 | 512 | 256 timer stamps |
/// | 512 | 128 | 256 event codes of 4 bits, low nibble first |
/// | 640 | 1 | number of samples; 0: no capture |
/// | 641 | 1 | timer divider; 0 is read as 1 |
/// | 642 | 1 | cam setting |
/// | 643 | 1 | first trigger tooth |
/// | 644 | 1 | trigger angle in degrees |
/// | 645 | 1 | teeth of the trigger wheel |
/// | 646 | 1 | cylinders |
/// | 647 | 1 | bit 0: inverted phase |
/// | 648 | 1 | ignition angle in half degrees, signed |
/// | 649 | 1 | trigger flags, see `TriggerFlag` |
/// | 650 | 4 | cylinder of each of the eight firing positions, low nibble first; 0: none |
struct eScopeCapture {
    static constexpr int mostCylinders = 8;

    /// Without `extended` only the first two mean this, and the next two what their short names say.
    enum TriggerFlag {
        primaryRising = 0x01,
        cam1Rising = 0x02,
        cam1Both = 0x04,
        cam2Rising = 0x08,
        cam2Both = 0x10,
        cdiPulse = 0x20,
        extended = 0x80,
        shortCam2Rising = 0x04,
        shortCdiPulse = 0x08,
    };
    enum class ActiveEdge { falling, rising, both };

    std::array<std::uint8_t, 654> bytes{};

    int stamp(int sample) const { return readLittleEndian<std::uint16_t>(bytes, 2 * sample); }
    int code(int sample) const { return nibble(512, sample); }
    int sampleCount() const { return bytes[640]; }
    int timerDivider() const { return std::max<int>(bytes[641], 1); }
    int camSetting() const { return bytes[642]; }
    int firstTriggerTooth() const { return bytes[643]; }
    int triggerAngle() const { return bytes[644]; }
    int toothCount() const { return bytes[645]; }
    int cylinderCount() const { return bytes[646]; }
    bool isPhaseInverted() const { return (bytes[647] & 1) != 0; }
    double ignitionAngle() const { return static_cast<std::int8_t>(bytes[648]) / 2.0; }
    int triggerFlags() const { return bytes[649]; }
    int cylinderAt(int firingPosition) const { return nibble(650, firingPosition); } ///< position from 0 to 7
    int firingPositions() const { return std::min(cylinderCount(), mostCylinders); }

    ActiveEdge primaryEdge() const { return edgeBy(primaryRising); }
    /// `cam` is 0 or 1.
    ActiveEdge camEdge(int cam) const {
        if (!has(extended)) return edgeBy(cam == 0 ? cam1Rising : shortCam2Rising);
        if (has(cam == 0 ? cam1Both : cam2Both)) return ActiveEdge::both;
        return edgeBy(cam == 0 ? cam1Rising : cam2Rising);
    }
    bool hasCdiLayout() const { return has(has(extended) ? cdiPulse : shortCdiPulse); }

private:
    bool has(TriggerFlag flag) const { return (triggerFlags() & flag) != 0; }
    ActiveEdge edgeBy(TriggerFlag rising) const {
        return has(rising) ? ActiveEdge::rising : ActiveEdge::falling;
    }
    int nibble(int offset, int index) const { return bytes[offset + index / 2] >> (index % 2 * 4) & 0x0F; }
};
