/*
 * Presents one table as the columns and rows of the screen. A refresh picks the axes, decides
 * whether the table is turned, and caches what the other methods rely on: breakpoints, live
 * channels, the conditions of use and the range of the cells. Cells of the view are translated
 * before they reach the table, which keeps its own order. For the operating point, values of a log
 * frame are placed on the cached breakpoints. Storing a cell leaves the cached range as it is
 * until the next refresh.
 */
#include "Application/tables/tableModel.h"

#include "Application/configTree/treeNodes.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisPosition.h"
#include "Application/tables/tableSnapshot.h"
#include "Application/tables/windowClass.h"
#include "Foundation/settings/appSettings.h"

#include <algorithm>
#include <cmath>

eTable3DCfg::eTable3DCfg(const eParamBlock& node, eMemoryMapTblEntry& table, eMemoryMap& map,
                         LiveData& liveData)
    : m_node(node), m_table(table), m_map(map), m_liveData(liveData) {
    refresh();
}

bool eTable3DCfg::refresh() {
    selectAxesFromVariables(m_node, m_map);
    TableAxes axes = axesOf(m_node, m_map);
    // A table without a Y axis is not turned.
    const bool turned = axes.y && appSettings().loadOnYAxis && turnsWithLoad(m_node.wndClass);
    if (turned) std::swap(axes.x, axes.y);
    const bool changed = axes != m_axes || turned != m_turned;
    // Both are set before the scales, which take their axis and their number of breakpoints from
    // them.
    m_axes = axes;
    m_turned = turned;
    m_x = scaleOf(TableSide::x);
    m_y = scaleOf(TableSide::y);
    m_use = {m_table.name, m_map, m_liveData.liveMap};
    updateMinMax();
    return changed;
}

eTable3DCfg::Scale eTable3DCfg::scaleOf(TableSide side) const {
    const eMemoryMapTblEntry* entry = axis(side);
    Scale scale;
    scale.breakpoints = breakpointsOf(entry, side == TableSide::x ? getColumnCount() : getRowCount());
    if (!entry) return scale;
    // Where there is a rotary switch, its channel takes the place of the quantity that the axis
    // names.
    const wxString rotarySwitch = rotarySwitchChannel(m_node, m_map);
    scale.channel = m_liveData.liveMap.findChannel(rotarySwitch.empty() ? entry->logdep : rotarySwitch);
    return scale;
}

int eTable3DCfg::getColumnCount() const {
    return m_turned ? m_table.height : m_table.width;
}

int eTable3DCfg::getRowCount() const {
    return m_turned ? m_table.width : m_table.height;
}

float eTable3DCfg::getValue(TableCell cell, bool display) const {
    const auto [x, y] = tableCell(cell);
    return m_table.getCellValue(x, y, display);
}

void eTable3DCfg::setValue(TableCell cell, float value, bool display) {
    const auto [x, y] = tableCell(cell);
    m_table.setCellValue(x, y, display ? m_table.fromDisplayUnits(value) : value);
}

int eTable3DCfg::compareCellWithReference(TableCell cell) const {
    const auto [x, y] = tableCell(cell);
    return m_table.compareCellWithEcu(x, y);
}

void eTable3DCfg::updateMinMax() {
    m_minValue = m_maxValue = getValue({0, 0});
    for (int y = 0; y < m_table.height; ++y)
        for (int x = 0; x < m_table.width; ++x) {
            const float value = m_table.getCellValue(x, y);
            m_minValue = std::min(m_minValue, value);
            m_maxValue = std::max(m_maxValue, value);
        }
    // Keeps the range above 0, since getValueFraction divides by it: a table full of 50 gets 50 to
    // 51.
    if (m_minValue == m_maxValue) m_maxValue = m_minValue + 1;
}

