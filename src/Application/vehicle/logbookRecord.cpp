/*
 * Decodes the ECU's 32 logbook bytes into numbers, and turns the error bits and the packed time
 * into text.
 */
#include "Application/vehicle/logbookRecord.h"

#include "Application/memoryMap/memoryMapEntry.h"
#include "Foundation/helpers/littleEndian.h"

// Two words are signed and pass through int16_t: 0xFFF6 becomes −10 there, but would be 65526 in
// the others. Bytes 24 to 31 are not read.
eLogbookRecord::eLogbookRecord(std::span<const std::uint8_t, 32> bytes) {
    const auto word = [&](int offset) { return readLittleEndian<std::uint16_t>(bytes, offset); };
    maximumRpm = word(0);
    maximumIat = word(2);
    maximumClt = static_cast<std::int16_t>(word(4));
    fullThrottleSeconds = static_cast<std::int16_t>(word(6));
    maximumMap = word(8);
    errorBits = word(10);
    maximumEgt = word(12);
    maximumVss = word(14);
    watchdogResets = word(16);
    wboCalibration = word(18);
    lastPermanent = readLittleEndian<std::uint32_t>(bytes, 20);
}

wxString eLogbookRecord::errorText(const eMemoryMapEntry* checkEngine) const {
    if (!checkEngine) return {};
    // A copy, so that the channel's own list does not turn into bit flags.
    ValueList errors = checkEngine->values;
    errors.bitFlags = true;
    return errors.textOf(errorBits);
}

wxString eLogbookRecord::lastPermanentText() const {
    // All bits clear or all bits set stand for no entry.
    if (lastPermanent == 0 || lastPermanent == 0xFFFFFFFF) return "Not available";
    const auto field = [this](int first, int bits) {
        // Moves the field down to bit 0 and masks off what lies above: field(6, 4) of 344 is 344
        // >> 6 = 5, and 5 & 15 = 5.
        return int(lastPermanent >> first & ((1u << bits) - 1));
    };
    return wxString::Format("%02d.%02d.%d, %02d:%02d:%02d", field(10, 5), field(6, 4), 2000 + field(0, 6),
                            field(15, 5), field(20, 6), field(26, 6));
}
