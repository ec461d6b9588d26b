#include "Project/values/tableRefit.h"

#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/tableSnapshot.h"
#include "Project/values/cellTokens.h"
#include "Project/values/variableText.h"
#include "Project/values/versionConversions.h"

#include <wx/xml/xml.h>

#include <algorithm>
#include <cmath>

struct TableRefit::SavedTable {
    wxString name;
    int width = 0;
    int height = 0;
    std::vector<int> cells;

    int cell(int x, int y) const { return cells[x + y * width]; }
};

namespace {

/// Cuts towards zero. A number that only the rounding of fractions keeps below a whole one counts as that.
int cut(double value) {
    return int(value + std::copysign(1e-6, value));
}

/// The breakpoints go on in steps of 1 behind the saved ones.
void continueAxis(eMemoryMapTblEntry& axis, const std::vector<int>& saved) {
    const int count = int(saved.size());
    for (int x = 0; x < axis.width; ++x)
        axis.setRawCell(x, 0, x < count ? saved[x] : saved.back() + x - count + 1);
}

/// Where one of a few breakpoints stands when there are more.
int placeAmong(int more, int index, int few) {
    return few > 1 ? index * (more - 1) / (few - 1) : 0;
}

/// A longer axis keeps the breakpoints and gets new ones between them. A shorter one leaves the same ones out
/// again, so that the way to another version and back changes nothing.
void stretchAxis(eMemoryMapTblEntry& axis, const std::vector<int>& saved) {
    const int count = int(saved.size());
    if (axis.width <= count || count == 1) {
        for (int x = 0; x < axis.width; ++x)
            axis.setRawCell(x, 0, saved[placeAmong(count, x, axis.width)]);
        return;
    }
    for (int i = 0; i + 1 < count; ++i) {
        const int first = placeAmong(axis.width, i, count), next = placeAmong(axis.width, i + 1, count);
        for (int x = first; x <= next; ++x)
            axis.setRawCell(x, 0, cut(std::lerp(saved[i], saved[i + 1], double(x - first) / (next - first))));
    }
}

/// Each cell of the shorter axis takes every second cell of the longer one.
void halveAxis(const eMemoryMapTblEntry* longer, eMemoryMapTblEntry* shorter, int count) {
    for (int x = 0; longer && shorter && x < count; ++x)
        shorter->setRawCell(x, 0, longer->getRawCell(2 * x, 0));
}

} // namespace

/// Nothing for dimensions that no table has.
std::optional<TableRefit::SavedTable> TableRefit::read(const wxXmlNode& element) const {
    constexpr int largestDimension = 64;
    const auto width = decimalInteger(element.GetAttribute("width", "1"));
    const auto height = decimalInteger(element.GetAttribute("height", "1"));
    if (!width || !height || std::min(*width, *height) < 1 || std::max(*width, *height) > largestDimension)
        return std::nullopt;
    SavedTable table{element.GetAttribute("name"), *width, *height, {}};
    if (table.name == "afrTable" || table.name == "afrTable2") table.name.Replace("afr", "lambda");
    const NumberConversion convert(table.name, m_savedVersion, m_map.firmwareVersion());
    CellTokens tokens(element.GetAttribute("data"));
    table.cells.resize(*width * *height);
    std::ranges::generate(table.cells, [&] { return convert(tokens.next()); });
    return table;
}

bool TableRefit::convertTableLayouts(const wxXmlNode& element) {
    const auto saved = read(element);
    eMemoryMapTblEntry* const table = saved ? m_map.getTable(saved->name) : nullptr;
    if (!table) return false;
    if (!table->isAxis) {
        if (!m_map.getTable(table->xBins)) return false;
        m_deferred.push_back(&element);
        return true;
    }
    m_oldAxes.emplace(table, saved->cells);
    if (table->reinterpolationType == 1)
        continueAxis(*table, saved->cells);
    else
        stretchAxis(*table, saved->cells);
    return true;
}

void TableRefit::fitDeferred() {
    for (const wxXmlNode* element : m_deferred) {
        const auto saved = read(*element);
        fitTable(*saved, *m_map.getTable(saved->name));
    }
}

