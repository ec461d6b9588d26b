#pragma once

#include <wx/string.h>

#include <map>
#include <vector>

class EcuSender;
class eConfigTreeStructure;
class eMemoryMap;
struct MapImages;

/// What axes had, by axis and scale: whoever puts a setting back finds his breakpoints again.
using FormerBreakpoints = std::map<wxString, std::vector<int>>;

/// Gives new breakpoints to axes that measure something else since `before`, where the old ones make the
/// table useless: a duty never reaches 3000 … 7000, which were RPM. They are those of the definition when the
/// axis measures what it does there, and else evenly spread. The cells over them stay as they are. An axis
/// that the edit has sent itself is as it wants to have it.
void renewAxes(eMemoryMap& map, const eConfigTreeStructure& tree, const MapImages& before,
               FormerBreakpoints& memory, EcuSender& ecu);
