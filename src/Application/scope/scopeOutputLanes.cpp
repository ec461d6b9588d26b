#include "Application/scope/scopeLanes.h"

#include <cmath>

namespace {

using Label = ScopeFigure::Label;
using Event = eDecodedScope::OutputEvent;
using Marker = eDecodedScope::CylinderMarker;

struct OutputLook {
    const char* title;
    SchemeColour band;
    int bandHeight;
    SchemeColour on;
    SchemeColour off;
};
constexpr OutputLook ignitionLook{"Ignition",
                                  {{240, 240, 240}, {22, 22, 22}},
                                  16,
                                  {{32, 32, 255}, {255, 32, 144}},
                                  {{0, 0, 144}, {255, 0, 144}}};
constexpr OutputLook injectionLook{"Injection",
                                   {{240, 232, 240}, {22, 22, 22}},
                                   12,
                                   {{255, 0, 255}, {255, 32, 255}},
                                   {{144, 0, 144}, {238, 0, 255}}};
constexpr SchemeColour sparkLine{{0, 128, 32}, {0, 128, 32}};
constexpr SchemeColour topLine{{0, 255, 64}, {0, 255, 64}};

constexpr int labelPoints = 7;
// From the top of a row
constexpr int markTop = 5, bandMiddle = 14, textBottom = 19, barMiddle = 20, rowHeight = 22;

/// A pulse as it is drawn. One whose end lies beyond the capture has none.
struct Pulse {
    int output = 0; ///< from 1
    int rowTop = 0;
    int left = 0;
    int right = 0;
    const Event* end = nullptr;
};

void drawCylinderMarkers(const ScopeLane& lane, bool withSparks) {
    for (const Marker& marker : lane.scope.decoded.cylinderMarkers) {
        const int x = lane.xOf(marker.time);
        if (marker.label == Marker::spark) {
            if (withSparks) lane.add({{x + 1, lane.top, 1, lane.height}, sparkLine, 4});
        } else if (const int cylinder = lane.scope.capture.cylinderAt(marker.label - 1)) {
            lane.add({{x, lane.top, 2, lane.height}, topLine});
            // In a low lane the text rises, to stay clear of what lies below.
            const int y = lane.bottom() - std::max(lane.height / 12, 2 * lane.points(labelPoints));
            lane.write({wxString::Format("Cyl #%d", cylinder), x, y, Label::centre, false,
                        lane.points(labelPoints)});
        }
    }
}

/// Draws all but the texts of the pulses, and returns them.
std::vector<Pulse> drawOutputs(const ScopeLane& lane, std::span<const std::vector<Event>> outputs,
                               const OutputLook& look, bool withSparks) {
    const int rows = static_cast<int>(outputs.size());
    // In a low lane the rows close up, or the last one would lie under what follows.
    const auto topOf = [&](int row) {
        return lane.top + std::min(row * lane.height / rows, row * (lane.height - rowHeight) / (rows - 1));
    };
    for (int row = 0; row < rows; ++row)
        lane.add({{0, topOf(row) + bandMiddle - look.bandHeight / 2, lane.view.width, look.bandHeight},
                  look.band});
    lane.write({look.title, 5, lane.top + 5});
    drawCylinderMarkers(lane, withSparks);

    std::vector<Pulse> pulses;
    for (int row = 0; row < rows; ++row) {
        const int top = topOf(row);
        bool isOn = false;
        for (const Event& event : outputs[row]) {
            const int x = lane.xOf(event.time);
            lane.add({{x - 1, top + markTop, 2, barMiddle - markTop + 1}, event.on ? look.on : look.off});
            if (std::exchange(isOn, event.on) == event.on) continue;
            if (event.on) {
                pulses.push_back({row + 1, top, x});
                continue;
            }
            Pulse& pulse = pulses.back();
            pulse.right = x;
            pulse.end = &event;
            lane.add({{pulse.left, top + barMiddle - 1, x - pulse.left, 2}, look.off});
        }
    }
    return pulses;
}

Label labelAt(const ScopeLane& lane, const Pulse& pulse, const wxString& text, int x, Label::Anchor anchor) {
    return {text, x, pulse.rowTop + textBottom, anchor, true, lane.points(labelPoints)};
}

/// The output's number and the duration. Where the pulse is too narrow for them, they stand before it if they
/// may: behind it stands the angle.
Label durationLabel(const ScopeLane& lane, const Pulse& pulse, bool mayStandBefore) {
    const wxString text =
        wxString::Format("#%d ", pulse.output) +
        (pulse.end->duration > 0 ? wxString::Format("%.1f ms", *pulse.end->duration) : wxString("!"));
    if (mayStandBefore && pulse.right - pulse.left < std::ssize(text) * lane.points(labelPoints) * 3 / 4)
        return labelAt(lane, pulse, text, pulse.left - 7, Label::right);
    return labelAt(lane, pulse, text, (pulse.left + pulse.right) / 2, Label::centre);
}

Label angleLabel(const ScopeLane& lane, const Pulse& pulse) {
    const double angle = pulse.end->angle.value_or(0);
    const wxString text = wxString::Format(angle < 0 ? L"%.1f °ATDC" : L"%.1f °BTDC", std::abs(angle));
    return labelAt(lane, pulse, text, pulse.right + 4, Label::left);
}

} // namespace

void drawIgnition(const ScopeLane& lane) {
    // The pulse of a capacitor discharge is short, and its spark comes at the start.
    const bool isCdi = lane.scope.capture.hasCdiLayout();
    for (const Pulse& pulse : drawOutputs(lane, lane.scope.decoded.ignitionPulses, ignitionLook, true)) {
        if (!pulse.end) continue;
        Label angle = angleLabel(lane, pulse), duration = durationLabel(lane, pulse, !isCdi);
        if (isCdi) {
            angle.x = pulse.left - 4;
            angle.anchor = Label::right;
            duration.leftmost = pulse.left + 2;
        }
        if (pulse.end->angle) lane.write(angle);
        if (pulse.end->duration > 0) lane.write(duration);
    }
}

void drawInjection(const ScopeLane& lane) {
    for (const Pulse& pulse : drawOutputs(lane, lane.scope.decoded.injectionPulses, injectionLook, false)) {
        lane.dot({pulse.left, pulse.rowTop + textBottom, injectionLook.on, ScopeFigure::ground});
        if (!pulse.end) continue;
        lane.write(angleLabel(lane, pulse));
        lane.write(durationLabel(lane, pulse, true));
    }
}