void TableRefit::fitTable(const SavedTable& saved, eMemoryMapTblEntry& table) {
    if (saved.name == "dsgBlipLevel" && saved.width == 5 && saved.height == 6 && table.width == 5 &&
        table.height == 7) {
        for (int y = 0; y < table.height; ++y)
            for (int x = 0; x < table.width; ++x)
                table.setRawCell(x, y, saved.cell(x, std::min(y, saved.height - 1)));
    } else if (saved.name == "idleDCREF" && saved.height == 1) {
        fitIdleReference(saved, table);
    } else {
        fitOverAxes(saved, table, m_map.getTable(table.xBins), m_map.getTable(table.yBins));
        if (saved.name.StartsWith("lambdaTable") && saved.width == 16 && saved.height == 20)
            takeEverySecondCell(saved, table);
    }
}

/// Fills the table with the saved surface over these axes, looked up at the table's own breakpoints.
void TableRefit::fitOverAxes(const SavedTable& saved, eMemoryMapTblEntry& table,
                             const eMemoryMapTblEntry* oldX, const eMemoryMapTblEntry* oldY) {
    eTableSnapshot snapshot(oldBreakpoints(oldX, saved.width), oldBreakpoints(oldY, saved.height));
    for (std::size_t y = 0; y < snapshot.yBreakpoints.size(); ++y)
        for (std::size_t x = 0; x < snapshot.xBreakpoints.size(); ++x)
            snapshot.cell(int(x), int(y)) = saved.cell(int(x), int(y));
    const eMemoryMapTblEntry* const xAxis = m_map.getTable(table.xBins);
    const eMemoryMapTblEntry* const yAxis = m_map.getTable(table.yBins);
    for (int y = 0; y < table.height; ++y) {
        const double row = yAxis ? yAxis->getRawCell(y, 0) : 0;
        for (int x = 0; x < table.width; ++x)
            table.setRawCell(x, y, cut(snapshot.snapshotLookup(xAxis->getRawCell(x, 0), row)));
    }
}

/// The idle valve's reference was a curve over the coolant temperature; now it is a surface over half as many
/// temperatures and the idle speed.
void TableRefit::fitIdleReference(const SavedTable& saved, eMemoryMapTblEntry& table) {
    const eMemoryMapTblEntry* const oldAxis = m_map.getTable("cltBins");
    eMemoryMapTblEntry* const axis = m_map.getTable("cltBins8");
    for (int x = 0; oldAxis && axis && x < std::min(axis->width, oldAxis->width / 2); ++x) {
        const double sum = oldAxis->getRawCell(2 * x, 0) + oldAxis->getRawCell(2 * x + 1, 0);
        axis->setRawCell(x, 0, cut(sum / 2));
    }
    fitOverAxes(saved, table, oldAxis, nullptr);
}

/// The lambda tables went from 16 × 20 cells to 8 × 10, over axes of their own.
void TableRefit::takeEverySecondCell(const SavedTable& saved, eMemoryMapTblEntry& table) {
    constexpr int columns = 8, rows = 10;
    const bool overThrottle =
        m_map.getRawValueByName("alphaNUseMAPForAFR") == 0 && m_map.getRawValueByName("fuelingType") != 0;
    halveAxis(m_map.getTable(overThrottle ? "tpsBins" : "mapBins"),
              m_map.getTable(overThrottle ? "tpsBinsL8" : "mapBinsL8"), columns);
    halveAxis(m_map.getTable("rpmBins"), m_map.getTable("rpmBins10"), rows);
    for (int y = 0; y < rows; ++y)
        for (int x = 0; x < columns; ++x)
            table.setRawCell(x, y, saved.cell(2 * x, 2 * y));
}

/// The breakpoints that the project had on an axis: as many as it has, at most `count`. A table without the
/// axis has a single row.
std::vector<double> TableRefit::oldBreakpoints(const eMemoryMapTblEntry* axis, int count) const {
    if (!axis) return {0};
    std::vector<double> breakpoints;
    const auto old = m_oldAxes.find(axis);
    const int available = old != m_oldAxes.end() ? int(old->second.size()) : axis->width;
    for (int x = 0; x < std::min(count, available); ++x)
        breakpoints.push_back(old != m_oldAxes.end() ? old->second[x] : axis->getRawCell(x, 0));
    return breakpoints;
}
