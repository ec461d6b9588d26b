/*
 * Sends the ECU single commands under three-letter codes, and builds the custom ones, which share
 * the code wcc. Some ask for mayChange first, others for a connection alone, so that these also go
 * to a locked ECU. Custom commands get their layout from customBlock and go out through
 * sendCustom, which logs a failure. The stops of the two tests take their own way through
 * sendStop: one that cannot be delivered now is owed to the ECU.
 */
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
    // The seconds need the cast, since 59 << 26 exceeds a signed int. Months count from 0 in
    // wxDateTime, so March, which is 2, is stored as 3. The year has the lowest six bits, enough
    // up to 2063.
    return std::uint32_t(time.sec) << 26 | time.min << 20 | time.hour << 15 | time.mday << 10 |
           (time.mon + 1) << 6 | (time.year - 2000);
}

/// The low byte of each number.
template <typename... Numbers>
std::array<std::uint8_t, sizeof...(Numbers)> bytesOf(Numbers... numbers) {
    return {static_cast<std::uint8_t>(numbers)...};
}

} // namespace

bool eCommunication::storeInFlash() {
    if (!mayChange()) return false;
    // Never repeated: it may be a reset that cost the answer.
    if (!exchange("mkp", {}, 1) || !holdsImages()) {
        m_imagesInDoubt = true;
        return false;
    }
    // The store is confirmed by now, so the result of the stamp does not change the one returned.
    std::array<std::uint8_t, 4> stamp{};
    writeLittleEndian(stamp, 0, packedTime(wxDateTime::Now().GetTm()));
    sendCustom(CustomCode::permanentStamp, stamp);
    return true;
}

std::optional<std::array<std::uint8_t, 32>> eCommunication::receiveLogbook() {
    if (!m_connected) return std::nullopt;
    const wxStopWatch time;
    const EcuReply reply = exchange("glb", {}, 1);
    std::array<std::uint8_t, 32> record{};
    // The length decides alone: a shorter payload counts as a failure, and of a longer one the
    // first 32 bytes are taken.
    if (reply.payload.size() < record.size()) {
        traceText("Receive logbook failed\n");
        return std::nullopt;
    }
    printfToFile("Receive logbook success in %ld ms\n", time.Time());
    std::copy_n(reply.payload.begin(), record.size(), record.begin());
    return record;
}

bool eCommunication::resetLogbook() {
    return mayChange() && exchange("rlb");
}

bool eCommunication::clearErrorCodes() {
    return mayChange() && exchange("rlm");
}

bool eCommunication::killEngine() {
    return m_connected && exchange("fkl");
}

bool eCommunication::calibrateWbo() {
    return m_connected && exchange("cwb");
}

bool eCommunication::startScope() {
    if (!mayChange()) return false;
    if (exchange("ssc")) return true;
    wxLogStatus("startScope failed!");
    return false;
}

std::optional<std::vector<std::uint8_t>> eCommunication::receiveScope() {
    if (!m_connected) return std::nullopt;
    EcuReply reply = exchange("gsc", {}, 1);
    if (!reply) return std::nullopt;
    return std::move(reply.payload);
}

// The connection ends even when the reset was not confirmed, because the ECU may have reset all
// the same and then holds other values than the client.
bool eCommunication::resetEcu() {
    const bool reset = m_connected && exchange("rde", {}, 1);
    disconnect();
    return reset;
}

// Custom commands

std::vector<std::uint8_t> eCommunication::customBlock(CustomCode code,
                                                      std::span<const std::uint8_t> parameters) const {
    // The resize fills the rest with zeros, so short parameters need no padding. They start at
    // byte 2 and must fit into customCommandSize - 2 bytes.
    std::vector<std::uint8_t> block{static_cast<std::uint8_t>(code), m_customMarker};
    block.resize(customCommandSize);
    std::ranges::copy(parameters, block.begin() + 2);
    return block;
}

bool eCommunication::sendCustom(CustomCode code, std::span<const std::uint8_t> parameters) {
    // What moves an actuator is never repeated by itself.
    const bool moves = code == CustomCode::outputTest || code == CustomCode::actuatorTest;
    if (!m_connected) return false;
    const wxStopWatch time;
    if (!exchange("wcc", customBlock(code, parameters), moves ? 1 : defaultAttempts)) {
        wxLogStatus("write custom command %d failed!", static_cast<int>(code));
        return false;
    }
    printfToFile("writeUserCommand %d after %ld ms\n", static_cast<int>(code), time.Time());
    return true;
}

bool eCommunication::sendClock() {
    const wxDateTime now = wxDateTime::Now();
    const wxDateTime::Tm time = now.GetTm();
    return sendCustom(CustomCode::clock, bytesOf(time.year - 2000, time.mon + 1, time.mday, time.hour,
                                                 time.min, time.sec, now.GetWeekDay()));
}

// Numbers go low byte first, but the high byte of the value stands last. From version 3062 on, a
// value of 300 with a time1 of 100 gives 44 and 1 for the value, and 144 and 1 for the time, which
// is sent as 400. Older versions get 255 and 0, and the time as it is.
std::array<std::uint8_t, 7> outputTestParameters(int firmwareVersion, int output, int value, int time1,
                                                 int time2) {
    if (firmwareVersion < wideOutputTests) {
        value = std::min(value, 255);
    } else {
        time1 *= 4;
        time2 *= 4;
    }
    return bytesOf(output, value, time1, time1 >> 8, time2, time2 >> 8, value >> 8);
}

bool eCommunication::sendOutputTest(int output, int value, int time1, int time2) {
    return !isLocked() && sendCustom(CustomCode::outputTest,
                                     outputTestParameters(m_firmware.version, output, value, time1, time2));
}

bool eCommunication::sendActuatorTest(int a, int b, int c, int d) {
    return !isLocked() && sendCustom(CustomCode::actuatorTest, bytesOf(a, b, c, d));
}

void eCommunication::stopOutputTest() {
    sendStop(CustomCode::outputTest, outputTestParameters(m_firmware.version, 0, 1, 100, 100));
}

void eCommunication::stopActuatorTest() {
    sendStop(CustomCode::actuatorTest, bytesOf(10, 10, 1, 0));
}

// Unlike the start of a test, a stop may be repeated, so it does not go through sendCustom with
// its single attempt. Without a connection it is owed at once; a locked ECU gets none.
void eCommunication::sendStop(CustomCode code, std::span<const std::uint8_t> parameters) {
    const std::vector<std::uint8_t> block = customBlock(code, parameters);
    if (!isLocked() && !(m_connected && exchange("wcc", block))) owe("wcc", block);
}
