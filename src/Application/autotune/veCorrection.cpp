/*
 * Judges a sensor reading against its target and turns it into a change of VE cells. Implausible
 * readings leave a cell as it is. The response check works on sums gathered over many corrections,
 * so it needs add calls before it can report anything.
 */
#include "Application/autotune/veCorrection.h"

#include <algorithm>
#include <cmath>

bool Mixture::isPlausible() const {
    // One NaN or infinity spoils the sum, so a single test covers all three numbers. A trim above
    // -100 keeps the VE factor positive.
    return std::isfinite(measured + target + trim) && measured > 0 && target > 0 && trim > -100;
}

bool Mixture::isOnTarget() const {
    constexpr float tolerance = 0.01F;
    return isPlausible() && measured >= target - tolerance && measured <= target + tolerance &&
           std::abs(trim) < 1;
}

float Mixture::error() const {
    return std::max(std::abs(measured / target - 1), std::abs(trim) / 100);
}

void CorrectionResponse::add(float veBefore, float wantedBefore, float ve, float wanted) {
    if (veBefore <= 0 || wantedBefore <= 0 || ve <= 0 || wanted <= 0) return;
    // If a cell rises by 10 % and the wanted VE does too, both logarithms are equal and the whole
    // correction has escaped. With a wanted VE that stays, nothing is added to m_escaped.
    const double corrected = std::log(ve / veBefore);
    m_corrected += corrected * corrected;
    m_escaped += corrected * std::log(wanted / wantedBefore);
    ++m_count;
}

bool CorrectionResponse::isMissing(double noticeable) const {
    return m_corrected > m_count * noticeable * noticeable && m_escaped > 0.8 * m_corrected;
}

std::vector<WeightedCell> cellsAround(OperatingPoint point) {
    const TableCell below{int(point.x), int(point.y)};
    // At x 2.25 and y 3, cell (2, 3) weighs 0.75 and (3, 3) 0.25. Cells of weight 0 are dropped,
    // so a point on the last breakpoint names none beyond it.
    const double along = point.x - below.x, up = point.y - below.y;
    std::vector<WeightedCell> cells;
    for (const TableCell step : {TableCell{0, 0}, {1, 0}, {0, 1}, {1, 1}}) {
        const auto weight = float((step.x ? along : 1 - along) * (step.y ? up : 1 - up));
        if (weight > 0) cells.push_back({{below.x + step.x, below.y + step.y}, weight});
    }
    return cells;
}

float correctedVe(float ve, const Mixture& mixture, float strength) {
    return mixture.isPlausible() ? ve + strength * ve * (mixture.veFactor() - 1) : ve;
}
