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

/// The cells along one axis that hear a place: the two around it, or the one that it lies on with both its
/// neighbours.
struct Hearers {
    int first;
    int last;

    Hearers(float place, int cells)
        : first(std::max(int(std::ceil(place)) - 1, 0)), last(std::min(int(place) + 1, cells - 1)) {}
};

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
    void add(const Vote& vote) {
        m_correction += vote.weight * vote.correction;
        m_weight += vote.weight;
        m_measured += vote.measuredLambda;
        m_target += vote.lambdaTarget;
        ++m_used;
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
class TrimmedSums {
public:
    static int classOf(float correction) { return int(std::clamp(256 * correction, 0.F, classes - 1.F)); }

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
        std::ranges::nth_element(m_onEdges, first, {}, &Vote::correction);
        std::ranges::nth_element(first, last, m_onEdges.end(), {}, &Vote::correction);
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

/// A sample over the table.
struct Correction {
    float column;
    float row;
    float factor; ///< of the present values around it
    float lambdaTarget;
    float measuredLambda;
};

template <typename Use>
void forEachHearer(const Correction& correction, const eTableSnapshot& table, Use use) {
    const int width = int(table.xBreakpoints.size());
    const Hearers columns(correction.column, width), rows(correction.row, int(table.yBreakpoints.size()));
    for (int y = rows.first; y <= rows.last; ++y)
        for (int x = columns.first; x <= columns.last; ++x)
            use(x + y * width, nearness(correction.column, x) * nearness(correction.row, y));
}

} // namespace

VeProposals proposeVe(const eTableSnapshot& table, std::span<const eAutotuneSample> samples) {
    HugeVector<TrimmedSums> cells(table.cells.size());
    HugeVector<Correction> corrections;
    corrections.reserve(samples.size());
    std::size_t othersVe = 0;
    for (const eAutotuneSample& sample : samples) {
        Correction correction{.column = placeOn(table.xBreakpoints, sample.load),
                              .row = placeOn(table.yBreakpoints, sample.rpm),
                              .lambdaTarget = sample.lambdaTarget,
                              .measuredLambda = sample.measuredLambda};
        if (correction.column < 0 || correction.row < 0) continue;
        double present = 0;
        forEachHearer(correction, table,
                      [&](int cell, float weight) { present += weight * table.cells[cell]; });
        if (present <= 0) continue;
        correction.factor = float(sample.wantedVe / present);
        othersVe += std::abs(sample.ve / present - 1) > 0.03;
        const int itsClass = TrimmedSums::classOf(correction.factor);
        forEachHearer(correction, table, [&](int cell, float) { cells[cell].count(itsClass); });
        corrections.push_back(correction);
    }
    std::ranges::for_each(cells, &TrimmedSums::findEdges);
    for (const Correction& correction : corrections) {
        const int itsClass = TrimmedSums::classOf(correction.factor);
        forEachHearer(correction, table, [&](int cell, float weight) {
            cells[cell].add(itsClass,
                            {correction.factor, weight, correction.lambdaTarget, correction.measuredLambda});
        });
    }

    VeProposals proposals{.isFromOtherTable = othersVe > corrections.size() / 2};
    for (std::size_t i = 0; i < cells.size(); ++i)
        proposals.cells.push_back(cells[i].finish().proposal(table.cells[i]));
    return proposals;
}
