#pragma once

#include "Application/configTree/treeNodes.h"

class eMemoryMap;

/// What the rules of a parameter page say about one of its rows.
struct RowState {
    bool visible = true;
    bool enabled = true;
};

/// Applies all rules of a page to the present values. The result has a state for each of `page.params`.
///
/// Rules act in the order of the rows that they test, and for one row in the order of the definition; the
/// last one wins. Rules about rows that this edition or ECU lacks do nothing.
std::vector<RowState> applyRules(const eParamBlock& page, const eMemoryMap& map, std::uint8_t ecuFeatures);

/// Why a rule refuses that the variable of this row becomes `raw`, in words for the user: "Lowest RPM has to
/// be less than Highest RPM". Empty when none does.
wxString findVeto(const eParamBlock& page, const eParamBlockItem& row, int raw, const eMemoryMap& map);
