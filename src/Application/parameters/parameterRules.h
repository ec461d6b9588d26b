#pragma once

#include "Application/configTree/treeNodes.h"

class eMemoryMap;

/// What the rules of a parameter page say about one of its rows.
struct RowState {
    bool visible = true;
    bool enabled = true;
};

/// Applies all rules of a page to the present values. One state for each of `page.params`.
///
/// Rules act in the order of the rows that they test, and for one row in the order of the definition; the
/// last one wins. A rule that tests a row which this edition or ECU lacks does nothing.
std::vector<RowState> applyRules(const eParamBlock& page, const eMemoryMap& map, std::uint8_t ecuFeatures);

/// Whether a rule refuses a new value for a row. `raw` is what the row's variable would hold.
bool isVetoed(const eParamBlock& page, const eParamBlockItem& row, int raw, const eMemoryMap& map);

/// One line for each name in the page's rules that neither a row nor a variable has: a fault of the
/// definition.
std::vector<wxString> checkRuleArguments(const eParamBlock& page, const eMemoryMap& map);
