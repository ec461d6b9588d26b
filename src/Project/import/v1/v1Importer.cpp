/*
 * Carries tables, axes and coded choices of a first-generation project into the new one, reading
 * old tables as functions and sampling them at the new axes' points. Curves and surfaces go
 * through interpolateSurface, and their results through setCellChecked, which aborts rather than
 * store a value outside the table's limits. They read the destination axes as these stand at that
 * moment, so a caller has to convert an axis before the tables that lie over it. A pressure
 * calibration instead fits a line to the old points and writes its axis and curve together.
 */
#include "Project/import/v1/v1Importer.h"

#include "Foundation/texts/textNames.h"

#include <cmath>

namespace {

// A segment needs two points and rising values, so both are checked at each lookup, before the
// position is worked out.
AxisSegment positionOn(const eMemoryMapTblEntry& axis, float value) {
    if (axis.width < 2) throwImportError(Text::v1AxisTooShort);
    if (!isIncreasing(axis)) throwImportError(Text::v1AxisNotIncreasing);
    return axisPosition(value, axis).withinAxis();
}

struct Line {
    double slope, intercept;

    double at(double x) const { return slope * x + intercept; }
    // The inverse of at(). It divides by the slope, so the caller has to rule out a flat line
    // first.
    double where(double y) const { return (y - intercept) / slope; }
};

/// Points at the curve's limits are saturated, and count only when too few others remain.
Line fitLine(const eMemoryMapTblEntry& curve, const eMemoryMapTblEntry& axis) {
    struct Point {
        double x, y;
    };
    std::vector<Point> all, inside;
    for (int i = 0; i < curve.width; ++i) {
        all.push_back({axis.getCellValue(i, 0), curve.getCellValue(i, 0)});
        // Both comparisons are strict, so a point exactly at a limit counts as saturated. With
        // limits of 0 and 300, a curve of 0, 100, 200, 300 is fitted through 100 and 200 alone.
        if (all.back().y > curve.getMinValue() && all.back().y < curve.getMaxValue())
            inside.push_back(all.back());
    }
    const std::vector<Point>& points = inside.size() >= 2 ? inside : all;

    Point mean{0, 0};
    for (const Point& point : points)
        mean = {mean.x + point.x / points.size(), mean.y + point.y / points.size()};
    double sxx = 0, sxy = 0;
    for (const Point& point : points) {
        sxx += (point.x - mean.x) * (point.x - mean.x);
        sxy += (point.x - mean.x) * (point.y - mean.y);
    }
    // The line passes through the mean point. For (1, 20), (2, 120), (3, 220) the mean is (2,
    // 120), sxx is 2 and sxy is 200, which gives slope 100 and intercept -80. Equal x values would
    // make sxx zero, so the caller checks first that the axis rises and has two points.
    return {sxy / sxx, mean.y - sxy / sxx * mean.x};
}

} // namespace

float interpolateSurface(const TableOverAxes& table, float x, float y) {
    const eMemoryMapTblEntry& cells = table.cells;
    if (cells.width != table.xAxis.width || (table.yAxis && cells.height != table.yAxis->width))
        throwImportError(Text::v1TableAxisMismatch, cells.name);
    const AxisSegment column = positionOn(table.xAxis, x);
    // Reads along x within one row. A surface does this in two neighbouring rows and then goes
    // between the results along y: halfway in both directions, rows of 10, 20 and 30, 40 give 15
    // and 35, then 25.
    const auto inRow = [&](int row) {
        return column.between(cells.getCellValue(column.index, row),
                              cells.getCellValue(column.index + 1, row));
    };
    // A curve ignores y and any rows after the first.
    if (!table.yAxis) return inRow(0);
    const AxisSegment row = positionOn(*table.yAxis, y);
    return row.between(inRow(row.index), inRow(row.index + 1));
}

// The wanted and the nearest value play no part: a refused value ends the import instead of being
// replaced by its neighbour.
void eProjectImporterV1::valueRefused(const eMemoryMapEntry& variable, int, int) {
    throwImportError(Text::v1ValueNotRepresentable, variable.name);
}

void eProjectImporterV1::remapAnalogInput(const wxString& name) {
    const int code = source(name);
    // Code 0 stays 0, 4 to 7 stay as they are except for oilPressureInput, and 25 to 28 move up by
    // 175. So 26 becomes 201, while 5 becomes 225 for oilPressureInput and remains 5 elsewhere.
    const bool isOnEcu = code >= 4 && code <= 7, isOnCan = code >= 25 && code <= 28;
    if (code != 0 && !isOnEcu && !isOnCan) throwImportError(Text::v1AnalogInputUnsupported);
    if (isOnCan) addWarning(Text::v1CanAnalogRemapped);
    // This input is held to a narrower rule: even 0 and the CAN codes, accepted above, abort here.
    if (name == "mapAnalogIn" && !isOnEcu) throwImportError(Text::v1AnalogInputUnsupported, name);
    set(name, isOnCan ? code + 175 : isOnEcu && name == "oilPressureInput" ? code + 220 : code);
}

void eProjectImporterV1::remapOutputs(std::initializer_list<const char*> names) {
    for (const char* name : names) {
        const int code = source(name);
        // Codes 0 to 22 and 99 are carried over unchanged. Names are handled in turn, so those
        // before a refused one have already been set when the import aborts.
        if ((code < 0 || code > 22) && code != 99) throwImportError(Text::v1OutputUnsupported, name);
        set(name, code);
    }
}

