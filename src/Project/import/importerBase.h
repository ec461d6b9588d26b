#pragma once

#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/localizedTexts.h"
#include "Project/import/importReport.h"

#include <algorithm>
#include <functional>
#include <initializer_list>
#include <set>

class eLogMap;

/// Ends an import at once. Nothing of it is applied, and the text closes its report.
struct ImportError {
    wxString text;
};
[[noreturn]] void throwImportError(const wxString& text);
[[noreturn]] void throwImportError(Text text, const wxString& name = {});

/// "ignCyl%d" and 3 give "ignCyl3".
inline wxString numbered(const wxString& format, int number) {
    return wxString::Format(format, number);
}

/// One row of a conversion: raw value of the new variable = the old one's × scale + offset, truncated.
struct VariableRule {
    wxString to;
    wxString from;
    float scale = 1;
    int offset = 0;

    /// A variable that keeps its name and its value.
    VariableRule(const char* name) : to(name), from(name) {}
    VariableRule(const wxString& name) : to(name), from(name) {}
    VariableRule(const wxString& to, const wxString& from, float scale = 1, int offset = 0)
        : to(to), from(from), scale(scale), offset(offset) {}
};

/// What the conversions of both generations work with: the old project ("source"), a project of defaults that
/// becomes the new one ("dest"), and the report.
///
/// Variables are exchanged as raw values, tables as values in metric units; all arithmetic is in single
/// precision. A name that a definition lacks aborts the import.
class eProjectImporterBase {
public:
    struct Surroundings {
        const eMemoryMap& sourceMap;
        eMemoryMap& destMap;
        const eLogMap& channels; ///< of the new project's firmware
        ImportReport& report;
        std::function<void()> advanceProgress;
        std::set<wxString> lackingTables{}; ///< the old file has none of these names
    };

    explicit eProjectImporterBase(Surroundings surroundings) : m_around(std::move(surroundings)) {}
    virtual ~eProjectImporterBase() = default;

    /// "V1" or "V2".
    virtual wxString sourceVersionName() const = 0;

    // Report

    void advanceProgress() { m_around.advanceProgress(); }
    void addSection(const wxString& text) { m_around.report.addSection(text); }
    void addReport(const wxString& text) { m_around.report.addReport(text); }
    void addWarning(const wxString& text) { m_around.report.addWarning(text); }
    void addSection(Text text) { addSection(localizedText(text)); }
    void addReport(Text text) { addReport(localizedText(text)); }
    void addWarning(Text text) { addWarning(localizedText(text)); }
    /// A warning for each of these old settings that is not 0.
    void warnOf(std::initializer_list<std::pair<const char*, const char*>> settingsAndWarnings);

    // The two projects

    int source(const wxString& name) const;
    bool isOn(const wxString& name) const { return source(name) != 0; }
    const eMemoryMap& sourceMap() const { return m_around.sourceMap; }
    const eMemoryMapTblEntry& sourceTable(const wxString& name) const;
    eMemoryMap& destMap() { return m_around.destMap; }
    eMemoryMapEntry& destVariable(const wxString& name);
    eMemoryMapTblEntry& destTable(const wxString& name);
    bool hasInFile(const eMemoryMapTblEntry& sourceTable) const {
        return !m_around.lackingTables.contains(sourceTable.name);
    }
    const eLogMap& channels() const { return m_around.channels; }

    // Writing variables

    /// What happens to a value that the new project cannot hold is the generation's own rule.
    void set(const wxString& name, int raw);
    void copy(std::initializer_list<VariableRule> rules);
    /// Cylinders that the engine lacks get 0 in these numbered variables, in place of their defaults.
    void clearMissingCylinders(std::initializer_list<const char*> formats);

private:
    /// The variable got `nearest` in place of `wanted`, which lies outside its limits or is not in its list.
    virtual void valueRefused(const eMemoryMapEntry& variable, int wanted, int nearest) = 0;
    [[noreturn]] void sourceLacks(const wxString& name) const;

    Surroundings m_around;
};

/// Whether each cell of an axis is greater than the one before.
bool isIncreasing(const eMemoryMapTblEntry& axis);

/// Where a value stands on an axis of at least two rising points.
struct AxisSegment {
    int index;      ///< of the point that begins it
    float fraction; ///< outside 0 … 1 beyond the ends of the axis

    AxisSegment withinAxis() const { return {index, std::clamp(fraction, 0.0f, 1.0f)}; }
    float between(float low, float high) const { return (1 - fraction) * low + fraction * high; }
};
AxisSegment axisPosition(float value, const eMemoryMapTblEntry& axis);

/// The first row of a table, read at a place between 0 (its first cell) and its last cell's number.
float cellBetween(const eMemoryMapTblEntry& table, float place);

/// Calls `action(x, y)` for every cell, row by row.
void forEachCell(const eMemoryMapTblEntry& table, const auto& action) {
    for (int y = 0; y < table.height; ++y)
        for (int x = 0; x < table.width; ++x)
            action(x, y);
}
