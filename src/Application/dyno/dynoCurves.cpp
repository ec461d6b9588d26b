#include "Application/dyno/dynoCurves.h"

#include "Application/memoryMap/memoryMap.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

using Samples = std::span<const eDynoSample>;

constexpr float longestStep = 0.124f; ///< s
constexpr float largestRpmDrop = 100;
constexpr double fitReach = 0.22;    ///< s to either side
constexpr double lowestSpeed = 1.5;  ///< m/s
constexpr float sensorPlay = 0.3f;   ///< m/s that a sensor may be off from frame to frame
constexpr double airDensity = 1.225; ///< kg/m³
constexpr double gravity = 9.80665;  ///< m/s²
constexpr int smoothingReach = 2;    ///< bins to either side

bool continuesPull(const eDynoSample& before, const eDynoSample& sample) {
    return followsClosely(before, sample) && sample.rpm >= before.rpm - largestRpmDrop;
}

/// Calls `use` for each longest stretch of usable samples without a gap or a drop of the engine speed.
void forEachSegment(Samples samples, auto isUsable, auto use) {
    for (auto first = samples.begin();
         (first = std::find_if(first, samples.end(), isUsable)) != samples.end();) {
        auto end = first + 1;
        while (end != samples.end() && isUsable(*end) && continuesPull(end[-1], *end))
            ++end;
        use(Samples(first, end));
        first = end;
    }
}

/// By the sensor, if there is one. The engine alone gains speed at every change down, too.
bool onlySlowsDown(Samples samples) {
    float slowest = INFINITY;
    for (const eDynoSample& sample : samples) {
        if (sample.vssSpeed > slowest + sensorPlay) return false;
        slowest = std::min(slowest, sample.vssSpeed);
    }
    return !samples.empty() && slowest < samples.front().vssSpeed - sensorPlay;
}

struct Line {
    double value; ///< at the moment that was asked for
    double slope; ///< per second
};

/// By least squares.
Line fitLine(Samples window, double moment, auto valueOf) {
    double sumX = 0, sumXX = 0, sumY = 0, sumXY = 0;
    for (const eDynoSample& sample : window) {
        const double x = sample.time - moment, y = valueOf(sample);
        sumX += x;
        sumXX += x * x;
        sumY += y;
        sumXY += x * y;
    }
    const auto count = static_cast<double>(window.size());
    const double slope = (count * sumXY - sumX * sumY) / (count * sumXX - sumX * sumX);
    return {(sumY - slope * sumX) / count, slope};
}

float speedOf(const eDynoSample& sample, const DynoVehicle& vehicle) {
    return vehicle.speedFromRpm ? vehicle.speedAt(sample.rpm) : sample.vssSpeed;
}

struct TorquePoint {
    float rpm;
    float torque;
};

/// None where the segment does not go on beyond the fit to both sides: what is left there depends on where
/// the selection ends.
std::optional<TorquePoint> torqueAt(double moment, Samples segment, const DynoVehicle& car) {
    const auto first = std::ranges::partition_point(
        segment, [&](const auto& each) { return moment - each.time > fitReach; });
    const auto end = std::ranges::partition_point(
        segment, [&](const auto& each) { return each.time - moment <= fitReach; });
    if (first == segment.begin() || end == segment.end()) return std::nullopt;
    const Samples window(first, end);

    const Line speed = fitLine(window, moment, [&](const eDynoSample& each) { return speedOf(each, car); });
    const Line rpm = fitLine(window, moment, [](const eDynoSample& each) { return each.rpm; });
    if (!(speed.slope > 0 && rpm.slope > 0 && speed.value >= lowestSpeed && rpm.value > 0))
        return std::nullopt;

    const double drag = 0.5 * airDensity * car.coefOfDrag * car.frontalArea * speed.value * speed.value;
    const double force = car.mass * speed.slope + drag + car.mass * gravity * car.rollingResistance;
    const double radiansPerSecond = rpm.value * std::numbers::pi / 30;
    return TorquePoint{static_cast<float>(rpm.value),
                       static_cast<float>(force * speed.value / (radiansPerSecond * car.driveTrainEff))};
}

using Crossings = std::array<std::vector<float>, DynoBins::count>;

