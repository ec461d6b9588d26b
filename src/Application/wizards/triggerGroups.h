#pragma once

#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <bitset>

class EcuSender;
class eConfigTreeStructure;
class eMemoryMap;

/// The parts of an engine's set-up that the trigger wizard takes from a preset, in the order in which it
/// offers them.
enum TriggerGroup {
    primaryTriggerGroup,
    secondaryTriggerGroup,
    secondCamGroup,
    firingOrderGroup,
    ignitionOutputsGroup,
    injectorPhaseGroup,
    coilDwellGroup,
    camOffsetsGroup,
    triggerGroupCount
};
using TriggerGroups = std::bitset<triggerGroupCount>;

/// The words beside the group's check box.
wxString triggerGroupLabel(int group);

/// Whether two maps of the same definition hold the same in this group. How many cylinders there are says
/// nothing about the order in which they fire.
bool agreeIn(TriggerGroup group, const eMemoryMap& one, const eMemoryMap& other);

/// Copies and sends the parameters of these groups from a map of the same definition. What that lacks is
/// passed over. Curves are fitted to the breakpoints that the map has, and shared coils to its firing order.
void copyTriggerGroups(TriggerGroups groups, eMemoryMap& preset, eMemoryMap& map,
                       const eConfigTreeStructure& tree, EcuSender& ecu);

/// What a preset says about itself: what the engine needs for it, and a title for the list of what was set.
struct TriggerComments {
    wxString warnings;
    wxString heading;
};

/// Where the user finds these groups, each place on a line.
wxString triggerPlaces(TriggerGroups groups);

/// Tells the user what he has to check, then what was set, or why not, and how the map now orders and wires
/// the cylinders.
wxString triggerSummary(TriggerGroups groups, const eMemoryMap& map, const TriggerComments& comments,
                        const Result<void>& sent = {});
