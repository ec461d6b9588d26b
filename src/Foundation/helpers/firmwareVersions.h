#pragma once

/// The ECU firmware that this client works with, as version × 1000: 3075 is 3.075.
inline constexpr int oldestFirmwareVersion = 3026;
inline constexpr int newestFirmwareVersion = 3075;
