#pragma once

#include "Application/autotune/logSamples.h"

#include <span>
#include <vector>

struct eTableSnapshot;

/// What a log says about one cell of the VE table. Without enough data it proposes the cell as it is, and all
/// else is 0.
struct CellProposal {
    int proposedVe = 0;       ///< tenths of a percent
    int veDifference = 0;     ///< proposed − present, likewise
    int measuredLambda = 0;   ///< thousandths
    int lambdaDifference = 0; ///< target − measured, likewise
    int sampleCount = 0;

    bool hasData() const { return sampleCount > 0; }
    bool operator==(const CellProposal&) const = default;
};

/// Proposes a value for every cell of a VE table (percent, load along x, engine speed along y), row by row.
///
/// What a sample asks for is compared with what the table gives at the sample's own point, and this
/// correction is what the cells around it hear. So a log on target proposes nothing, and slopes keep their
/// shape.
///
/// A cell hears the corrections up to its neighbours' breakpoints, the nearer the louder, without the highest
/// and the lowest tenth of them. Its present value counts as one more sample, and for a tenth of the result.
/// It takes more than three samples right on the cell, or their worth, to propose anything.
std::vector<CellProposal> proposeVe(const eTableSnapshot& table, std::span<const eAutotuneSample> samples);
