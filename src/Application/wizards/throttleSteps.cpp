/*
 * Measures an electronic throttle by driving its motor, and writes the settings that follow from
 * it. StopsStep finds both end stops, the resting position and the motor's direction; FrictionStep
 * raises and lowers the duty to learn the spring and the friction; GainsStep lets the ECU
 * oscillate the throttle and derives the controller's gains. Each step is called once per live
 * frame, counts its own ticks and returns true when it is done. The findings carry positions from
 * step to step, so the order is fixed: the later steps need the stops and the limp position of the
 * first.
 */
#include "Application/wizards/throttleSteps.h"

#include "Application/memoryMap/initMaskMap.h"
#include "Foundation/helpers/runMode.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>

namespace {

constexpr int fullDuty = ThrottleBench::fullDuty;
constexpr std::uint32_t inputsMask = 64;

// A reading of 255 is 5 V.
double volts(int reading) {
    return reading / 51.0;
}

bool isItb(const ThrottleFindings& found) {
    return found.preset == ThrottlePreset::bmwS54;
}

/// The controller is never to push against a stop.
void keepClearOfStops(ThrottleFindings& found) {
    // Makes the margins work for a sensor whose voltage falls as the throttle opens. With stops at
    // 30 and 230 the range becomes 31 to 225, or 32 to 215 for the S54; with 230 and 30 it becomes
    // 229 to 35.
    const int opening = found.closed < found.open ? 1 : -1;
    found.closed += opening * (isItb(found) ? 2 : 1);
    found.open -= opening * (isItb(found) ? 15 : 5);
    if (isItb(found)) found.limp = found.closed;

    // A rest position less than 5 readings, about 0.1 V, from closed counts as closed. For the S54
    // the two were just made equal, so it never has a limp position.
    found.hasLimp = std::abs(found.closed - found.limp) >= 5;
    if (found.hasLimp) return;
    found.log += "    Throttle without limp home position detected (eg. ITB)!\n";
    // Takes whichever of the two lies nearer to open, so that closed stays off the stop.
    found.closed = found.limp =
        found.tpsInverted ? std::min(found.closed, found.limp) : std::max(found.closed, found.limp);
}

void writeStops(ThrottleBench& bench, ThrottleFindings& found) {
    bench.writeVariable("tpsMin", found.closed);
    bench.writeVariable("tpsMax", found.open);
    // This variable counts in quarters of a reading, unlike the two stops.
    bench.writeVariable("dbwLimpPosVoltage", found.limp * 4);
    bench.writeInitMask(inputsMask);
    bench.setCalToolState(2);
    if (found.tpsInverted) found.log += "    TPS inverted! \n";
    found.log += wxString::Format("    Max open throttle voltage %.2f V\n", volts(found.open));
    found.log += wxString::Format("    Closed throttle voltage %.2f V\n", volts(found.closed));
    found.log += wxString::Format("    Limp mode voltage %.2fV\n", volts(found.limp));
}

// The gains above and below the limp position are separate variables, but get the same values
// here.
void writeBothSides(ThrottleBench& bench, int p, int i, int d) {
    bench.writeVariable("dbwOverLimpkP", p);
    bench.writeVariable("dbwOverLimpkI", i);
    bench.writeVariable("dbwOverLimpkD", d);
    bench.writeVariable("dbwUnderLimpkP", p);
    bench.writeVariable("dbwUnderLimpkI", i);
    bench.writeVariable("dbwUnderLimpkD", d);
}

} // namespace

// End stops and direction

bool StopsStep::advance(ThrottleBench& bench, ThrottleFindings& found) {
    // Entering a phase sets the tick to 0 and the end of the call raises it, so a phase sees 1 in
    // its first frame. A phase that waits for a tick above 10 therefore acts in its eleventh
    // frame.
    switch (m_phase) {
    case Phase::begin:
        begin(bench, found);
        enter(Phase::rest);
        break;
    case Phase::rest:
        if (m_tick <= 10) break;
        m_rest = bench.readTpsVoltage();
        bench.setOverrideDc(10);
        ++found.progress;
        enter(Phase::drivePositive);
        break;
    case Phase::drivePositive:
        // Rises by 4 % a frame to 80 % at tick 20, then holds there so that the throttle can
        // settle at the stop before it is read.
        bench.setOverrideDc(std::min(8 * m_tick, 160));
        if (m_tick <= 30) break;
        m_positive = bench.readTpsVoltage();
        m_positiveCheck = bench.readChannel("tpsCheckVoltage");
        ++found.progress;
        enter(Phase::driveNegative);
        break;
    case Phase::driveNegative:
        // Starts at 152, passes 0 at tick 20 and reaches full negative duty at tick 45, where the
        // bench holds it. The remaining frames let the throttle come to rest against the other
        // stop.
        bench.setOverrideDc(8 * (20 - m_tick));
        if (m_tick <= 60) break;
        findDirection(bench, found, bench.readTpsVoltage());
        // Without a direction the stops mean nothing, so none of them are worked out further or
        // written.
        if (!bench.result()) break;
        keepClearOfStops(found);
        writeStops(bench, found);
        ++found.progress;
        enter(Phase::release);
        break;
    case Phase::release:
        // Eases the throttle off the stop instead of letting the spring throw it back: from 145 at
        // tick 1 to 0 at tick 11, then still until tick 30. The sign turns with the motor because
        // findDirection has by then changed dbwInvertMotor.
        bench.setOverrideDc(std::min(15 * m_tick - 160, 0) * (m_motorInverted ? -1 : 1));
        if (m_tick < 30) break;
        ++found.progress;
        return true;
    }
    bench.checkSensorStatus();
    ++m_tick;
    return false;
}

