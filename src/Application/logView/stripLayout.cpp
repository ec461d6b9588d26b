/*
 * Divides the height of a graph page among its strips and finds strips and borders in the result.
 * usedStrips picks the strips, stripLayout gives them heights and stacks them without gaps from
 * row 0, and stripAt and borderAt search that ordered list. dragBorder turns a moved border into
 * weights for the next stripLayout.
 */
#include "Application/logView/stripLayout.h"

#include "Application/liveData/logMap.h"

#include <algorithm>

namespace {

constexpr int leastHeight = 60;
constexpr int borderReach = 6;

/// Strips whose share is too small get the least height, and the others share what is left.
void shareHeight(std::vector<Strip>& strips, const StripWeights& weights, int height) {
    // The floor keeps the sum above zero even if every weight is zero.
    const auto weightOf = [&](const Strip& strip) { return std::max(weights[strip.index], 0.001); };
    double weight = 0;
    for (const Strip& strip : strips)
        weight += weightOf(strip);
    const auto shareOf = [&](const Strip& strip) {
        return weight > 0 ? static_cast<int>(weightOf(strip) * height / weight + 0.5) : 0;
    };
    const auto give = [&](Strip& strip, int pixels) {
        strip.height = pixels;
        height -= pixels;
        weight -= weightOf(strip);
    };

    // Raising one strip to 60 leaves less for the others, so passes repeat until one raises none.
    // With weights 3, 1, 10 and height 300, the first share is 64 and the second 21, which becomes
    // 60; in the next pass the first is only 55 and becomes 60 too, leaving 180.
    auto open = std::ssize(strips);
    for (auto before = open + 1; open < before;) {
        before = open;
        for (Strip& strip : strips)
            if (strip.height == 0 && shareOf(strip) < leastHeight) {
                give(strip, leastHeight);
                --open;
            }
    }
    // The last open strip takes the whole remainder, so rounding loses no rows: 200 in three equal
    // shares gives 67, 67 and 66.
    for (Strip& strip : strips)
        if (strip.height == 0) give(strip, --open == 0 ? height : std::max(shareOf(strip), leastHeight));
}

} // namespace

std::vector<int> usedStrips(const GraphPages::Channels& channels, const eLogMap& map) {
    std::vector<int> used;
    for (int strip = 0; 2 * strip < std::ssize(channels); ++strip)
        if (map.getChannelIndex(channels[2 * strip]) != noChannel ||
            map.getChannelIndex(channels[2 * strip + 1]) != noChannel)
            used.push_back(strip);
    return used;
}

std::vector<Strip> stripLayout(std::span<const int> used, const StripWeights& weights, int height) {
    std::vector<Strip> strips;
    for (const int index : used)
        strips.push_back({.index = index});
    if (strips.empty()) strips.emplace_back();
    const int count = static_cast<int>(strips.size());
    height = std::max(height, count);

    if (height < count * leastHeight) {
        for (Strip& strip : strips)
            strip.height = height / count;
        strips.back().height += height % count;
    } else {
        shareHeight(strips, weights, height);
    }
    for (int i = 1; i < count; ++i)
        strips[i].top = strips[i - 1].bottom();
    return strips;
}

// The list must not be empty, since rows below the last strip fall back to it.
const Strip& stripAt(std::span<const Strip> strips, int y) {
    const auto found = std::ranges::find_if(strips, [&](const Strip& strip) { return y < strip.bottom(); });
    return found == strips.end() ? strips.back() : *found;
}

std::optional<int> borderAt(std::span<const Strip> strips, int y) {
    for (int i = 0; i + 1 < std::ssize(strips); ++i)
        if (std::abs(y - strips[i].bottom()) <= borderReach) return i;
    return std::nullopt;
}

StripWeights dragBorder(std::span<const Strip> strips, StripWeights weights, int border, int distance) {
    // Pixel heights replace the old weights, so that the two changed below are in the same unit as
    // the others.
    for (const Strip& strip : strips)
        weights[strip.index] = strip.height;
    const Strip &upper = strips[border], &lower = strips[border + 1];
    // Two strips with less than 120 rows together cannot both keep 60; half their sum keeps the
    // limits of the clamp in order.
    const int both = upper.height + lower.height, least = std::min(leastHeight, both / 2);
    weights[upper.index] = std::clamp(upper.height + distance, least, both - least);
    weights[lower.index] = both - weights[upper.index];
    return weights;
}
