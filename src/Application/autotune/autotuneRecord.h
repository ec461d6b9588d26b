#pragma once

#include "Application/autotune/veProposal.h"
#include "Application/liveData/fuelScale.h"
#include "Application/tables/tableModel.h"
#include "Foundation/helpers/programObject.h"
#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <optional>

class eConfigTreeStructure;

/// Autotune from a log: its settings, and the results of its last run. Whatever happens to the log and to the
/// window that shows them, the settings last for the run of the program, and the results until another
/// project or another car takes the place of the one that they are for, or its fuel settings change.
class eAutotuneRecord {
public:
    /// The size of the VE tables: load × engine speed.
    static constexpr int columns = 16, rows = 20;

    AutotuneLimits limits;
    int veTableNumber = 1; ///< 1 or 2: the table that the next run tunes

    /// To be told of every change of values: what was proposed under other fuel settings is void.
    void followFuelSettings(const eMemoryMap& map);

    /// Learns from all stored frames. Fails, and leaves no results, when none of them counts or the firmware
    /// lacks a channel or a table for it, and once when lambda has not followed what was applied.
    Result<void> runFromLog(LiveData& live, eMemoryMap& map, const eConfigTreeStructure& tree);

    /// Drops the results.
    void clear();

    /// The node of the VE table that the results are for; null when the firmware has none of the right size.
    const eParamBlock* tunedNode(const eMemoryMap& map, const eConfigTreeStructure& tree) const;
    const wxString& tableName() const { return m_tableName; }
    /// Row by row in the table's own order, as the marks. Before the first run no cell has data.
    const std::vector<CellProposal>& proposals() const { return m_proposals; }
    const AutotuneMarks& marks() const { return m_marks; }
    /// A cell is marked for as long as it holds what was applied: an undo takes its mark back, too.
    void followTable(const eMemoryMap& map);

    /// Moves these cells of the VE table (in its own columns and rows) by so many percent of the way to their
    /// proposals, as one undo step. Cells without data stay. Refused when the table's breakpoints are no
    /// longer those of the run.
    Result<void> applyAutotune(const CellRange& cells, int percent, eMemoryMap& map,
                               const eConfigTreeStructure& tree);

    /// While the autotune window is the active one: its selection, which the VE table's window shows too.
    std::optional<CellRange> publishedSelection;

private:
    void takeResults(std::vector<CellProposal> proposals);

    FuelScale m_fuelScale; ///< for which the results are
    wxString m_tableName = "veTable";
    std::vector<double> m_loads;
    std::vector<double> m_speeds;
    std::vector<CellProposal> m_proposals = std::vector<CellProposal>(columns * rows);
    AutotuneMarks m_marks{std::vector<bool>(columns * rows), std::vector<bool>(columns* rows, true)};
    /// Raw, since the last run.
    std::vector<std::optional<int>> m_applied = std::vector<std::optional<int>>(columns * rows);
    /// What applied cells held before, and what they were to hold; zeros elsewhere.
    std::vector<std::pair<float, float>> m_corrections = std::vector<std::pair<float, float>>(columns * rows);
};

inline eAutotuneRecord& autotuneRecord() {
    return ProgramObject<eAutotuneRecord>::get();
}