void StopsStep::enter(Phase phase) {
    m_phase = phase;
    m_tick = 0;
}

void StopsStep::begin(ThrottleBench& bench, ThrottleFindings& found) {
    found.log = !isItb(found)        ? " ** Standard throttle ** \n\n"
                : found.singleOutput ? "** BMW S54 ITB controlled by Qor single output **\n\n"
                                     : " ** BMW S54 ITB ** \n\n";
    found.log += "1. Calibrating throttle position sensor Main signal and motor direction\n";
    bench.checkSensorStatus();
    bench.writeVariable("dbwDisableIfNoRPM", 0);
    bench.writeVariable("dbwOverrideTarget", 0);
    bench.writeVariable("dbwMovementTest", 0);
    bench.setOverrideDc(found.singleOutput ? -100 : 0);
    // The direction has to be measured with the inversion off; findDirection sets it again if it
    // is needed.
    bench.writeVariable("dbwInvertMotor", 0);
    bench.setCalToolState(1);
}

/// A throttle rests nearer to closed than to open.
void StopsStep::findDirection(ThrottleBench& bench, ThrottleFindings& found, int negative) {
    found.log += wxString::Format("    TPS voltages: default %.2f V, max %.2f V, min %.2f V\n", volts(m_rest),
                                  volts(m_positive), volts(negative));
    // Less than 30 readings, about 0.6 V, between the two ends means that the throttle did not
    // follow the motor.
    if (std::abs(m_positive - negative) < 30) return bench.fail(localizedText(Text::dbwThrottleDoesNotMove));

    // With rest at 60, 220 under positive duty and 40 under negative, the distances are 20 and
    // 160: negative duty closes, and the motor is normal.
    m_motorInverted = std::abs(m_rest - negative) >= std::abs(m_rest - m_positive);
    found.closed = m_motorInverted ? m_positive : negative;
    found.open = m_motorInverted ? negative : m_positive;
    // The throttle still stands at the negative end here, while the check voltage of the positive
    // end was kept earlier. The swap then assigns both to closed and open.
    found.checkClosed = bench.readChannel("tpsCheckVoltage");
    found.checkOpen = m_positiveCheck;
    if (m_motorInverted) std::swap(found.checkClosed, found.checkOpen);
    found.limp = m_rest;
    found.tpsInverted = found.open < found.closed;
    found.log += m_motorInverted ? "    Motor direction inverted!\n" : "    Motor direction normal!\n";
    if (!m_motorInverted) return;
    // The duty goes to 0 before the sign is turned, so the motor is not thrown round. Under the
    // new sign, +160 keeps pushing towards the stop at which the throttle already stands.
    bench.setOverrideDc(0);
    bench.writeVariable("dbwInvertMotor", 1);
    bench.setOverrideDc(160);
}

// Spring and friction

struct FrictionStep::Mark {
    // The order of the phases carries meaning: approach goes to the next one by adding 1, and
    // those before `release` are measured above the limp position, those after it below.
    Phase phase;
    // A way of 0.7 below the limp position is 30 % of that travel away from it, hence the -30 in
    // its line.
    float way;     ///< above the limp position from there to open, below it from closed to there
    int direction; ///< of the duty, and of the throttle
    int dutyLimit; ///< beyond it the throttle is stuck
    Text stuck;
    const char* line;
    int calToolState;
};

