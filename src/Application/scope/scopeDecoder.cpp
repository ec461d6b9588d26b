/*
 * Turns a raw scope capture into timed lists of edges and pulses, then works out crank angles from
 * them. SampleSorter goes through the samples once, in order, as markers and time differences
 * depend on what came before. The later steps rely on its finished list of primary edges:
 * measuredSweep() decides which intervals between edges can be trusted for an angle, and mean
 * speed, cylinder markers and pulse angles are built on it. Times are in tenths of a millisecond,
 * and angles run over a cycle of 720 degrees.
 */
#include "Application/scope/scopeDecoder.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

using Edge = eDecodedScope::PrimaryEdge;
using Output = eDecodedScope::OutputEvent;

// Degrees of the crankshaft in a four-stroke cycle, which takes two revolutions.
constexpr double cycle = 720;
constexpr double stampsPerTime = 50;   ///< timer steps in a tenth of a millisecond, without the divider
// With a pitch of 6 degrees the limit is 27, so a gap of three pitches where teeth are missing
// still counts.
constexpr double widestMeasured = 4.5; ///< teeth that lie between two edges at most, to count as measured

/// What the sample codes mean. These rows were not read from an ECU: a real capture may need others.
enum class Event { nothing, primaryEdge, camEdge, reference, ignition, injection, marker };
struct EventRow {
    Event event;
    int detail = 0; ///< kind of an edge; 1 for an output that goes on
    int cam = 0;
};
// Indexed by the sample code, so the position of a row is its meaning: code 5 switches an ignition
// output on, code 6 switches it off, and code 15 is a marker.
constexpr EventRow events[16] = {
    {Event::primaryEdge, 0}, {Event::camEdge, 0, 0}, {Event::camEdge, 1, 0}, {Event::primaryEdge, 3},
    {Event::primaryEdge, 4}, {Event::ignition, 1},   {Event::ignition, 0},   {Event::injection, 1},
    {Event::injection, 0},   {Event::camEdge, 0, 1}, {Event::camEdge, 1, 1}, {Event::reference},
    {Event::nothing},        {Event::nothing},       {Event::nothing},       {Event::marker},
};

/// A marker's stamp is no time: its high byte says what it announces, its low byte the value.
enum Announcement { flagsEdges = 1, raisesCam = 2, namesOutput = 3 };

// fmod keeps the sign of its argument, so -90 stays -90 and needs a cycle added to become 630; 725
// becomes 5.
double wrapped(double angle) {
    const double rest = std::fmod(angle, cycle);
    return rest < 0 ? rest + cycle : rest;
}

/// Walks through the samples and sorts them into the lists.
class SampleSorter {
public:
    // The first reference tooth turns the revolution over. It therefore starts as the second one
    // if the phase is not inverted, which puts that tooth at 0 degrees.
    SampleSorter(const eScopeCapture& capture, eDecodedScope& scope)
        : m_capture(capture), m_scope(scope), m_secondRevolution(!capture.isPhaseInverted()) {}

    void sort() {
        for (int sample = 0; sample < m_capture.sampleCount(); ++sample) {
            const EventRow& row = events[m_capture.code(sample)];
            // Markers must not reach timeOf(), since their stamp would upset the next difference.
            // Codes without an event do go through it and keep the clock running.
            if (row.event == Event::marker)
                readMarker(m_capture.stamp(sample));
            else
                addEvent(row, timeOf(m_capture.stamp(sample)));
        }
    }

private:
    double timeOf(int stamp) {
        // The mask handles a 16-bit timer that starts again at 0: from 65500 to 36 is 72 steps, or
        // 1.44 tenths of a millisecond with a divider of 1. A pause of a full turn of the timer or
        // more comes out too short. The first stamp sets time 0.
        if (m_lastStamp)
            m_time += ((stamp - *m_lastStamp) & 0xFFFF) / stampsPerTime * m_capture.timerDivider();
        m_lastStamp = stamp;
        return m_time;
    }

    void readMarker(int stamp) {
        const int value = stamp & 0xFF;
        const int announcement = stamp >> 8;
        // Stays in force for all primary edges until the next such marker, while a cam level or a
        // channel is used up by the next event it applies to.
        if (announcement == flagsEdges) m_edgeMarker = value;
        // The stamp 0x0201 announces a raised level for the next edge of the first cam.
        if (announcement == raisesCam && (value == 1 || value == 2)) m_camLevels[value - 1] = 1;
        if (announcement == namesOutput) m_channel = value;
    }

    void addEvent(const EventRow& row, double time) {
        if (row.event == Event::primaryEdge) addPrimaryEdge(time, static_cast<Edge::Kind>(row.detail));
        if (row.event == Event::camEdge)
            m_scope.camEdges[row.cam].push_back({time, row.detail, std::exchange(m_camLevels[row.cam], 0)});
        if (row.event == Event::reference) m_scope.referenceTimes.push_back(time);
        if (row.event == Event::ignition) addOutput(m_scope.ignitionPulses, {time, row.detail == 1});
        if (row.event == Event::injection) addOutput(m_scope.injectionPulses, {time, row.detail == 1});
    }

