#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

class eCommunication;

/// What an ECU does on request, apart from reading and writing its memory. True means that it confirmed.

/// The ECU's logbook record.
std::optional<std::array<std::uint8_t, 32>> receiveLogbook(eCommunication& link);
bool resetLogbook(eCommunication& link);
bool clearErrorCodes(eCommunication& link);
/// Notes in the logbook that the images were made permanent now.
bool stampLogbook(eCommunication& link);

bool killEngine(eCommunication& link);
bool calibrateWbo(eCommunication& link); ///< also in Logging mode
bool sendClock(eCommunication& link);    ///< also in Logging mode
/// Restarts the ECU with the images of its flash; the connection is then made anew.
bool resetEcu(eCommunication& link);

bool startScope(eCommunication& link);
/// The capture record.
std::optional<std::vector<std::uint8_t>> receiveScope(eCommunication& link);

enum class Unlocking { unlocked, wrongKey, noAnswer };
/// Opens an ECU with the key of its device password.
Unlocking unlock(eCommunication& link, std::span<const std::uint8_t> key);

// What moves parts. A start is never repeated by itself. A stop is settled when the ECU has confirmed it, or
// refused it, since then nothing runs; otherwise it is owed.

bool startOutputTest(eCommunication& link, int output, int value, int time1, int time2); ///< times in ms
bool stopOutputTest(eCommunication& link);
bool startActuatorTest(eCommunication& link, int a, int b, int c, int d);
bool stopActuatorTest(eCommunication& link);

/// What the ECU is sent for an output test. Old firmware takes 8-bit values, newer one wants times in quarter
/// milliseconds.
std::array<std::uint8_t, 7> outputTestParameters(int firmwareVersion, int output, int value, int time1,
                                                 int time2);
