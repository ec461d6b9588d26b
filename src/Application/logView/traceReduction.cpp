/*
 * Turns samples into the points of a line: one for each sample or, when they are dense, at most
 * two for each pixel column. The dense path is a single pass in which `next` carries on from
 * column to column.
 */
#include "Application/logView/traceReduction.h"

#include <algorithm>
#include <cmath>

void reduceTrace(std::span<const float> samples, const SamplePlaces& places, std::vector<PlotPoint>& points) {
    points.clear();
    if (!places.isDense()) {
        for (std::size_t i = 0; i < samples.size(); ++i)
            points.push_back({static_cast<float>(places.xOf(i) + 0.5), samples[i]});
        return;
    }

    constexpr double roundingError = 1e-6;
    const double samplesPerPixel = 1 / places.step;
    const float* const values = samples.data();
    float previous = 0;
    std::size_t next = 0;
    for (double column = std::floor(places.firstX + roundingError); next < samples.size(); ++column) {
        // The last sample left of the column's right edge: with `firstX` 0 and `step` 0.25, column
        // 0 gives just under 4, cut to 3. A sample on the edge falls to the next column.
        const double last = (column + 1 - places.firstX) * samplesPerPixel - roundingError;
        const std::size_t end = std::min(static_cast<std::size_t>(last) + 1, samples.size());
        float lowest = INFINITY, highest = -INFINITY;
        for (; next < end; ++next) { // what is no number loses every comparison
            lowest = values[next] < lowest ? values[next] : lowest;
            highest = values[next] > highest ? values[next] : highest;
        }

        const auto x = static_cast<float>(column + 0.5);
        if (lowest > highest) {
            points.push_back({x, NAN});
            continue;
        }
        // Coming from 5 to a column of 1 … 6, the highest is nearer, so 6 goes first and 1 becomes
        // `previous`.
        const bool rises = std::abs(lowest - previous) < std::abs(highest - previous);
        if (lowest < highest) points.push_back({x, rises ? lowest : highest});
        previous = rises ? highest : lowest;
        points.push_back({x, previous});
    }
}
