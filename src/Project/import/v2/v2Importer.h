#pragma once

#include "Project/import/importerBase.h"

/// A table of the same size in both generations: each cell's value + offset.
struct TableCopy {
    const char* to;
    const char* from = to;
    int offset = 0;
    bool isRaw = false; ///< the raw numbers are copied, whatever their scale

    TableCopy(const char* name, int offset = 0) : to(name), offset(offset) {}
    TableCopy(const char* to, const char* from, bool isRaw = false) : to(to), from(from), isRaw(isRaw) {}
};

/// A curve that is read at other points. Beyond its ends it keeps its end values.
struct CurveRule {
    wxString label; ///< for the report
    wxString from;
    wxString fromAxis;
    wxString to;
    wxString toAxis;
    int offset = 0;
    bool keepsAxis = false; ///< else the new axis is spread over the old one's points first
};

/// A map that is read at other points: raw cell = old raw number × scale + offset. Both new axes are spread
/// over the old ones' points first.
struct MapRule {
    struct Table {
        const char* cells;
        const char* xAxis;
        const char* yAxis;
    };
    const char* label;
    Table from;
    Table to;
    int offset = 0;
    float scale = 1;
    int xAxisOffset = 0; ///< the new X axis counts from another zero
};

/// The means of the second generation's conversion. It is lenient: what the new project cannot hold is
/// limited, and a table of another size is reported and left out. Only an axis that cannot be read aborts it.
class eProjectImporter : public eProjectImporterBase {
public:
    using eProjectImporterBase::eProjectImporterBase;

    wxString sourceVersionName() const override { return "V2"; }

    void copyTables(std::initializer_list<TableCopy> tables);
    /// Sets every cell.
    void fillTable(const wxString& name, int raw);
    /// The first and the given point of a calibration and of its axis become the two points of the new ones.
    void copyTwoPointCurve(const wxString& values, const wxString& axis, int secondPoint = 1);
    /// The old curve of this name becomes every row of the new table.
    void repeatCurveInRows(const wxString& label, const wxString& name);
    void convertTableWithAxes(const CurveRule& rule);
    void convertTableScaled(const MapRule& rule);

private:
    void valueRefused(const eMemoryMapEntry& variable, int wanted, int nearest) override;
    void copyTable(const TableCopy& copy);
    void reportTable(const wxString& label, const eMemoryMapTblEntry& from);
};
