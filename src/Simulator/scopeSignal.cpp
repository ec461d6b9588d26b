/*
 * Builds a scope record as if it had been measured. Teeth, cam edges and output pulses are first
 * collected as events at crank angles, without regard to order; then they are cut to the start of
 * the record, sorted and turned into timer stamps for the given speed. The setup bytes are written
 * first, because the later steps read tooth count, firing order and phase back from the capture
 * and not from the settings.
 */
#include "Simulator/scopeSignal.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

namespace {

constexpr int cycles = 20;        ///< enough to fill the record with the fewest teeth
constexpr int injectionEnd = 345; ///< degrees before top dead centre

struct Gap {
    int triggerType;
    int missingTeeth;
};
constexpr Gap gaps[] = {{0, 2}, {1, 1}, {18, 3}, {22, 3}, {24, 2}, {25, 4}, {32, 2}};

enum Code {
    tooth = 0,
    cam1 = 1,
    referenceTooth = 4,
    coilOn = 5,
    coilOff = 6,
    injectorOn = 7,
    injectorOff = 8,
    cam2 = 9,
    reference = 11,
    marker = 15
};
enum Marker { none = 0, level = 0x0200, output = 0x0300 };

struct Event {
    double angle; ///< from the first reference tooth
    Code code;
    int marker = none; ///< stands in a sample of its own before the event
};

/// A setting that each cylinder or firing position has, counted from 1.
int codeOf(const Calibration& settings, const char* name, int number) {
    return settings.code((name + std::to_string(number)).c_str());
}

/// A record without samples.
eScopeCapture setUpOf(const Calibration& settings, double ignitionAngle) {
    eScopeCapture capture;
    const auto put = [&](int offset, int value) { capture.bytes[offset] = std::clamp(value, 0, 255); };
    const auto flag = [&](SymbolName edge, int bit) { return settings.isOn(edge) ? bit : 0; };
    put(643, settings.code("firstTriggerTooth"));
    put(644, settings.code("triggerAngle"));
    put(645, std::max(settings.code("numTeeth"), 1));
    put(646, settings.code("numCylinders"));
    put(647, settings.isOn("ignInvertPhase"));
    // Half degrees in one byte without a clamp, so a negative angle keeps its two's complement: -5
    // becomes -10 and is stored as 246.
    capture.bytes[648] = static_cast<std::uint8_t>(std::lround(ignitionAngle * 2));
    put(649, eScopeCapture::extended | flag("primTrigEdge", eScopeCapture::primaryRising) |
                 flag("secTrigerEdge", eScopeCapture::cam1Rising) |
                 flag("cam2Edge", eScopeCapture::cam2Rising));
    // Two positions share a byte, the earlier one in the low half: an order that begins 1, 3 gives
    // 0x31.
    for (int position = 0; position < capture.firingPositions(); ++position)
        capture.bytes[650 + position / 2] |= (codeOf(settings, "firingOrder", position + 1) & 0x0F)
                                             << (position % 2 * 4);
    return capture;
}

/// They begin a few before the gap.
void addTeeth(std::vector<Event>& events, int teeth, int triggerType) {
    const auto gap = std::ranges::find(gaps, triggerType, &Gap::triggerType);
    // For 60 teeth and trigger type 0, 58 are present at 6 degrees each, and 18 degrees lie
    // between the last and the next reference tooth. Turn -1 supplies its last 6 teeth, so the
    // record begins at -48 degrees and soon shows a gap.
    const int present = std::max(teeth - (gap == std::end(gaps) ? 0 : gap->missingTeeth), 1);
    for (int turn = -1; turn < 2 * cycles; ++turn)
        for (int i = turn < 0 ? std::max(present - 6, 1) : 0; i < present; ++i)
            events.push_back({turn * 360 + i * 360.0 / teeth, i == 0 ? referenceTooth : tooth});
}

/// The samples in their order, until the record is full. The timer runs slowly enough for the widest gap.
void encode(eScopeCapture& capture, const std::vector<Event>& events, double degreesPerMillisecond) {
    const double stampsPerDegree = 500 / degreesPerMillisecond;
    double widest = 0;
    for (std::size_t i = 1; i < events.size(); ++i)
        widest = std::max(widest, events[i].angle - events[i - 1].angle);
    // Stamps have 16 bits, so neighbours should lie less than 65536 steps apart. At 50 rpm a
    // degree takes about 1667 steps of 2 µs; a gap of 60 degrees needs 100000, and divider 2
    // brings it to 50000.
    const int divider = std::min(static_cast<int>(widest * stampsPerDegree / 65535) + 1, 255);

    int count = 0;
    const auto add = [&](long stamp, Code code) {
        writeLittleEndian(capture.bytes, 2 * count, static_cast<std::uint16_t>(stamp));
        capture.bytes[512 + count / 2] |= code << (count % 2 * 4);
        ++count;
    };
    for (const Event& event : events) {
        // An event with a marker takes two samples. Stopping at 254 keeps such a pair together and
        // the count within its byte.
        if (count + 2 > 255) break;
        if (event.marker != none) add(event.marker, marker);
        add(std::lround((event.angle - events.front().angle) * stampsPerDegree / divider), event.code);
    }
    capture.bytes[640] = static_cast<std::uint8_t>(count);
    capture.bytes[641] = static_cast<std::uint8_t>(divider);
}

} // namespace