    void addPrimaryEdge(double time, Edge::Kind kind) {
        if (kind == Edge::Kind::reference) {
            // Teeth are counted from the reference edge. Until the first one the count stays at
            // -1, and the angles worked out below mean nothing; measuredSweep() rejects intervals
            // that start there.
            m_tooth = 0;
            m_secondRevolution = !m_secondRevolution;
        } else if (m_tooth >= 0) {
            ++m_tooth;
        }
        // Tooth 10 at a pitch of 6 degrees is at 60 in the first revolution and at 420 in the
        // second.
        const double angle = m_tooth * m_scope.toothPitch + (m_secondRevolution ? cycle / 2 : 0);
        m_scope.primaryEdges.push_back({time, m_tooth, wrapped(angle), kind, m_edgeMarker});
    }

    /// Output events that no marker has assigned to a channel are dropped.
    void addOutput(std::span<std::vector<Output>> channels, const Output& event) {
        // The channel is used up here, so each event needs its own marker. Without one, -1 becomes
        // the largest size_t and fails the comparison below.
        const std::size_t channel = std::exchange(m_channel, -1);
        if (channel < channels.size()) channels[channel].push_back(event);
    }

    const eScopeCapture& m_capture;
    eDecodedScope& m_scope;
    std::optional<int> m_lastStamp;
    double m_time = 0;
    int m_tooth = -1;
    bool m_secondRevolution; ///< the reference tooth turns it over
    int m_edgeMarker = 0;
    std::array<int, 2> m_camLevels{};
    int m_channel = -1;
};

// In degrees per tenth of a millisecond, from the measured intervals alone. It stays 0 if there
// are none, which angleBetween() takes as unknown.
void findMeanSpeed(eDecodedScope& scope) {
    double angle = 0;
    double time = 0;
    for (std::size_t i = 1; i < scope.primaryEdges.size(); ++i) {
        const auto sweep = scope.measuredSweep(i);
        if (!sweep) continue;
        angle += *sweep;
        time += scope.primaryEdges[i].time - scope.primaryEdges[i - 1].time;
    }
    scope.meanSpeed = time > 0 ? angle / time : 0;
}

void findTeethOfSecondCam(eDecodedScope& scope) {
    for (eDecodedScope::CamEdge& cam : scope.camEdges[1]) {
        // Between two equally near edges the earlier wins. Without primary edges the search gives
        // end(), and the tooth is left as it was.
        const auto nearest = std::ranges::min_element(
            scope.primaryEdges, {}, [&](const Edge& edge) { return std::abs(edge.time - cam.time); });
        if (nearest != scope.primaryEdges.end()) cam.tooth = nearest->tooth;
    }
}

/// The angle at which each firing position is at its top dead centre.
std::vector<double> topDeadCentres(const eScopeCapture& capture, double toothPitch) {
    std::vector<double> angles;
    // With 4 cylinders, first trigger tooth 10, a pitch of 6 and a trigger angle of 60 degrees,
    // the positions are at 120, 300, 480 and 660.
    for (int position = 0; position < capture.firingPositions(); ++position)
        angles.push_back(wrapped(capture.firstTriggerTooth() * toothPitch + capture.triggerAngle() +
                                 position * cycle / capture.cylinderCount()));
    return angles;
}

void addMarkers(eDecodedScope& scope, double angle, int label) {
    for (std::size_t i = 1; i < scope.primaryEdges.size(); ++i) {
        const auto sweep = scope.measuredSweep(i);
        if (!sweep) continue;
        const Edge& before = scope.primaryEdges[i - 1];
        // Wrapping carries the way across the end of the cycle: from 717 to 2 degrees is 5. An
        // angle right on a tooth belongs to the interval that ends there, not to the one that
        // starts there, so it isn't marked twice.
        const double way = wrapped(angle - before.angle);
        if (way > 0 && way <= *sweep)
            scope.cylinderMarkers.push_back(
                {std::lerp(before.time, scope.primaryEdges[i].time, way / *sweep), label});
    }
}

/// Gives the events that close a pulse its duration, and its angle by `angleOf (channel, angle at the
/// event)`.
template <typename AngleOf>
void measurePulses(const eDecodedScope& scope, std::span<std::vector<Output>> channels,
                   const AngleOf& angleOf) {
    for (std::size_t channel = 0; channel < channels.size(); ++channel) {
        std::optional<double> start;
        for (Output& event : channels[channel]) {
            if (event.on) {
                // A repeated switch-on does not restart the pulse, and a switch-off without a
                // start gets neither duration nor angle.
                if (!start) start = event.time;
            } else if (start) {
                // From tenths of a millisecond to milliseconds.
                event.duration = (event.time - *start) / 10;
                if (const auto angle = scope.angleAt(event.time)) event.angle = angleOf(channel, *angle);
                start.reset();
            }
        }
    }
}

} // namespace

