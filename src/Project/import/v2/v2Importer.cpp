/*
 * Writes tables of the new project from those of the old one, in two main ways. Tables of equal
 * size are copied cell by cell. Curves and maps on other axes are resampled: the new axis is
 * settled first, then each of its points is located on the old axis and the old cells around it
 * are blended. Bad axes abort the import, whereas a size mismatch in a plain copy only gives a
 * warning.
 */
#include "Project/import/v2/v2Importer.h"

#include "Foundation/texts/textNames.h"

#include <cmath>

namespace {

/// Point `i` of `count` that are spread evenly over the points of an old curve, by their places and not by
/// their values.
float interpolateAxis(const eMemoryMapTblEntry& old, int i, int count) {
    // The place runs from 0 to old.width - 1: with 9 old points and 5 new ones, point 1 lies at 8
    // × 1/4 = 2, exactly on an old point. A single new point takes the first old one, since the
    // division would be by zero.
    return cellBetween(old, count > 1 ? (old.width - 1) * (float(i) / (count - 1)) : 0);
}

void spreadOver(eMemoryMapTblEntry& table, const eMemoryMapTblEntry& old) {
    for (int i = 0; i < table.width; ++i)
        table.setCellValue(i, 0, interpolateAxis(old, i, table.width));
}

/// An axis of the old project, and the one of the new project that it becomes, with the cells along each.
void checkAxes(const eMemoryMapTblEntry& from, int fromCells, const eMemoryMapTblEntry& to, int toCells) {
    // Interpolation needs at least two points. The old cells must match their axis exactly, but
    // the new table may be longer than its axis; the cells beyond it are then not written.
    if (from.width < 2 || to.width < 2 || fromCells != from.width || toCells < to.width)
        throwImportError(Text::v2TableDimensionsInvalid);
    if (!isIncreasing(from)) throwImportError(Text::v2AxisNotIncreasing);
}

} // namespace

void eProjectImporter::valueRefused(const eMemoryMapEntry& variable, int wanted, int nearest) {
    // A limited number still means much the same. Another item of a list does not.
    if (!variable.values.empty())
        addWarning(wxString::Format("%s: V3 has no choice %d. It was set to \"%s\".\n", variable.name, wanted,
                                    variable.getValueText(nearest)));
}

// Only words the report. The callers write the cells in either case, so for a table that the file
// lacks they pass on what the source map holds.
void eProjectImporter::reportTable(const wxString& label, const eMemoryMapTblEntry& from) {
    if (hasInFile(from))
        addReport("Table " + label + " imported\n");
    else
        addWarning("Table " + label + " is missing in the V2 project. Please check it.\n");
}

void eProjectImporter::copyTables(std::initializer_list<TableCopy> tables) {
    for (const TableCopy& copy : tables)
        copyTable(copy);
}

void eProjectImporter::copyTable(const TableCopy& copy) {
    const eMemoryMapTblEntry& from = sourceTable(copy.from);
    eMemoryMapTblEntry& to = destTable(copy.to);
    // After the warning, a curve of one row is still spread over the new points by place. A table
    // with more rows keeps the cells that the new project already had.
    if (from.width != to.width || from.height != to.height) {
        addWarning("Table " + from.name + " could not be imported due to size mismatch\n");
        if (from.height == 1 && to.height == 1)
            for (int i = 0; i < to.width; ++i)
                to.setCellValue(i, 0, interpolateAxis(from, i, to.width) + copy.offset);
        return;
    }
    reportTable(from.name, from);
    forEachCell(to, [&](int x, int y) {
        // The offset counts in the units of the form that is copied: raw numbers here, scaled
        // values below.
        if (copy.isRaw)
            to.setRawCell(x, y, from.getRawCell(x, y) + copy.offset);
        else
            to.setCellValue(x, y, from.getCellValue(x, y) + copy.offset);
    });
}

void eProjectImporter::fillTable(const wxString& name, int raw) {
    eMemoryMapTblEntry& table = destTable(name);
    forEachCell(table, [&](int x, int y) { table.setRawCell(x, y, raw); });
}

