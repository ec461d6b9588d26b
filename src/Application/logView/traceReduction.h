#pragma once

#include "Application/plot/pixelBuffer.h"

#include <span>
#include <vector>

/// Where the samples of a trace stand: sample i at `firstX` + i × `step` pixels.
struct SamplePlaces {
    double firstX = 0;
    double step = 1;

    double xOf(std::size_t sample) const { return firstX + sample * step; }
    /// More than two samples share a pixel.
    bool isDense() const { return step < 0.5; }
};

/// The points of a trace's line, as (x, value); one whose value is no number is a gap.
///
/// Dense samples are reduced to the lowest and the highest of each pixel column, so no peak is lost and the
/// drawing costs the same at any zoom. Of the two, the one nearer to the point before goes first. A column is
/// a gap when it has no value at all.
void reduceTrace(std::span<const float> samples, const SamplePlaces& places, std::vector<PlotPoint>& points);
