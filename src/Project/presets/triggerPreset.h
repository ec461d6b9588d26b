#pragma once

#include "Application/memoryMap/memoryMap.h"
#include "Application/wizards/triggerGroups.h"

class eConfigTreeStructure;
struct eParamBlock;

/// The set-up of one kind of engine: a preset document whose `settings` say what it leaves out.
///
///     <triggerPreset>
///       <settings>
///         <symbol name="cam2" value="false"/>     no second cam sensor: one that was set up ends
///         <symbol name="vvti" value="false"/>     no cam offsets
///         <symbol name="comment" value="…"/>      what the engine needs for it
///       </settings>
///       <variables/> <tables/>                    what they do not name has its default
///     </triggerPreset>
struct TriggerPreset {
    wxString name;
    wxString path;

    /// The groups that it has values for; all of them when the file cannot be read.
    TriggerGroups offeredGroups() const;
};

/// The presets in a folder and below it, by name. The ECU remembers one by its position.
std::vector<TriggerPreset> listTriggerPresets(const wxString& folder);

struct AppliedTrigger {
    wxString leftOut; ///< where the project differs from the preset, for the user; mostly empty
    wxString summary;
    Result<void> sent;
};

/// The preset that the project has whole, if it is the one applied last; else `noEntry`.
int findTriggerPreset(eMemoryMap& map, const eConfigTreeStructure& tree, const eParamBlock& node,
                      std::span<const TriggerPreset> presets);

/// The groups that stay when this preset is chosen, since somebody has set them himself: they hold neither
/// the defaults nor the preset applied last. The crank wheel and its cam stay only when the preset has the
/// same wheel: then the trigger angle may have been corrected by timing light.
TriggerGroups findOwnGroups(const eMemoryMap& map, const eConfigTreeStructure& tree, const eParamBlock& node,
                            std::span<const TriggerPreset> presets, int chosen);

/// Takes the wanted groups that the preset offers, as one undo step. Fails, without a change, when the file
/// cannot be read.
Result<AppliedTrigger> applyTriggerPreset(eMemoryMap& map, const eConfigTreeStructure& tree,
                                          const eParamBlock& node, std::span<const TriggerPreset> presets,
                                          int chosen, TriggerGroups wanted);
