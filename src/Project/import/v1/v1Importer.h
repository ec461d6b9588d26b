#pragma once

#include "Project/import/importerBase.h"

/// A table with the axes along which it is read. A curve has no second one.
struct TableOverAxes {
    const eMemoryMapTblEntry& cells;
    const eMemoryMapTblEntry& xAxis;
    const eMemoryMapTblEntry* yAxis = nullptr;
};

/// The table's value at a point. Beyond the ends of an axis it keeps its end values. Aborts the import when
/// the axes do not fit the table, or do not rise.
float interpolateSurface(const TableOverAxes& table, float x, float y = 0);

/// A curve that is read at the points that its new axis has at that moment.
struct V1CurveRule {
    wxString to;
    wxString toAxis;
    wxString fromAxis;
    int offset = 0;
    wxString from = to;
};

/// The means of the first generation's conversion. It never guesses: a value, a table or a choice that has no
/// exact form in the new project aborts the import.
class eProjectImporterV1 : public eProjectImporterBase {
public:
    using eProjectImporterBase::eProjectImporterBase;

    wxString sourceVersionName() const override { return "V1"; }

    void remapAnalogInput(const wxString& name);
    void remapOutputs(std::initializer_list<const char*> names);

    static void setCellChecked(eMemoryMapTblEntry& table, int x, int y, float value);
    void fillTableChecked(const wxString& name, float value);
    void copySameSizeTable(const wxString& name);
    /// Spreads the new axis over the old one's points, by their places and not by their values, but for the
    /// last ones that are `leftOut`.
    void convertAxis(const wxString& to, const wxString& from, int leftOut = 0);
    void convertAxes(std::initializer_list<const char*> names);
    /// Where the new table has several rows, each of them becomes the curve.
    void convertCurve(const V1CurveRule& rule);
    void convertSurface(const wxString& to, const wxString& toX, const wxString& toY,
                        const TableOverAxes& from, float factor = 1);
    /// A calibration of any number of points becomes the two ends of its least-squares line.
    void convertPressureCalibration(const wxString& name, const wxString& fromAxis, const wxString& toAxis);

private:
    void valueRefused(const eMemoryMapEntry& variable, int wanted, int nearest) override;
};