void eProjectImporterV1::setCellChecked(eMemoryMapTblEntry& table, int x, int y, float value) {
    constexpr float tolerance = 0.001f;
    // The tolerance lets through small rounding errors of the interpolation: at a limit of 250,
    // 250.0005 passes and 250.01 aborts. The condition is a negated "inside" because comparisons
    // with NaN are false, so NaN aborts too.
    if (!(value >= table.getMinValue() - tolerance && value <= table.getMaxValue() + tolerance))
        throwImportError(Text::v3TableRangeExceeded, table.name);
    table.setCellValue(x, y, value);
}

void eProjectImporterV1::fillTableChecked(const wxString& name, float value) {
    eMemoryMapTblEntry& table = destTable(name);
    forEachCell(table, [&](int x, int y) { setCellChecked(table, x, y, value); });
}

// Cells go over by position, so the copy is right only if the axes of both tables agree as well,
// which is left to the caller.
void eProjectImporterV1::copySameSizeTable(const wxString& name) {
    const eMemoryMapTblEntry& from = sourceTable(name);
    eMemoryMapTblEntry& to = destTable(name);
    if (from.width != to.width || from.height != to.height)
        throwImportError(Text::tableNeedsResampling, name);
    forEachCell(to, [&](int x, int y) { setCellChecked(to, x, y, from.getCellValue(x, y)); });
}

void eProjectImporterV1::convertAxis(const wxString& to, const wxString& from, int leftOut) {
    const eMemoryMapTblEntry& old = sourceTable(from);
    eMemoryMapTblEntry& axis = destTable(to);
    if (old.width < 2 || axis.width < 2) throwImportError(Text::invalidAxisDimensions);
    if (!isIncreasing(old)) throwImportError(Text::v1AxisInvalid, from);
    // The place on the old axis where the new axis ends. Five old points spread over nine new ones
    // give steps of 0.5, so new point 1 lies halfway between old points 0 and 1.
    const auto last = float(old.width - 1 - leftOut);
    for (int i = 0; i < axis.width; ++i)
        setCellChecked(axis, i, 0, cellBetween(old, last * i / (axis.width - 1)));
    // Checked again after writing, since neighbouring points can become equal when the new axis
    // stores them in coarser steps.
    if (!isIncreasing(axis)) throwImportError(Text::v3AxisTooCoarse, to);
}

void eProjectImporterV1::convertAxes(std::initializer_list<const char*> names) {
    for (const char* name : names)
        convertAxis(name, name);
}

void eProjectImporterV1::convertCurve(const V1CurveRule& rule) {
    const TableOverAxes from{sourceTable(rule.from), sourceTable(rule.fromAxis)};
    eMemoryMapTblEntry &to = destTable(rule.to), &axis = destTable(rule.toAxis);
    if (to.width != axis.width) throwImportError(Text::invalidDestinationAxis, rule.to);
    forEachCell(to, [&](int x, int y) {
        // The offset is added before the range check, so it is the shifted value that has to fit
        // the new table.
        setCellChecked(to, x, y, interpolateSurface(from, axis.getCellValue(x, 0)) + rule.offset);
    });
}

void eProjectImporterV1::convertSurface(const wxString& to, const wxString& toX, const wxString& toY,
                                        const TableOverAxes& from, float factor) {
    eMemoryMapTblEntry &table = destTable(to), &xAxis = destTable(toX), &yAxis = destTable(toY);
    // An axis holds its points along its width, even the one for y, so the table's height is
    // compared with a width.
    if (table.width != xAxis.width || table.height != yAxis.width)
        throwImportError(Text::invalidDestinationSurface, to);
    forEachCell(table, [&](int x, int y) {
        setCellChecked(table, x, y,
                       interpolateSurface(from, xAxis.getCellValue(x, 0), yAxis.getCellValue(y, 0)) * factor);
    });
}

void eProjectImporterV1::convertPressureCalibration(const wxString& name, const wxString& fromAxis,
                                                    const wxString& toAxis) {
    const eMemoryMapTblEntry &oldCurve = sourceTable(name), &oldAxis = sourceTable(fromAxis);
    eMemoryMapTblEntry &curve = destTable(name), &axis = destTable(toAxis);
    if (oldCurve.width < 2 || oldCurve.height != 1 || oldAxis.width != oldCurve.width || oldAxis.height != 1)
        throwImportError(Text::v1TableAxisMismatch, name);
    if (curve.width != 2 || curve.height != 1 || axis.width != 2 || axis.height != 1)
        throwImportError(Text::invalidDestinationAxis, name);
    if (!isIncreasing(oldAxis)) throwImportError(Text::v1PressureAxisInvalid);

    // The two voltages lie where both the old axis and the new pressure range reach.
    const Line line = fitLine(oldCurve, oldAxis);
    const double least = curve.getMinValue(), most = curve.getMaxValue();
    double low = std::max(oldAxis.getCellValue(0, 0), axis.getMinValue());
    double high = std::min(oldAxis.getCellValue(oldAxis.width - 1, 0), axis.getMaxValue());
    if (std::abs(line.slope) > 1e-12) {
        low = std::max(low, std::min(line.where(least), line.where(most)));
        high = std::min(high, std::max(line.where(least), line.where(most)));
    } else if (const float level = line.intercept; level < least || level > most) {
        throwImportError(Text::v3TableRangeExceeded, name);
    }
    if (!(low < high)) throwImportError(Text::v1PressureAxisInvalid);

    setCellChecked(axis, 0, 0, low);
    setCellChecked(axis, 1, 0, high);
    if (!isIncreasing(axis)) throwImportError(Text::v3AxisTooCoarse, toAxis);
    // The curve is worked out at the voltages read back from the axis, which may have been
    // rounded. If 0.8 were stored as 0.79, the line above would give -1, so the result is clamped
    // to the limits.
    for (const int i : {0, 1})
        setCellChecked(curve, i, 0, std::clamp(line.at(axis.getCellValue(i, 0)), least, most));
}
