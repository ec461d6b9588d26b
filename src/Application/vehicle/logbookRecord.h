#pragma once

#include <wx/string.h>

#include <cstdint>
#include <span>

class eMemoryMapEntry;

/// What the ECU has noted since its logbook was last reset, in the order of the 32 bytes that it sends.
struct eLogbookRecord {
    eLogbookRecord() = default;
    explicit eLogbookRecord(std::span<const std::uint8_t, 32> bytes);

    int maximumRpm = 0;
    int maximumIat = 0;
    int maximumClt = 0;
    int fullThrottleSeconds = 0;
    int maximumMap = 0;
    int errorBits = 0; ///< bit n − 1: error n has occurred
    int maximumEgt = 0;
    int maximumVss = 0;
    int watchdogResets = 0;
    int wboCalibration = 0;
    /// From the lowest bit: year − 2000 (6), month (4), day (5), hours (5), minutes (6), seconds (6).
    std::uint32_t lastPermanent = 0;

    /// The names that the check-engine channel gives to the errors, joined by commas.
    wxString errorText(const eMemoryMapEntry* checkEngine) const;
    wxString lastPermanentText() const;
};