bool FrictionStep::advance(ThrottleBench& bench, ThrottleFindings& found) {
    static constexpr Mark marks[] = {
        {to10, 0.1F, +1, 199, Text::dbwThrottleStuckAtLimp, "DC for 10%% (%.2fV) = %.1f%% \n    ", 4},
        {to90, 0.9F, +1, 199, Text::dbwThrottleDoesNotSweep, "DC for 90%% (%.2fV) = %.1f%% \n    ", 6},
        {backTo85, 0.85F, -1, -10, Text::dbwNoReturnToLimpMinus, "DC for 85%% (%.2fV) = %.1f%% \n    ", 7},
        {toMinus30, 0.7F, -1, -199, Text::dbwThrottleStuckAtLimp, "DC for -30%% (%.2fV) = %.1f%% \n    ", 9},
        {toMinus80, 0.2F, -1, -199, Text::dbwThrottleStuckAtLimp, "DC for -80%% (%.2fV) = %.1f%% \n    ", 10},
        {backToMinus70, 0.3F, +1, 10, Text::dbwNoReturnToLimpPlus, "DC for -70%% (%.2fV) = %.1f%% \n", 11},
    };
    if (m_tick++ == 0) {
        found.log += "2. Calibrating DC ref and friction\n    ";
        bench.setCalToolState(3);
        bench.setOverrideDc(0);
    }
    // A phase that ends lets the next one begin at once.
    for (Phase ran = results; m_phase != ran && m_phase != results;) {
        // The loop ends once a phase leaves itself unchanged, so a mark that is not yet reached is
        // worked on only once a frame.
        ran = m_phase;
        if (m_phase == release) {
            letGo(bench, found);
        } else if (m_phase != pause) {
            approach(*std::ranges::find(marks, m_phase, &Mark::phase), bench, found);
        } else if (m_tick >= m_pauseEnd) {
            bench.setCalToolState(5);
            m_phase = to90;
        }
    }
    if (m_phase == results) writeResults(bench, found);
    return m_phase == results;
}

void FrictionStep::approach(const Mark& mark, ThrottleBench& bench, ThrottleFindings& found) {
    const int from = mark.phase < release ? found.limp : found.closed;
    const int to = mark.phase < release ? found.open : found.limp;
    // From limp 60 to open 225, a way of 0.1 gives 76.5, cut to 76.
    const int target = static_cast<int>(static_cast<float>(from) + static_cast<float>(to - from) * mark.way);
    // Negative while the throttle is still short of the target. For an inverted sensor the sign
    // turns: opening towards 170 with a reading of 180 gives -10, so it still waits.
    found.waits = (bench.readTpsVoltage() - target) * mark.direction * (found.tpsInverted ? -1 : 1) < 0;
    if (!found.waits) {
        found.log += wxString::Format(mark.line, volts(target), m_duty * 0.5);
        ++found.progress;
        // The duty that just sufficed to reach the mark; writeResults works out spring and
        // friction from these.
        m_dutyAtEndOf[mark.phase] = m_duty;
        m_phase = static_cast<Phase>(mark.phase + 1);
        m_pauseEnd = m_tick + 10;
        bench.setCalToolState(mark.calToolState);
    }
    // One raw unit, or half a percent, every second frame: slow enough for the throttle to follow,
    // so that the duty noted at a mark belongs to that position.
    if (m_tick % 2 != 0 || m_phase == results) return;
    m_duty += mark.direction;
    bench.setOverrideDc(m_duty);
    const int limit = mark.phase == backTo85 && found.singleOutput ? -160 : mark.dutyLimit;
    // Works for both directions: a rising duty fails at 200 with a limit of 199, a falling one at
    // -11 with a limit of -10.
    if ((m_duty - limit) * mark.direction > 0) bench.fail(localizedText(mark.stuck));
}

// With a limp position the duty falls by 5 a frame until the spring has the throttle back. Without
// one, the motor is driven at a steady -40 and m_duty merely counts the frames. The marks below
// the limp position are then skipped, as there is no travel to measure.
void FrictionStep::letGo(ThrottleBench& bench, ThrottleFindings& found) {
    if (m_duty > 0) {
        m_duty -= found.hasLimp ? 5 : 1;
        return bench.setOverrideDc(found.hasLimp ? m_duty : -40);
    }
    m_duty = 0;
    bench.setOverrideDc(0);
    found.progress += found.hasLimp ? 1 : 3;
    m_phase = found.hasLimp ? toMinus30 : results;
    bench.setCalToolState(found.hasLimp ? 8 : 11);
}

