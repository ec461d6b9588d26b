#include "Simulator/scopeSignal.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

constexpr int teeth = 60;
constexpr double pitch = 360.0 / teeth;
constexpr int cylinders = 4;
constexpr int firingOrder[cylinders] = {1, 3, 4, 2};

enum Code {
    tooth = 0,
    cam = 1,
    referenceTooth = 4,
    coilOn = 5,
    coilOff = 6,
    injectorOn = 7,
    injectorOff = 8,
    reference = 11,
    marker = 15
};
enum Marker { none = 0, level = 0x0201, output = 0x0300 };

struct Event {
    double angle; ///< from the first reference tooth
    Code code;
    int marker = none; ///< stands in a sample of its own before the event
};

/// The samples in their order, until the record is full.
eScopeCapture encode(const std::vector<Event>& events, double rpm) {
    eScopeCapture capture;
    int count = 0;
    const auto add = [&](int stamp, Code code) {
        writeLittleEndian(capture.bytes, 2 * count, static_cast<std::uint16_t>(stamp));
        capture.bytes[512 + count / 2] |= code << (count % 2 * 4);
        ++count;
    };
    for (const Event& event : events) {
        if (count + 2 > 255) break;
        if (event.marker != none) add(event.marker, marker);
        const double milliseconds = (event.angle - events.front().angle) / 360 * 60000 / rpm;
        add(static_cast<int>(std::lround(milliseconds * 500) % 65536), event.code);
    }
    capture.bytes[640] = static_cast<std::uint8_t>(count);
    return capture;
}

} // namespace

eScopeCapture recordScope(const Calibration& settings, double rpm, double ignitionAngle, double dwell,
                          double pulseWidth) {
    const int firstTooth = settings.code("firstTriggerTooth");
    const int triggerAngle = settings.code("triggerAngle");
    const double perMillisecond = 360 * rpm / 60000;

    std::vector<Event> events;
    // Recording starts a few teeth before the gap.
    for (int turn = -1; turn < 4; ++turn)
        for (int i = turn < 0 ? teeth - 8 : 0; i < teeth - 2; ++i)
            events.push_back({turn * 360 + i * pitch, i == 0 ? referenceTooth : tooth});
    for (int cycle = 0; cycle < 2; ++cycle) {
        const double start = cycle * 720;
        events.push_back({start + 0.5, reference});
        events.push_back({start + 200, cam, level});
        events.push_back({start + 232, cam});
        for (int position = 0; position < cylinders; ++position) {
            const int channel = firingOrder[position] - 1;
            const double top =
                start + std::fmod(firstTooth * pitch + triggerAngle + position * 720.0 / cylinders, 720);
            const double spark = top - ignitionAngle;
            const double injected = start + std::fmod(top - start + 720 - 345, 720);
            events.push_back({spark - dwell * perMillisecond, coilOn, output + channel});
            events.push_back({spark, coilOff, output + channel});
            events.push_back({injected - pulseWidth * perMillisecond, injectorOn, output + channel});
            events.push_back({injected, injectorOff, output + channel});
        }
    }
    std::ranges::stable_sort(events, {}, &Event::angle);
    events.erase(events.begin(), std::ranges::find(events, tooth, &Event::code));

    eScopeCapture capture = encode(events, rpm);
    capture.bytes[641] = 1;
    capture.bytes[643] = static_cast<std::uint8_t>(firstTooth);
    capture.bytes[644] = static_cast<std::uint8_t>(triggerAngle);
    capture.bytes[645] = teeth;
    capture.bytes[646] = cylinders;
    capture.bytes[648] = static_cast<std::uint8_t>(static_cast<std::int8_t>(std::lround(ignitionAngle * 2)));
    for (int position = 0; position < cylinders; ++position)
        capture.bytes[650 + position / 2] |= firingOrder[position] << (position % 2 * 4);
    return capture;
}
