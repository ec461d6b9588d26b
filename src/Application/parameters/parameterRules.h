#pragma once

#include "Application/configTree/treeNodes.h"

#include <set>

class eConfigTreeStructure;
class eMemoryMap;
class eMemoryMapEntry;

/// What a parameter page says about one of its rows. A grey one belongs to something that is switched off, or
/// to a cylinder that the engine lacks.
struct RowState {
    bool visible = true;
    bool enabled = true;
};

/// Applies all rules of a page to the present values. The result has a state for each of `page.params`.
///
/// Rules act in the order of the rows that they test, and for one row in the order of the definition; the
/// last one wins. Rules about rows that this edition or ECU lacks do nothing.
std::vector<RowState> applyRules(const eParamBlock& page, const eMemoryMap& map, std::uint8_t ecuFeatures);

/// Whether the ECU goes by a setting at the moment: its row is neither hidden nor grey, and this ECU has it.
bool isInUse(const eMemoryMapEntry& variable, const eMemoryMap& map, const eConfigTreeStructure& tree);

/// Why a rule refuses that the variable of this row becomes `raw`, in words for the user: "Lowest RPM has to
/// be less than Highest RPM". Empty when none does.
wxString findVeto(const eParamBlock& page, const eParamBlockItem& row, int raw, const eMemoryMap& map);

/// A page shows in red what the ECU cannot run together, and lets the user go on until all fits. Files and
/// wizards bring it into the engine at once.
enum class ChangeSource { page, other };

/// What the pages refuse among the present values of all settings in use, and from others also what pages
/// show in red: a line each, with the setting's place.
std::set<wxString> findVetoes(const eMemoryMap& map, const eConfigTreeStructure& tree, ChangeSource source);