void FrictionStep::writeResults(ThrottleBench& bench, const ThrottleFindings& found) const {
    const auto& duty = m_dutyAtEndOf;
    // Friction works against the motor on the way up and with it on the way down, so half the gap
    // is friction and the middle is the spring. With 60 at 90 % and 40 back at 85 %, friction is
    // 10 and the spring needs 50.
    const int over = (duty[to90] - duty[backTo85]) / 2;
    const int under = (duty[backToMinus70] - duty[toMinus80]) / 2;
    if (isItb(found)) {
        bench.writeVariable("dbwMinDC", found.singleOutput ? -100 : -50);
        bench.writeVariable("dbwMaxDC", 100);
    }
    bench.writeVariable("dbwOverLimpFrictionFactor", isItb(found) ? 0 : over);
    bench.writeVariable("dbwUnderLimpFrictionFactor", isItb(found) ? 0 : under);
    // A single output gets fixed values; otherwise friction is taken out of each measured duty, by
    // adding below the limp position and subtracting above it.
    bench.writeSpringDcRef(found.singleOutput
                               ? std::array{-128, -128, -128, -80, 20}
                               : std::array{duty[toMinus80] + under, duty[toMinus30] + under,
                                            duty[toMinus30] + under, duty[to10] - over, duty[to90] - over});
    // The duty goes to 0 before the override is released, so that the position controller takes
    // over from a motor at rest.
    bench.writeVariable("dbwOverridedDC", 0);
    bench.writeVariable("dbwOverrideDC", 0);
    bench.writeInitMask(InitMaskMap::all);
}

// Gains

bool GainsStep::advance(ThrottleBench& bench, ThrottleFindings& found) {
    if (m_tick == 0) {
        found.log += "\n3. PID Tuning\n";
        writeBothSides(bench, 0, 0, 0);
        bench.writeVariable("dbwPIDTuning", 1);
        // The target is set before its override is switched on, so the controller never follows an
        // old one.
        bench.writeVariable("dbwOverridedTarget", 600);
        bench.writeVariable("dbwOverrideTarget", 1);
        bench.setCalToolState(12);
    }
    if (++m_tick > 100) {
        for (const char* name : {"dbwOverrideTarget", "dbwOverridedTarget", "dbwPIDTuning"})
            bench.writeVariable(name, 0);
        writeGains(bench, found);
        return true;
    }
    // The first ten ticks let the oscillation build up. Ticks 12 to 100 then give 23 samples, so
    // the averages never divide by zero.
    if (m_tick > 10 && m_tick % 4 == 0) {
        const int halfPeriod = bench.findChannel("dbwPIDTu").value_or(0);
        m_periods += 2 * halfPeriod;
        // If the amplitude channel is missing, the value of dbwPIDTu stands in for it.
        m_amplitudes += 0.5 * bench.findChannel("dbwPIDAmplitude").value_or(halfPeriod);
        ++m_samples;
    }
    if (m_tick % 16 == 0) ++found.progress;
    return false;
}

void GainsStep::writeGains(ThrottleBench& bench, ThrottleFindings& found) const {
    const double period = m_periods / m_samples;
    const double amplitude = m_amplitudes / m_samples;
    found.log += wxString::Format("    Final Tu = %.0f ms,  Ampl = %.2f \n", period, amplitude);
    if (period == 0 || amplitude == 0) return bench.fail(localizedText(Text::dbwThrottleDoesNotMove));

    // The relay method: the motor is switched between plus and minus full duty, and the ultimate
    // gain is 4 d / (π a). An amplitude of 40 gives 800 / 125.66, or 6.37.
    const double ultimateGain = 4 * fullDuty / (amplitude * 3.1415);
    const double seconds = period * 0.001;
    // Continuing with 6.37 and a period of 100 ms, p is 1.91, i is 25.5 and d is 0.036, which
    // become the raw values 487, 6671 and 36 below.
    double p = 0.3 * ultimateGain;
    double i = 0.4 * ultimateGain / seconds;
    double d = 0.056 * ultimateGain * seconds;
    if (found.singleOutput) {
        d *= 0.9;
    } else if (isVetrano()) {
        p *= 1.1F;
        i *= 1.2F;
        d *= 0.8;
    }
    // Limits the raw integral gain to 32760 before the log line, so the log shows the gain that is
    // really written.
    if (i * 262 > 32760) i = 32760.0F / 262;
    found.log += wxString::Format("    kP= %.2f, kI= %.2f, kD= %.3f \n", p, i, d);

    // The limit is applied while the gain is still a double, as converting one that is too large
    // for an int is undefined.
    const auto raw = [](double gain) { return static_cast<int>(std::min(gain, 65535.0)); };
    writeBothSides(bench, raw(p * 255), raw(i * 262), raw(d * 1024));
    bench.writeVariable("dbwIntegratorResetThreshold", 16);
    // Puts back what the first step switched off for the time of the run.
    bench.writeVariable("dbwDisableIfNoRPM", found.offWithoutRpm);
}
