/*
 * Turns each action into a three-letter command, or into a "wcc" block with a custom code, and
 * reports whether the ECU confirmed it. Most functions first ask the link whether the action is
 * allowed and send nothing if it is not. Custom blocks are built by customBlock() and go out
 * through sendCustom(), or through sendStop() for what ends a test. The stops skip the check, and
 * one that is neither confirmed nor refused is left with the link as owed.
 */
#include "Core/link/ecuCommands.h"

#include "Core/link/communication.h"
#include "Core/link/ecuLine.h"
#include "Foundation/helpers/littleEndian.h"
#include "Foundation/helpers/trace.h"

#include <wx/datetime.h>
#include <wx/log.h>
#include <wx/stopwatch.h>

#include <algorithm>

namespace {

/// From this version on the ECU takes output tests in their present form.
constexpr int wideOutputTests = 3062;

/// As the logbook holds it: six fields from the seconds in the top bits down to the year.
std::uint32_t packedTime(const wxDateTime::Tm& time) {
    // The cast is needed because 59 seconds give 59 << 26 = 3959422976, more than a signed int
    // holds. Months count from 0 in wxDateTime, hence the + 1. The year has six bits, enough up to
    // 2063; a later one would run into the month.
    return std::uint32_t(time.sec) << 26 | time.min << 20 | time.hour << 15 | time.mday << 10 |
           (time.mon + 1) << 6 | (time.year - 2000);
}

/// The low byte of each number.
template <typename... Numbers>
std::array<std::uint8_t, sizeof...(Numbers)> bytesOf(Numbers... numbers) {
    // Higher bits are cut off without notice, so 256 becomes 0; a wider number has to be passed in
    // parts, as outputTestParameters() does.
    return {static_cast<std::uint8_t>(numbers)...};
}

std::vector<std::uint8_t> customBlock(const eCommunication& link, CustomCode code,
                                      std::span<const std::uint8_t> parameters) {
    std::vector<std::uint8_t> block{static_cast<std::uint8_t>(code), link.customMarker()};
    // Resizing fills the rest with zeros and must come before the copy, which does not grow the
    // block. The parameters may have at most customCommandSize - 2 bytes.
    block.resize(customCommandSize);
    std::ranges::copy(parameters, block.begin() + 2);
    return block;
}

bool sendCustom(eCommunication& link, CustomCode code, std::span<const std::uint8_t> parameters,
                int attempts = eCommunication::defaultAttempts) {
    const wxStopWatch time;
    if (!link.request("wcc", customBlock(link, code, parameters), attempts)) {
        wxLogStatus("write custom command %d failed!", static_cast<int>(code));
        return false;
    }
    printfToFile("writeUserCommand %d after %ld ms\n", static_cast<int>(code), time.Time());
    return true;
}

bool sendStop(eCommunication& link, CustomCode code, std::span<const std::uint8_t> parameters) {
    const std::vector<std::uint8_t> block = customBlock(link, code, parameters);
    const EcuReply reply = link.request("wcc", block);
    // A refusal counts as settled, but a damaged or missing answer does not: the part may still be
    // moving then.
    const bool isSettled = reply || reply.outcome == EcuReply::Outcome::refused;
    if (!isSettled) link.owe("wcc", block);
    return isSettled;
}

} // namespace

std::optional<std::array<std::uint8_t, 32>> receiveLogbook(eCommunication& link) {
    if (!link.isConnected()) return std::nullopt;
    const wxStopWatch time;
    const EcuReply reply = link.request("glb", {}, 1);
    std::array<std::uint8_t, 32> record{};
    // A failed request is caught by its short payload. Of a longer one, the first 32 bytes count.
    if (reply.payload.size() < record.size()) {
        traceText("Receive logbook failed\n");
        return std::nullopt;
    }
    printfToFile("Receive logbook success in %ld ms\n", time.Time());
    std::copy_n(reply.payload.begin(), record.size(), record.begin());
    return record;
}

bool resetLogbook(eCommunication& link) {
    return link.mayChange() && link.request("rlb");
}

bool clearErrorCodes(eCommunication& link) {
    return link.mayChange() && link.request("rlm");
}

