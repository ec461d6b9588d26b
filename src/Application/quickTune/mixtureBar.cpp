/*
 * Turns lambda and air-fuel readings into texts and horizontal places for the two markers of the
 * mixture bar. `mixtureBarOf` picks a scale and runs both values through it, so the markers can be
 * compared by place whichever scale is shown.
 */
#include "Application/quickTune/mixtureBar.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr Rgb segmentColours[] = {{0, 225, 200}, {0, 193, 200}, {0, 168, 201}, {0, 134, 201}, {0, 101, 201},
                                  {0, 67, 201},  {0, 34, 201},  {0, 0, 201},   {64, 0, 201},  {128, 0, 201}};

constexpr double markersWidth = 0.724;
constexpr double redDistance = 0.2576; ///< of the markers

std::optional<double> afrTarget(const MixtureValues& values) {
    constexpr double lambdaOfColdSensor = 0.05;
    // An empty optional compares as less than any number, so these tests also catch a missing
    // lambda or target before they are dereferenced below. With AFR 14.7 at lambda 1, a lambda
    // target of 0.9 gives 13.23.
    if (!values.afr || values.lambda <= lambdaOfColdSensor || values.lambdaTarget <= 0) return std::nullopt;
    const double ratio = *values.afr / *values.lambda;
    return ratio > 1 && ratio < 40 ? std::optional(*values.lambdaTarget * ratio) : std::nullopt;
}

MixtureBar::Marker markerOf(const MixtureScale& scale, std::optional<double> value) {
    return {value ? wxString::Format("%.*f", scale.decimals, *value) : wxString("---"),
            scale.placeOf(value.value_or(scale.neutral))};
}

} // namespace

double MixtureScale::placeOf(double value) const {
    return left + markersWidth * (std::clamp(value, lowest, highest) - lowest) / (highest - lowest);
}

wxString MixtureScale::tickText(int segment) const {
    return wxString::Format("%.*f", tickDecimals, std::lerp(lowest, highest, double(segment) / segments));
}

Rgb MixtureScale::segmentColour(int segment) const {
    return segmentColours[firstColour + segment];
}

Rgb MixtureBar::differenceColour() const {
    // Green fades evenly with the distance: 255 when the markers meet, 127 at 0.1288. Further out
    // it would turn negative, hence the floor of 30 before the conversion.
    const double green = 255 - std::abs(measured.place - target.place) * 255 / redDistance;
    return {255, static_cast<std::uint8_t>(std::max(green, 30.0)), 0};
}

MixtureBar mixtureBarOf(const MixtureValues& values, bool showsAfr) {
    if (showsAfr) return {&afrScale, markerOf(afrScale, values.afr), markerOf(afrScale, afrTarget(values))};
    return {&lambdaScale, markerOf(lambdaScale, values.lambda), markerOf(lambdaScale, values.lambdaTarget)};
}