/// Each time that the engine rises through a bin's centre gives the bin a torque.
void addCrossings(Crossings& crossings, Samples segment, const DynoVehicle& vehicle) {
    std::optional<TorquePoint> before;
    for (const eDynoSample& sample : segment) {
        const std::optional<TorquePoint> now = torqueAt(sample.time, segment, vehicle);
        if (before && now && before->rpm < now->rpm) {
            for (auto [bin, end] = DynoBins::between(before->rpm, now->rpm); bin < end; ++bin) {
                const float share = (DynoBins::centre(bin) - before->rpm) / (now->rpm - before->rpm);
                crossings[bin].push_back(std::lerp(before->torque, now->torque, share));
            }
        }
        before = now;
    }
}

std::optional<float> median(std::vector<float>& values) {
    if (values.empty()) return std::nullopt;
    std::ranges::sort(values);
    return (values[(values.size() - 1) / 2] + values[values.size() / 2]) / 2;
}

/// Always as far to the left as to the right, so that the ends of a curve are not bent.
DynoTorques smoothed(const DynoTorques& torques) {
    const auto has = [&](int bin) { return bin >= 0 && bin < DynoBins::count && torques[bin]; };
    DynoTorques result;
    for (int bin = 0; bin < DynoBins::count; ++bin) {
        if (!has(bin)) continue;
        double sum = *torques[bin];
        int count = 1;
        for (int away = 1; away <= smoothingReach && has(bin - away) && has(bin + away); ++away, count += 2)
            sum += double{*torques[bin - away]} + *torques[bin + away];
        result[bin] = static_cast<float>(sum / count);
    }
    return result;
}

} // namespace

DynoVehicle DynoVehicle::of(const eMemoryMap& map) {
    return {.mass = map.getVariableValue("dynoCarMass"),
            .frontalArea = map.getVariableValue("dynoFrontalArea"),
            .coefOfDrag = map.getVariableValue("dynoCoefOfDrag"),
            .driveTrainEff = map.getVariableValue("dynoDriveTrainEff"),
            .speedAt3000 = map.getVariableValue("dynoVSSAt3000"),
            .speedFromRpm = map.getVariableValue("dynoVSSType") == 1};
}

std::pair<int, int> DynoBins::between(float low, float high) {
    const auto placeOf = [](double rpm) { return (rpm - centre(0)) / step; };
    const auto limited = [](double bin) { return static_cast<int>(std::clamp<double>(bin, 0, count)); };
    return {limited(std::ceil(placeOf(low))), limited(std::floor(placeOf(high)) + 1)};
}

bool followsClosely(const eDynoSample& before, const eDynoSample& sample) {
    return sample.time > before.time && sample.time - before.time <= longestStep;
}

DynoTorques computeDynoCurves(Samples samples, const DynoVehicle& vehicle) {
    if (!(vehicle.mass > 0 && vehicle.driveTrainEff > 0 && vehicle.driveTrainEff <= 1 &&
          vehicle.coefOfDrag >= 0 && vehicle.frontalArea >= 0))
        return {};
    if (onlySlowsDown(samples)) return {};
    Crossings crossings;
    forEachSegment(
        samples, [&](const eDynoSample& sample) { return sample.rpm > 0 && speedOf(sample, vehicle) >= 0; },
        [&](Samples segment) { addCrossings(crossings, segment, vehicle); });
    DynoTorques medians;
    std::ranges::transform(crossings, medians.begin(), median);
    return smoothed(medians);
}

bool detectSpeedRpmMismatch(Samples samples) {
    constexpr std::size_t shortestPull = 6;
    const auto ratio = [](const eDynoSample& sample) { return sample.vssSpeed / sample.rpm; };
    bool found = false;
    forEachSegment(
        samples,
        [](const eDynoSample& sample) { return sample.rpm >= 1000 && sample.vssSpeed >= lowestSpeed; },
        [&](Samples pull) {
            const auto [least, greatest] = std::ranges::minmax(pull, {}, ratio);
            found |= pull.size() >= shortestPull && ratio(greatest) > 1.25f * ratio(least);
        });
    return found;
}

bool detectGearChange(Samples samples) {
    constexpr float swing = 500;      ///< rpm: more than a rev limiter makes
    constexpr float longestShift = 2; ///< s
    std::optional<float> endOfPull;
    bool rises = false;
    const eDynoSample* turn = samples.data(); ///< the top of the present rise, or the bottom of the fall
    for (const eDynoSample& sample : samples) {
        const float beyond = (sample.rpm - turn->rpm) * (rises ? 1.f : -1.f);
        if (beyond >= 0) turn = &sample;
        if (beyond > -swing) continue;
        if (!rises && endOfPull && turn->time - *endOfPull < longestShift) return true;
        if (rises) endOfPull = turn->time;
        rises = !rises;
        turn = &sample;
    }
    return false;
}
