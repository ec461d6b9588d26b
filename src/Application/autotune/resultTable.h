#pragma once

#include "Application/autotune/autotuneRecord.h"
#include "Application/configTree/treeNodes.h"
#include "Application/memoryMap/memoryMapTable.h"
#include "Foundation/texts/textNames.h"

#include <array>

/// One way to look at autotune's results.
struct ResultView {
    const char* label; ///< of its tool
    const char* icon;
    Text title; ///< of the window
    int CellProposal::*number;
    int decimals;
    int lowest; ///< of the number
    int highest;
};

inline constexpr ResultView resultViews[] = {
    {"Show VE table", "ve", Text::proposedVeTitle, &CellProposal::proposedVe, 1, 0, 9999},
    {"Show lambda/AFR", "lambda", Text::measuredLambdaTitle, &CellProposal::measuredLambda, 3, 0, 9999},
    {"Show num samples", "sum", Text::sampleCountTitle, &CellProposal::sampleCount, 0, 0, 65535},
    {"Show lambda/AFR difference", "diff", Text::lambdaDifferenceTitle, &CellProposal::lambdaDifference, 3,
     -9999, 9999},
    {"Show VE tables difference", "vediff", Text::veDifferenceTitle, &CellProposal::veDifference, 1, -9999,
     9999},
};

/// Autotune's results as a table that grid and graph can show: over the axes of the tuned VE table, but with
/// cells of its own, which are no part of the ECU's memory and cannot be edited.
class ResultTable {
public:
    /// `tuned` is the node of the VE table.
    ResultTable(const eParamBlock& tuned, const eMemoryMap& map, const eAutotuneRecord& record);
    ResultTable(const ResultTable&) = delete;
    ResultTable& operator=(const ResultTable&) = delete;

    /// Takes the record's numbers as they are now. Where it proposes nothing, the VE table's stay.
    void show(const eParamBlock& tuned, const ResultView& view);

    eParamBlock node{eTreeNodeKind::table};
    eMemoryMapTblEntry table;

private:
    const eMemoryMap& m_map;
    const eAutotuneRecord& m_record;
    std::array<std::uint8_t, 2 * eAutotuneRecord::columns * eAutotuneRecord::rows> m_cells{};
};