eScopeCapture recordScope(const Calibration& settings, double rpm, double ignitionAngle, double dwell,
                          double pulseWidth) {
    eScopeCapture capture = setUpOf(settings, ignitionAngle);
    if (rpm <= 0) return capture;
    const double perMillisecond = 360 * rpm / 60000;
    const double firstTop = capture.firstTriggerTooth() * 360.0 / capture.toothCount() +
                            capture.triggerAngle() + (capture.isPhaseInverted() ? 360 : 0);

    std::vector<Event> events;
    addTeeth(events, capture.toothCount(), settings.code("primTrigerType"));
    const double begin = events.front().angle;
    const auto addCamTooth = [&](double angle, Code cam, int number) {
        events.push_back({angle, cam, level + number});
        events.push_back({angle + 32, cam});
    };
    const auto addPulse = [&](double end, double duration, Code on, Code off, int outputNumber) {
        // Output 0 means none; others count from 1 in the settings and from 0 in the marker.
        if (outputNumber == 0) return;
        // The end is fixed and the start follows from the duration: at 1000 rpm, which is 6
        // degrees per millisecond, 3 ms begin 18 degrees earlier.
        events.push_back({end - duration * perMillisecond, on, output + outputNumber - 1});
        events.push_back({end, off, output + outputNumber - 1});
    };
    for (int start = -2 * 720; start < cycles * 720; start += 720) {
        events.push_back({start + 0.5, reference});
        addCamTooth(start + 200, cam1, 1);
        if (settings.isOn("cam2Pattern")) addCamTooth(start + 110, cam2, 2);
        for (int position = 0; position < capture.firingPositions(); ++position) {
            const int cylinder = capture.cylinderAt(position);
            const double top = start + std::fmod(firstTop, 720) + position * 720.0 / capture.cylinderCount();
            addPulse(top - ignitionAngle, dwell, coilOn, coilOff, codeOf(settings, "ignCyl", cylinder));
            addPulse(top - injectionEnd, pulseWidth, injectorOn, injectorOff,
                     codeOf(settings, "injCyl", cylinder));
        }
    }
    // begin is the angle of the first tooth. The stable sort keeps teeth ahead of other events at
    // the same angle, as they were added first. encode needs the order because it measures from
    // the front and between neighbours.
    std::erase_if(events, [&](const Event& event) { return event.angle < begin; });
    std::ranges::stable_sort(events, {}, &Event::angle);
    encode(capture, events, perMillisecond);
    return capture;
}
