#include "Application/autotune/veProposal.h"

#include "Application/tables/tableSnapshot.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace {

/// The cells along one axis that hear a value: the two around it, or the one that it lies on with both its
/// neighbours. None outside the axis.
struct Hearers {
    std::int16_t first = 0;
    std::int16_t last = -1;

    Hearers(const std::vector<double>& bins, double value) {
        if (value < bins.front() || value > bins.back()) return;
        // Counting is faster than searching so few: the processor has nothing to guess.
        int below = 0;
        for (const double bin : bins)
            below += bin < value;
        first = std::int16_t(std::max(below - 1, 0));
        last = std::int16_t(std::min(below + (bins[below] == value), int(bins.size()) - 1));
    }
};

/// 1 on the cell's breakpoint, 0 on its neighbours'.
float nearness(const std::vector<double>& bins, int index, double value) {
    if (value == bins[index]) return 1;
    const double neighbour = bins[value > bins[index] ? index + 1 : index - 1];
    return 1 - float((value - bins[index]) / (neighbour - bins[index]));
}

class CellSums {
public:
    int expected = 0; ///< samples that will be added

    /// Samples come in the order of their proposals.
    void add(const eAutotuneSample& sample, float weight) {
        const int position = m_seen++;
        if (position < expected / 10 || position >= expected - expected / 10) return;
        m_ve += weight * sample.proposedVe;
        m_weight += weight;
        m_measured += sample.measuredLambda;
        m_target += sample.lambdaTarget;
        ++m_used;
    }

    CellProposal proposal(double present) const {
        const int presentTenths = int(std::lround(present * 10));
        if (m_weight <= 3) return {.proposedVe = presentTenths};
        const auto mean = float((m_ve + present) / (m_weight + 1));
        const int proposed = wholePart((mean * 0.9 + present * 0.1) * 10);
        return {.proposedVe = proposed,
                .veDifference = proposed - presentTenths,
                .measuredLambda = wholePart(m_measured * 1000 / m_used),
                .lambdaDifference = wholePart((m_target - m_measured) * 1000 / m_used),
                .sampleCount = m_used};
    }

private:
    /// The log's numbers have single precision: its 0.9 is a little less, and must not become 0.899.
    static int wholePart(double value) { return int(value + std::copysign(1e-3, value)); }

    int m_seen = 0;
    int m_used = 0;
    double m_ve = 0;
    double m_weight = 0;
    double m_measured = 0;
    double m_target = 0;
};

} // namespace

std::vector<CellProposal> proposeVe(const eTableSnapshot& table, std::vector<eAutotuneSample> samples) {
    const std::vector<double>&loads = table.xBreakpoints, &speeds = table.yBreakpoints;
    std::vector<CellSums> sums(table.cells.size());
    std::ranges::sort(samples, {}, &eAutotuneSample::proposedVe);

    std::vector<std::pair<Hearers, Hearers>> hearers;
    hearers.reserve(samples.size());
    for (const eAutotuneSample& sample : samples) {
        const auto& [columns, rows] =
            hearers.emplace_back(Hearers(loads, sample.load), Hearers(speeds, sample.rpm));
        for (int y = rows.first; y <= rows.last; ++y)
            for (int x = columns.first; x <= columns.last; ++x)
                ++sums[x + y * loads.size()].expected;
    }
    for (std::size_t i = 0; i < samples.size(); ++i) {
        const auto& [columns, rows] = hearers[i];
        for (int y = rows.first; y <= rows.last; ++y) {
            const float ofRow = nearness(speeds, y, samples[i].rpm);
            for (int x = columns.first; x <= columns.last; ++x)
                sums[x + y * loads.size()].add(samples[i], ofRow * nearness(loads, x, samples[i].load));
        }
    }

    std::vector<CellProposal> proposals;
    for (std::size_t i = 0; i < sums.size(); ++i)
        proposals.push_back(sums[i].proposal(table.cells[i]));
    return proposals;
}
