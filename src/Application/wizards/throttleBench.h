#pragma once

#include "Foundation/helpers/result.h"

#include <span>
#include <vector>

class EcuSender;
class eConfigTreeStructure;
class eLogMap;
class eMemoryMap;
class eMemoryMapEntry;
struct eLogFrame;

/// The ECU as the throttle calibration sees it for the time of one live frame: channels to read, and
/// variables to write, which go out when the edit around it ends. All numbers are raw.
///
/// The first failure ends the calibration, so nothing is written after it.
class ThrottleBench {
public:
    ThrottleBench(eMemoryMap& map, EcuSender& ecu, const eLogMap& liveMap, const eLogFrame& frame)
        : m_map(map), m_ecu(ecu), m_liveMap(liveMap), m_frame(frame) {}

    void fail(const wxString& why) { m_result &= Failure{why}; }
    const Result<void>& result() const { return m_result; }

    // A name that the definitions lack is a failure, except for the `find` functions.

    int readChannel(const wxString& name);
    std::optional<int> findChannel(const wxString& name) const;
    /// The position sensor, in 1/51 V.
    int readTpsVoltage() const;
    /// Fails when the ECU finds fault with a signal of the pedal or of the throttle.
    void checkSensorStatus();

    void writeVariable(const char* name, int raw);
    /// Drives the motor past the position controller. A duty of 200 is 100 %.
    void setOverrideDc(int duty);
    void writeSpringDcRef(std::span<const int> duties);
    void writeInitMask(std::uint32_t mask);
    /// Tells the ECU how far the calibration has come.
    void setCalToolState(int state);

    static constexpr int fullDuty = 200;

private:
    eMemoryMap& m_map;
    EcuSender& m_ecu;
    const eLogMap& m_liveMap;
    const eLogFrame& m_frame;
    Result<void> m_result;
};

/// Whether the throttle is set up so that it can be calibrated.
Result<void> checkThrottleSettings(const eMemoryMap& map, const eConfigTreeStructure& tree);

/// The variable that says that a calibration is under way. It is set before all that a run writes and cleared
/// after all that has to be taken back: an ECU without it holds nothing of a broken-off run.
inline constexpr const char* throttleCalibrationMark = "calToolState";

/// The ECU's memory says that a calibration is under way. In an ECU that has just been connected, this is a
/// run whose client ended before it could clear up.
bool isThrottleCalibrationUnderWay(const eMemoryMap& map);
/// Gives the throttle back to the pedal, and returns the variables that have to be sent for it, in order.
std::vector<const eMemoryMapEntry*> clearThrottleOverrides(eMemoryMap& map);

/// The throttles of a BMW S54, driven by a single output.
bool isSingleOutputItb(const eMemoryMap& map);