float eTable3DCfg::getColourFraction(TableCell cell) const {
    const bool isCurve = getRowCount() == 1;
    const float definedSpan = std::abs(m_table.getMaxDisplay() - m_table.getMinDisplay());
    const float low = isCurve ? m_table.getMinDisplay() : m_table.toDisplayUnits(m_minValue);
    const float high = isCurve ? m_table.getMaxDisplay() : m_table.toDisplayUnits(m_maxValue);
    // Small differences are no reason for loud colours.
    const float leastSpan = autotuneView ? 2 * (high - low) : definedSpan / 10;
    // In a surface with a defined range of 200 the least span is 20, so cells from 50 to 54 reach
    // no further than 4 / 20 = 0.2. Under autotune the span is doubled, and the largest cell ends
    // at 0.5.
    const float span = std::max(high - low, leastSpan);
    return span > 0 ? (getValue(cell, true) - low) / span : 0;
}

float eTable3DCfg::getValueFraction(TableCell cell) const {
    // Outside autotune the full height stands for twenty steps or more, so that a nearly flat
    // table looks flat: a cell five steps above the lowest rises by a quarter.
    const float leastSpan = std::abs(m_table.fromRaw(float(m_table.step))) * (autotuneView ? 0.1F : 20);
    float span = m_maxValue - m_minValue;
    // A table whose whole permitted range is no larger than that goes by its cells alone.
    if (m_table.getMaxValue() - m_table.getMinValue() > leastSpan) span = std::max(span, leastSpan);
    return (getValue(cell) - m_minValue) / span;
}

float eTable3DCfg::getBin(TableSide side, int index, bool display) const {
    const eMemoryMapTblEntry* entry = axis(side);
    return entry ? entry->getCellValue(index, 0, display) : 0;
}

float eTable3DCfg::getBinFraction(TableSide side, int index) const {
    const std::vector<double>& bins = breakpoints(side);
    // A single breakpoint or a falling axis gives 0. Of 500, 1000 and 3000, the middle one lies at
    // 500 / 2500 = 0.2.
    const double span = bins.back() - bins.front();
    return span > 0 ? float((bins[index] - bins.front()) / span) : 0;
}

wxString eTable3DCfg::reasonToRest() const {
    return m_use.reasonToRest(m_liveData.hasValues() ? &m_liveData.shownFrame() : nullptr);
}

std::optional<OperatingPoint> eTable3DCfg::operatingPoint() const {
    if (!m_liveData.hasValues()) return std::nullopt;
    return operatingPoint(m_liveData.shownFrame());
}

std::optional<OperatingPoint> eTable3DCfg::operatingPoint(const eLogFrame& frame) const {
    const auto x = placeOn(TableSide::x, frame);
    // A curve has one row, so its point needs no Y channel.
    const auto y = getRowCount() > 1 ? placeOn(TableSide::y, frame) : 0;
    if (!x || !y) return std::nullopt;
    return OperatingPoint{*x, *y};
}

std::optional<double> eTable3DCfg::placeOn(TableSide side, const eLogFrame& frame) const {
    const Scale& scale = side == TableSide::x ? m_x : m_y;
    if (!scale.channel || m_use.rests(frame)) return std::nullopt;
    const float value = scale.channel->valueIn(frame, false);
    // NaN and infinity have no place on the axis.
    if (!std::isfinite(value)) return std::nullopt;
    const AxisPosition position = positionOn(scale.breakpoints, value);
    return position.index + position.fraction;
}

bool eTable3DCfg::isCellApplied(TableCell cell) const {
    return marks && hasMark(marks->applied, cell);
}

bool eTable3DCfg::isCellWithoutData(TableCell cell) const {
    return marks && hasMark(marks->withoutData, cell);
}

bool eTable3DCfg::hasMark(const std::vector<bool>& marked, TableCell cell) const {
    const auto [x, y] = tableCell(cell);
    // Marks are stored in the table's order: cell (3, 1) of a turned view is (1, 3) in the table
    // and, with 16 columns, mark 1 + 3 · 16 = 49. Cells beyond the end of the marks count as
    // unmarked.
    const std::size_t index = x + std::size_t(y) * m_table.width;
    return index < marked.size() && marked[index];
}
