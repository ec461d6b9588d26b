#include "Application/autotune/veProposal.h"

#include "Application/tables/tableSnapshot.h"
#include "Foundation/helpers/hugePages.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

namespace {

/// Where a value stands on an axis, counted in breakpoints: 2.25 is a quarter of the way behind the third.
/// Negative outside the axis.
float placeOn(const std::vector<double>& bins, double value) {
    if (!(value >= bins.front() && value <= bins.back())) return -1;
    // Counting is faster than searching so few: the processor has nothing to guess.
    const auto next = std::ranges::count_if(bins, [=](double bin) { return bin < value; });
    const double behind = bins[next] - value;
    return behind == 0 ? float(next) : float(next - behind / (bins[next] - bins[next - 1]));
}

/// 1 on the cell's breakpoint, 0 on its neighbours': the share that the cell has in the value there, too.
float nearness(float place, int index) {
    return 1 - std::abs(place - float(index));
}

/// A sample as one cell hears it.
struct Vote {
    float correction;
    float weight;
    float lambdaTarget;
    float measuredLambda;
};

class CellSums {
public:
    /// Without a branch, since the processor could not guess which votes count.
    void add(const Vote& vote, bool counts = true) {
        const auto share = float(counts);
        m_correction += share * vote.weight * vote.correction;
        m_weight += share * vote.weight;
        m_measured += share * vote.measuredLambda;
        m_target += share * vote.lambdaTarget;
        m_used += counts;
    }

    CellProposal proposal(double present) const {
        const int presentTenths = int(std::lround(present * 10));
        if (m_weight <= 3) return {.proposedVe = presentTenths};
        const double mean = (m_correction + 1) / (m_weight + 1);
        const int proposed = int(std::lround((mean * 0.9 + 0.1) * present * 10));
        return {.proposedVe = proposed,
                .veDifference = proposed - presentTenths,
                .measuredLambda = int(std::lround(m_measured * 1000 / m_used)),
                .lambdaDifference = int(std::lround((m_target - m_measured) * 1000 / m_used)),
                .sampleCount = m_used};
    }

private:
    int m_used = 0;
    double m_correction = 0;
    double m_weight = 0;
    double m_measured = 0;
    double m_target = 0;
};

/// Sums up a cell's votes without their lowest and their highest tenth.
///
/// Sorting hours of samples would take longer than all the rest. So the votes are first counted by classes of
/// 0.4 %, and only those of the two classes in which the tenths end are kept and compared.
template <typename ForEachVote>
CellSums sumWithoutExtremes(ForEachVote forEachVote) {
    constexpr int classes = 512;
    const auto classOf = [](const Vote& vote) {
        return int(std::clamp(256 * vote.correction, 0.F, classes - 1.F));
    };
    std::array<int, classes> counts{};
    forEachVote([&](const Vote& vote) { ++counts[classOf(vote)]; });
    int tooLow = std::accumulate(counts.begin(), counts.end(), 0) / 10, tooHigh = tooLow;
    int low = 0, high = classes - 1;
    while (low < high && counts[low] <= tooLow)
        tooLow -= counts[low++];
    while (low < high && counts[high] <= tooHigh)
        tooHigh -= counts[high--];

    CellSums sums;
    std::vector<Vote> onEdges;
    forEachVote([&](const Vote& vote) {
        const int itsClass = classOf(vote);
        sums.add(vote, itsClass > low && itsClass < high);
        if (itsClass == low || itsClass == high) onEdges.push_back(vote);
    });
    const auto first = onEdges.begin() + tooLow, last = onEdges.end() - tooHigh;
    std::ranges::nth_element(onEdges, first, {}, &Vote::correction);
    std::ranges::nth_element(first, last, onEdges.end(), {}, &Vote::correction);
    std::for_each(first, last, [&](const Vote& vote) { sums.add(vote); });
    return sums;
}

/// A sample over the table.
struct Correction {
    float column;
    float row;
    float factor; ///< of the present values around it
    float lambdaTarget;
    float measuredLambda;
};

/// Corrections by where they lie: on a breakpoint or between two, along either axis. What a cell hears then
/// stands in a few places, one behind the other.
class SortedCorrections {
public:
    SortedCorrections(const eTableSnapshot& table, std::span<const Correction> corrections)
        : m_columns(2 * int(table.xBreakpoints.size()) - 1), m_rows(2 * int(table.yBreakpoints.size()) - 1),
          m_ends(m_columns * m_rows + 1), m_sorted(corrections.size()) {
        for (const Correction& correction : corrections)
            ++m_ends[placeOf(correction) + 1];
        std::partial_sum(m_ends.begin(), m_ends.end(), m_ends.begin());
        for (const Correction& correction : corrections)
            m_sorted[m_ends[placeOf(correction)]++] = correction;
    }

    /// What a cell hears: all up to its neighbours' breakpoints.
    template <typename Use>
    void forEachVote(int x, int y, Use use) const {
        const int left = std::max(2 * x - 2, 0), right = std::min(2 * x + 2, m_columns - 1);
        for (int row = std::max(2 * y - 2, 0); row <= std::min(2 * y + 2, m_rows - 1); ++row)
            for (int i = startOf(left + row * m_columns); i < m_ends[right + row * m_columns]; ++i)
                use(Vote{m_sorted[i].factor, nearness(m_sorted[i].column, x) * nearness(m_sorted[i].row, y),
                         m_sorted[i].lambdaTarget, m_sorted[i].measuredLambda});
    }

private:
    static int alongAxis(float place) { return 2 * int(place) + (place > float(int(place))); }
    int placeOf(const Correction& correction) const {
        return alongAxis(correction.column) + alongAxis(correction.row) * m_columns;
    }
    int startOf(int place) const { return place == 0 ? 0 : m_ends[place - 1]; }

    int m_columns;
    int m_rows;
    std::vector<int> m_ends; ///< of each place
    HugeVector<Correction> m_sorted;
};

/// What the table gives between its cells.
double valueAt(float column, float row, const eTableSnapshot& table) {
    const int width = int(table.xBreakpoints.size()), x = int(column), y = int(row);
    const double right = column - float(x), up = row - float(y);
    const double* const cell = &table.cells[x + y * width];
    const double* const above = up > 0 ? cell + width : cell;
    const int next = right > 0;
    return (cell[0] * (1 - right) + cell[next] * right) * (1 - up) +
           (above[0] * (1 - right) + above[next] * right) * up;
}

} // namespace

std::vector<CellProposal> proposeVe(const eTableSnapshot& table, std::span<const eAutotuneSample> samples) {
    HugeVector<Correction> corrections;
    corrections.reserve(samples.size());
    for (const eAutotuneSample& sample : samples) {
        const float column = placeOn(table.xBreakpoints, sample.load),
                    row = placeOn(table.yBreakpoints, sample.rpm);
        if (column < 0 || row < 0) continue;
        const double present = valueAt(column, row, table);
        if (present <= 0) continue;
        corrections.push_back(
            {column, row, float(sample.wantedVe / present), sample.lambdaTarget, sample.measuredLambda});
    }

    std::vector<CellProposal> proposals;
    const SortedCorrections sorted(table, corrections);
    const int width = int(table.xBreakpoints.size());
    for (int i = 0; i < std::ssize(table.cells); ++i) {
        const CellSums sums =
            sumWithoutExtremes([&](auto use) { sorted.forEachVote(i % width, i / width, use); });
        proposals.push_back(sums.proposal(table.cells[i]));
    }
    return proposals;
}
