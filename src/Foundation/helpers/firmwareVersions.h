#pragma once

#include <wx/string.h>

/// The ECU firmware that this client works with, as version × 1000: 3075 is 3.075.
inline constexpr int oldestFirmwareVersion = 3026;
inline constexpr int newestFirmwareVersion = 3075;

/// "3.075"
inline wxString firmwareVersionText(int version) {
    return wxString::Format("%d.%03d", version / 1000, version % 1000);
}