// `edge` must be at least 1, as the interval runs from the edge before it. A result also promises
// that time has passed between the two, so callers may divide by it. A sweep wider than the limit,
// as after a reference edge that came too early, gives nothing.
std::optional<double> eDecodedScope::measuredSweep(std::size_t edge) const {
    const PrimaryEdge& before = primaryEdges[edge - 1];
    const PrimaryEdge& here = primaryEdges[edge];
    const double sweep = wrapped(here.angle - before.angle);
    const bool measured =
        before.tooth >= 0 && here.time > before.time && sweep > 0 && sweep <= widestMeasured * toothPitch;
    return measured ? std::optional(sweep) : std::nullopt;
}

std::optional<double> eDecodedScope::angleAt(double time) const {
    constexpr std::size_t fewestEdges = 5;
    if (primaryEdges.size() < fewestEdges) return std::nullopt;
    // The binary search needs edges in order of time, which they have because the sorter appends
    // them as its clock runs. A time at or before the first edge, or behind the last, has no
    // interval around it.
    const auto end = std::ranges::lower_bound(primaryEdges, time, {}, &PrimaryEdge::time);
    if (end == primaryEdges.begin() || end == primaryEdges.end()) return std::nullopt;
    const auto sweep = measuredSweep(end - primaryEdges.begin());
    if (!sweep) return std::nullopt;
    const PrimaryEdge& start = *(end - 1);
    // Halfway through an interval of 6 degrees that starts at 714, the angle is 717.
    return wrapped(start.angle + *sweep * (time - start.time) / (end->time - start.time));
}

// Takes the times in either order and adds up the part of every interval between them. The sum
// isn't wrapped, so it can exceed 720.
std::optional<double> eDecodedScope::angleBetween(double timeA, double timeB) const {
    const auto [from, to] = std::minmax(timeA, timeB);
    if (from == to) return 0;
    if (primaryEdges.size() < 2 || from < primaryEdges.front().time || to > primaryEdges.back().time)
        return std::nullopt;

    double angle = 0;
    for (std::size_t i = 1; i < primaryEdges.size(); ++i) {
        const PrimaryEdge& start = primaryEdges[i - 1];
        const PrimaryEdge& end = primaryEdges[i];
        const double overlap = std::min(to, end.time) - std::max(from, start.time);
        if (overlap <= 0) continue;
        // Before the first reference edge the position is unknown, and without a mean speed an
        // unmeasured interval could not be filled.
        if (start.tooth < 0 || meanSpeed == 0) return std::nullopt;
        const auto sweep = measuredSweep(i);
        // Half the time of a measured interval of 6 degrees adds 3. Where angleAt() gives up on an
        // unmeasured interval, this one assumes the mean speed.
        angle += overlap * (sweep ? *sweep / (end.time - start.time) : meanSpeed);
    }
    return angle;
}

eDecodedScope decodeScopeCapture(const eScopeCapture& capture, const InjectorsOfCylinders& injectors) {
    eDecodedScope scope;
    // Must come before the sorter, which works out the angles of the edges from the pitch. A tooth
    // count of 0 leaves the default pitch.
    if (capture.toothCount() > 0) scope.toothPitch = 360.0 / capture.toothCount();
    SampleSorter(capture, scope).sort();
    findMeanSpeed(scope);
    findTeethOfSecondCam(scope);

    const std::vector<double> tops = topDeadCentres(capture, scope.toothPitch);
    for (std::size_t position = 0; position < tops.size(); ++position) {
        addMarkers(scope, tops[position], static_cast<int>(position) + 1);
        // The spark comes the ignition angle before top dead centre. A result below 0 is fine, as
        // addMarkers() wraps the way to it.
        addMarkers(scope, tops[position] - capture.ignitionAngle(), eDecodedScope::CylinderMarker::spark);
    }
    // Markers were added angle by angle, so they are not yet in order of time.
    std::ranges::stable_sort(scope.cylinderMarkers, {}, &eDecodedScope::CylinderMarker::time);

    measurePulses(scope, scope.ignitionPulses, [&](std::size_t, double angle) {
        std::optional<double> nearest;
        for (double top : tops) {
            // The remainder lies between -360 and 360, so an ignition may be before or after its
            // top dead centre: with a top at 10 and the event at 700 it is 30 before. Negative
            // values are after.
            const double before = std::remainder(top - angle, cycle);
            if (!nearest || std::abs(before) < std::abs(*nearest)) nearest = before;
        }
        return nearest;
    });
    measurePulses(scope, scope.injectionPulses, [&](std::size_t channel, double angle) {
        std::optional<double> before; // of the next, where one injector serves several cylinders
        for (std::size_t position = 0; position < tops.size(); ++position) {
            const int cylinder = capture.cylinderAt(static_cast<int>(position));
            if (cylinder < 1 || cylinder > std::ssize(injectors)) continue;
            // Injectors are numbered from 1 and channels from 0. The distance is counted forwards
            // only, so an event at 500 with the top at 120 is 340 degrees before it.
            if (injectors[cylinder - 1] == static_cast<int>(channel) + 1)
                before = std::min(before.value_or(cycle), wrapped(tops[position] - angle));
        }
        return before;
    });
    return scope;
}
