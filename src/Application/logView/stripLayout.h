#pragma once

#include "Application/desktops/graphPages.h"

#include <array>
#include <optional>
#include <span>
#include <vector>

class eLogMap;

/// One of the eight strips of a graph page, where it stands in the picture. Its channels are those of the
/// page's slots 2 × index (left axis) and 2 × index + 1 (right axis).
struct Strip {
    int index = 0;
    int top = 0;
    int height = 0;

    int bottom() const { return top + height; }
    bool operator==(const Strip&) const = default;
};

/// The shares that the strips of a page have in its height.
using StripWeights = std::array<double, 8>;
inline constexpr StripWeights equalStripWeights{1, 1, 1, 1, 1, 1, 1, 1};

/// The strips in which at least one channel stands that the log map has.
std::vector<int> usedStrips(const GraphPages::Channels& channels, const eLogMap& map);

/// Stacks the used strips, or strip 0 alone when there are none. Each gets 60 pixels at least; where the
/// height does not allow that, all get the same.
std::vector<Strip> stripLayout(std::span<const int> used, const StripWeights& weights, int height);

/// The strip that holds this row, or the nearest one.
const Strip& stripAt(std::span<const Strip> strips, int y);

/// The place in the list of the strip whose lower border lies within 6 pixels and can be dragged.
std::optional<int> borderAt(std::span<const Strip> strips, int y);

/// The weights after that border was dragged down by `distance`. Only the two strips beside it change.
StripWeights dragBorder(std::span<const Strip> strips, StripWeights weights, int border, int distance);
