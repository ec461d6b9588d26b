/*
 * Joins two views of a run into one table. The torque of a bin comes from `computeDynoCurves`,
 * while the readings beside it come from the first time the engine speed rose through the bin's
 * centre. The rows stand in rising order, with holes where a bin has no torque. All later
 * questions, for one speed, for a drawable curve or for a peak, are answered from these rows
 * alone, by interpolation between neighbours.
 */
#include "Application/dyno/dynoRows.h"

#include <algorithm>
#include <cmath>

namespace {

/// At an engine speed between those of two samples.
eDynoSample interpolateDynoSample(const eDynoSample& below, const eDynoSample& above, float rpm) {
    using Sample = eDynoSample;
    // Both callers pass a pair whose engine speed truly rises, so the divisor is above 0.
    const float share = (rpm - below.rpm) / (above.rpm - below.rpm);
    Sample between{.rpm = rpm};
    for (float Sample::*field : {&Sample::time, &Sample::map, &Sample::boost, &Sample::iat, &Sample::afr,
                                 &Sample::lambda, &Sample::vssSpeed, &Sample::rpmSpeed, &Sample::torque})
        between.*field = std::lerp(below.*field, above.*field, share);
    // Power is a product of speed and torque, so it is worked out anew instead of being drawn
    // straight between two samples.
    between.power = powerAt(rpm, between.torque);
    return between;
}

auto firstPassages(std::span<const eDynoSample> samples) {
    std::array<std::optional<eDynoSample>, DynoBins::count> passages;
    for (std::size_t i = 1; i < samples.size(); ++i) {
        const eDynoSample &before = samples[i - 1], &now = samples[i];
        if (now.rpm <= before.rpm || !followsClosely(before, now)) continue;
        // From 2950 to 3120 rpm the engine passes 3000 and 3100, the bins 20 and 21. A bin that is
        // already filled keeps its earlier passage.
        for (auto [bin, end] = DynoBins::between(before.rpm, now.rpm); bin < end; ++bin)
            if (!passages[bin]) passages[bin] = interpolateDynoSample(before, now, DynoBins::centre(bin));
    }
    return passages;
}

/// Neighbouring gears lie 15 % apart or more. A car without a sensor reads 0.
bool showsAnotherGear(const eDynoSample& row) {
    const auto [slower, faster] = std::minmax(row.vssSpeed, row.rpmSpeed);
    // With 20 m/s from the sensor, 22 m/s from the engine still passes as the same gear, and 23
    // does not, as the border is 22.4.
    return row.vssSpeed > 0 && faster > 1.12f * slower;
}

/// See `DynoRows::rowAtRpm`.
std::optional<eDynoSample> interpolatedRow(std::span<const eDynoSample> rows, int rpm) {
    const auto wanted = static_cast<float>(rpm);
    const auto above = std::ranges::lower_bound(rows, wanted, {}, &eDynoSample::rpm);
    if (above == rows.end()) return std::nullopt;
    if (above->rpm == wanted) return *above;
    // `above[-1]` exists only behind the first row, so that is tested first. Between rows at 3000
    // and 3200 there is no answer for 3150, because the bin at 3100 is missing.
    if (above == rows.begin() || above->rpm - above[-1].rpm > DynoBins::step) return std::nullopt;
    return interpolateDynoSample(above[-1], *above, wanted);
}

} // namespace

DynoRows DynoRows::of(std::span<const eDynoSample> samples, const DynoVehicle& vehicle) {
    DynoRows result{.speedRpmMismatch = !vehicle.speedFromRpm && detectSpeedRpmMismatch(samples)};
    const DynoTorques torques = computeDynoCurves(samples, vehicle);
    const auto passages = firstPassages(samples);
    for (int bin = 0; bin < DynoBins::count; ++bin) {
        if (!torques[bin]) continue;
        const float rpm = DynoBins::centre(bin);
        const auto distance = [&](const eDynoSample& sample) { return std::abs(sample.rpm - rpm); };
        // A bin can have a torque without a recorded passage; then the sample nearest in engine
        // speed lends its readings.
        eDynoSample row = passages[bin] ? *passages[bin] : std::ranges::min(samples, {}, distance);
        // The sensor's speed is kept from the sample, so that `showsAnotherGear` can compare it
        // with the calculated one.
        row.rpm = rpm;
        row.rpmSpeed = vehicle.speedAt(rpm);
        row.torque = *torques[bin];
        row.power = powerAt(rpm, row.torque);
        result.rows.push_back(row);
    }
    // This must follow the loop, since it looks through the finished rows.
    result.isGearDoubtful = vehicle.speedFromRpm &&
                            (detectGearChange(samples) || std::ranges::any_of(result.rows, showsAnotherGear));
    return result;
}

std::optional<eDynoSample> DynoRows::rowAtRpm(int rpm) const {
    return interpolatedRow(rows, rpm);
}

std::vector<std::vector<eDynoSample>> DynoRows::stretches(int minRpm, int maxRpm) const {
    std::vector<std::vector<eDynoSample>> all(1);
    // From 2950 to 3130 this visits 2950, 3000, 3100 and 3130: both ends, and the bins between
    // them.
    for (int rpm = minRpm;; rpm = std::min((rpm / DynoBins::step + 1) * DynoBins::step, maxRpm)) {
        if (const auto row = rowAtRpm(rpm))
            all.back().push_back(*row);
        else
            all.emplace_back();
        // At the upper end the step no longer advances, so only this break ends the loop.
        if (rpm >= maxRpm) break;
    }
    // Several missing bins in succession leave empty stretches, and a single point draws no line.
    std::erase_if(all, [](const auto& stretch) { return stretch.size() < 2; });
    return all;
}

DynoPeak DynoRows::findPeak(float eDynoSample::*field, int minRpm, int maxRpm) const {
    DynoPeak peak;
    if (rows.size() < 3) return peak;
    const std::span inner(rows.begin() + 1, rows.end() - 1);
    const auto consider = [&](const eDynoSample& row) {
        if (row.*field > peak.value) peak = {row.*field, row.rpm};
    };
    // The highest value may lie on a limit between two rows, so both ends are interpolated too.
    for (const int end : {minRpm, maxRpm})
        if (const auto row = interpolatedRow(inner, end)) consider(*row);
    for (const eDynoSample& row : inner)
        if (row.rpm >= static_cast<float>(minRpm) && row.rpm <= static_cast<float>(maxRpm)) consider(row);
    return peak;
}
