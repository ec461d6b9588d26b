#pragma once

#include "Application/configTree/treeNodes.h"

class eConfigTreeStructure;
class eMemoryMap;
class eMemoryMapEntry;

/// What a parameter page says about one of its rows. The ECU does not go by one that belongs to something
/// that is switched off, or to a cylinder that the engine lacks. Such a row is grey, but for outputs and
/// inputs: they can be chosen before their function goes on.
struct RowState {
    bool visible = true;
    bool enabled = true;
    bool isInUse = true;
};

/// Applies all rules of a page to the present values. The result has a state for each of `page.params`.
///
/// Rules act in the order of the rows that they test, and for one row in the order of the definition; the
/// last one wins. Rules about rows that this edition or ECU lacks do nothing.
std::vector<RowState> applyRules(const eParamBlock& page, const eMemoryMap& map, std::uint8_t ecuFeatures);

/// Whether the ECU goes by a setting at the moment: see `RowState`.
bool isInUse(const eMemoryMapEntry& variable, const eMemoryMap& map, const eConfigTreeStructure& tree);

/// Why a rule refuses that the variable of this row becomes `raw`, in words for the user: "Minimum RPM has to
/// be less than Maximum RPM". Empty when none does.
wxString findVeto(const eParamBlock& page, const eParamBlockItem& row, int raw, const eMemoryMap& map);
