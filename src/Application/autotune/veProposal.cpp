#include "Application/autotune/veProposal.h"

#include "Application/tables/tableSnapshot.h"
#include "Foundation/helpers/hugePages.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <numeric>

namespace {

/// The cells along one axis that hear a value: the two around it, or the one that it lies on with both its
/// neighbours. None outside the axis.
struct Hearers {
    static constexpr int most = 3;
    std::int16_t first = 0;
    std::int16_t last = -1;

    Hearers(const std::vector<double>& bins, double value) {
        if (value < bins.front() || value > bins.back()) return;
        // Counting is faster than searching so few: the processor has nothing to guess.
        const auto below = int(std::ranges::count_if(bins, [=](double bin) { return bin < value; }));
        first = std::max(below - 1, 0);
        last = std::min(below + (bins[below] == value), int(bins.size()) - 1);
    }
};

/// 1 on the cell's breakpoint, 0 on its neighbours'.
float nearness(const std::vector<double>& bins, int index, double value) {
    if (value == bins[index]) return 1;
    const double neighbour = bins[value > bins[index] ? index + 1 : index - 1];
    return 1 - float((value - bins[index]) / (neighbour - bins[index]));
}

/// A sample as one cell hears it.
struct Vote {
    float proposedVe;
    float weight;
    float lambdaTarget;
    float measuredLambda;
};

class CellSums {
public:
    void add(const Vote& vote) {
        m_ve += vote.weight * vote.proposedVe;
        m_weight += vote.weight;
        m_measured += vote.measuredLambda;
        m_target += vote.lambdaTarget;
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

    int m_used = 0;
    double m_ve = 0;
    double m_weight = 0;
    double m_measured = 0;
    double m_target = 0;
};

/// Sums up a cell's votes without their lowest and their highest tenth.
///
/// Sorting hours of samples would take longer than all the rest. So the votes are first counted by classes of
/// half a percent, and only those of the two classes in which the tenths end are kept and compared.
class TrimmedSums {
public:
    static int classOf(float ve) { return ve > 0 ? int(std::min(2 * ve, classes - 1.F)) : 0; }

    /// First, for all votes.
    void count(int itsClass) { ++m_counts[itsClass]; }

    /// Then, once.
    void findEdges() {
        m_tooLow = m_tooHigh = std::accumulate(m_counts.begin(), m_counts.end(), 0) / 10;
        while (m_lowEdge < m_highEdge && m_counts[m_lowEdge] <= m_tooLow)
            m_tooLow -= m_counts[m_lowEdge++];
        while (m_lowEdge < m_highEdge && m_counts[m_highEdge] <= m_tooHigh)
            m_tooHigh -= m_counts[m_highEdge--];
    }

    /// Then, for the same votes.
    void add(int itsClass, const Vote& vote) {
        if (itsClass > m_lowEdge && itsClass < m_highEdge)
            m_sums.add(vote);
        else if (itsClass == m_lowEdge || itsClass == m_highEdge)
            m_onEdges.push_back(vote);
    }

    const CellSums& finish() {
        const auto first = m_onEdges.begin() + m_tooLow, last = m_onEdges.end() - m_tooHigh;
        std::ranges::nth_element(m_onEdges, first, {}, &Vote::proposedVe);
        std::ranges::nth_element(first, last, m_onEdges.end(), {}, &Vote::proposedVe);
        std::for_each(first, last, [&](const Vote& vote) { m_sums.add(vote); });
        return m_sums;
    }

private:
    static constexpr int classes = 512;

    CellSums m_sums;
    int m_lowEdge = 0;
    int m_highEdge = classes - 1;
    int m_tooLow = 0; ///< of the votes on the edges
    int m_tooHigh = 0;
    std::vector<Vote> m_onEdges;
    std::array<int, classes> m_counts{};
};

} // namespace

std::vector<CellProposal> proposeVe(const eTableSnapshot& table, std::span<const eAutotuneSample> samples) {
    const std::vector<double>&loads = table.xBreakpoints, &speeds = table.yBreakpoints;
    HugeVector<TrimmedSums> cells(table.cells.size());
    HugeVector<std::pair<Hearers, Hearers>> hearers;
    hearers.reserve(samples.size());
    for (const eAutotuneSample& sample : samples)
        hearers.emplace_back(Hearers(loads, sample.load), Hearers(speeds, sample.rpm));
    for (auto next = hearers.begin(); const eAutotuneSample& sample : samples) {
        const int itsClass = TrimmedSums::classOf(sample.proposedVe);
        const auto [columns, rows] = *next++;
        for (int y = rows.first; y <= rows.last; ++y)
            for (int x = columns.first; x <= columns.last; ++x)
                cells[x + y * loads.size()].count(itsClass);
    }
    std::ranges::for_each(cells, &TrimmedSums::findEdges);
    for (auto next = hearers.begin(); const eAutotuneSample& sample : samples) {
        const int itsClass = TrimmedSums::classOf(sample.proposedVe);
        const auto [columns, rows] = *next++;
        std::array<float, Hearers::most> alongLoad;
        for (int x = columns.first; x <= columns.last; ++x)
            alongLoad[x - columns.first] = nearness(loads, x, sample.load);
        for (int y = rows.first; y <= rows.last; ++y) {
            const float alongSpeed = nearness(speeds, y, sample.rpm);
            for (int x = columns.first; x <= columns.last; ++x)
                cells[x + y * loads.size()].add(itsClass,
                                                {sample.proposedVe, alongSpeed * alongLoad[x - columns.first],
                                                 sample.lambdaTarget, sample.measuredLambda});
        }
    }

    std::vector<CellProposal> proposals;
    for (std::size_t i = 0; i < cells.size(); ++i)
        proposals.push_back(cells[i].finish().proposal(table.cells[i]));
    return proposals;
}