bool stampLogbook(eCommunication& link) {
    std::array<std::uint8_t, 4> stamp{};
    // The PC's local time, low byte first, so the seconds end up in the last byte.
    writeLittleEndian(stamp, 0, packedTime(wxDateTime::Now().GetTm()));
    return link.mayChange() && sendCustom(link, CustomCode::permanentStamp, stamp);
}

bool killEngine(eCommunication& link) {
    return link.isEngineInSight() && link.request("fkl");
}

bool calibrateWbo(eCommunication& link) {
    return link.isConnected() && link.request("cwb");
}

bool sendClock(eCommunication& link) {
    // Time and weekday come from one reading of the clock, so they cannot fall on two sides of
    // midnight. The weekday counts from Sunday as 0.
    const wxDateTime now = wxDateTime::Now();
    const wxDateTime::Tm time = now.GetTm();
    return link.isConnected() && sendCustom(link, CustomCode::clock,
                                            bytesOf(time.year - 2000, time.mon + 1, time.mday, time.hour,
                                                    time.min, time.sec, now.GetWeekDay()));
}

bool resetEcu(eCommunication& link) {
    const bool reset = link.isConnected() && link.request("rde", {}, 1);
    // Done even without a confirmation, since the ECU may have restarted and only its answer been
    // lost.
    link.disconnect();
    return reset;
}

bool startScope(eCommunication& link) {
    if (!link.mayChange()) return false;
    if (link.request("ssc")) return true;
    wxLogStatus("startScope failed!");
    return false;
}

std::optional<std::vector<std::uint8_t>> receiveScope(eCommunication& link) {
    if (!link.isConnected()) return std::nullopt;
    EcuReply reply = link.request("gsc", {}, 1);
    if (!reply) return std::nullopt;
    // A member of a local variable is not moved by itself on return; without std::move the capture
    // would be copied.
    return std::move(reply.payload);
}

Unlocking unlock(eCommunication& link, std::span<const std::uint8_t> key) {
    const EcuReply reply = link.request("upw", key);
    if (reply.status == AckStatus::wrongKey) return Unlocking::wrongKey;
    // The confirmation alone does not count. The firmware record is fetched again, as the one at
    // hand dates from before the key, and its `locked` flag decides. Any other failure than a
    // wrong key is reported as noAnswer.
    const bool isOpen = reply && link.receiveFirmware() && !link.firmware().has(eFirmwareInfo::locked);
    return isOpen ? Unlocking::unlocked : Unlocking::noAnswer;
}

// What moves parts

std::array<std::uint8_t, 7> outputTestParameters(int firmwareVersion, int output, int value, int time1,
                                                 int time2) {
    // With value 300 and time1 100, version 3061 is sent value 255 and time bytes 100, 0. Version
    // 3062 is sent 300 as 44 and, at the very end, 1; the time becomes 400, in bytes 144, 1. Times
    // must fit 16 bits after that, so the newer form reaches 16383 ms.
    if (firmwareVersion < wideOutputTests) {
        value = std::min(value, 255);
    } else {
        time1 *= 4;
        time2 *= 4;
    }
    return bytesOf(output, value, time1, time1 >> 8, time2, time2 >> 8, value >> 8);
}

// A single attempt, because a repeat after a lost confirmation could run the test a second time.
bool startOutputTest(eCommunication& link, int output, int value, int time1, int time2) {
    return link.mayChange() &&
           sendCustom(link, CustomCode::outputTest,
                      outputTestParameters(link.firmware().version, output, value, time1, time2), 1);
}

// Sent as another output test in the form that the firmware's version takes, so it depends on the
// same version as the start.
bool stopOutputTest(eCommunication& link) {
    return sendStop(link, CustomCode::outputTest,
                    outputTestParameters(link.firmware().version, 0, 1, 100, 100));
}

bool startActuatorTest(eCommunication& link, int a, int b, int c, int d) {
    // Each parameter travels as one byte and so must lie within 0 to 255.
    return link.mayChange() && sendCustom(link, CustomCode::actuatorTest, bytesOf(a, b, c, d), 1);
}

bool stopActuatorTest(eCommunication& link) {
    return sendStop(link, CustomCode::actuatorTest, bytesOf(10, 10, 1, 0));
}