void eProjectImporter::copyTwoPointCurve(const wxString& values, const wxString& axis, int secondPoint) {
    // Axis and values are read at the same column, so each point stays a matching pair: with
    // secondPoint 3, the old columns 0 and 3 become columns 0 and 1.
    for (const wxString& name : {axis, values}) {
        destTable(name).setRawCell(0, 0, sourceTable(name).getRawCell(0, 0));
        destTable(name).setRawCell(1, 0, sourceTable(name).getRawCell(secondPoint, 0));
    }
}

void eProjectImporter::repeatCurveInRows(const wxString& label, const wxString& name) {
    const eMemoryMapTblEntry& from = sourceTable(name);
    eMemoryMapTblEntry& to = destTable(name);
    forEachCell(to, [&](int x, int y) {
        // Columns beyond the end of the old curve keep their cells.
        if (x < from.width) to.setRawCell(x, y, from.getRawCell(x, 0));
    });
    reportTable(label, from);
}

void eProjectImporter::convertTableWithAxes(const CurveRule& rule) {
    const eMemoryMapTblEntry &from = sourceTable(rule.from), &fromAxis = sourceTable(rule.fromAxis);
    eMemoryMapTblEntry &to = destTable(rule.to), &toAxis = destTable(rule.toAxis);
    checkAxes(fromAxis, from.width, toAxis, to.width);
    if (!rule.keepsAxis) spreadOver(toAxis, fromAxis);
    // Tested after the spreading, so that it covers the axis as it is finally stored, whether
    // spread or kept.
    if (!isIncreasing(toAxis)) throwImportError(Text::v3AxisNotIncreasing);

    for (int i = 0; i < toAxis.width; ++i) {
        // For old points 1000 and 2000 with the values 10 and 20, a new point at 1500 gets 15,
        // plus the offset.
        const AxisSegment at = axisPosition(toAxis.getCellValue(i, 0), fromAxis).withinAxis();
        to.setCellValue(i, 0,
                        at.between(from.getCellValue(at.index, 0), from.getCellValue(at.index + 1, 0)) +
                            rule.offset);
    }
    reportTable(rule.label, from);
}

void eProjectImporter::convertTableScaled(const MapRule& rule) {
    const eMemoryMapTblEntry& from = sourceTable(rule.from.cells);
    const eMemoryMapTblEntry &fromX = sourceTable(rule.from.xAxis), &fromY = sourceTable(rule.from.yAxis);
    eMemoryMapTblEntry& to = destTable(rule.to.cells);
    eMemoryMapTblEntry &toX = destTable(rule.to.xAxis), &toY = destTable(rule.to.yAxis);
    checkAxes(fromX, from.width, toX, to.width);
    checkAxes(fromY, from.height, toY, to.height);
    // The offset shifts only the stored axis; the lookup below takes it off again. With an offset
    // of 100, the old point 20 is written as 120, and 120 - 100 finds 20 again.
    for (int i = 0; i < toX.width; ++i)
        toX.setCellValue(i, 0, interpolateAxis(fromX, i, toX.width) + rule.xAxisOffset);
    spreadOver(toY, fromY);

    for (int y = 0; y < toY.width; ++y) {
        const AxisSegment row = axisPosition(toY.getCellValue(y, 0), fromY);
        for (int x = 0; x < toX.width; ++x) {
            const AxisSegment column = axisPosition(toX.getCellValue(x, 0) - rule.xAxisOffset, fromX);
            const auto inRow = [&](int r) {
                return column.between(from.getRawCell(column.index, r), from.getRawCell(column.index + 1, r));
            };
            // Blends along X in two neighbouring rows, then between them. Halfway both ways, the
            // rows 100, 200 and 300, 400 give 150 and 350, then 250; a scale of 0.5 makes it 125.
            const float raw = row.between(inRow(row.index), inRow(row.index + 1)) * rule.scale;
            // The clamp keeps the rounded number well inside the range of int. The offset is added
            // afterwards, so it is not scaled.
            to.setRawCell(x, y, static_cast<int>(std::lround(std::clamp(raw, -1e6f, 1e6f))) + rule.offset);
        }
    }
    reportTable(rule.label, from);
}
