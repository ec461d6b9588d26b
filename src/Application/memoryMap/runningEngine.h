#pragma once

#include "Foundation/helpers/result.h"

#include <cstdint>
#include <set>
#include <span>
#include <vector>

class eMemoryMap;
class EcuWriter;

/// Whether the map describes the engine that an ECU with these variables runs on: cylinders, firing order,
/// trigger wheel, outputs of coils and injectors.
bool isSameEngine(const eMemoryMap& map, std::span<const std::uint8_t> before);
/// The settings by which two maps, which may be of different firmware, describe different engines.
std::set<wxString> settingsOfOtherEngine(const eMemoryMap& map, const eMemoryMap& other);

/// The settings for which the running engine of an ECU cannot go on with another project as a whole. That
/// brings the flow of other injectors, too, which a tuner may correct at any time.
std::set<wxString> refusedByRunningEngine(const eMemoryMap& project, const eMemoryMap& present);

/// What the user has to know before an ECU gets another project: other coils or injectors, in a sentence
/// each. They can burn it, or the engine.
std::vector<wxString> noticesOfOtherParts(const eMemoryMap& project, const eMemoryMap& present);

/// Whether an ECU whose variables were `before` can go on with those of the map.
///
/// A running engine takes no other one: it would fire into an open intake, or hold an injector open. The
/// failure tells the user to turn it off first; nothing is kept for later. Without an ECU, or while the
/// engine stands, everything goes.
Result<void> runningEngineTakes(const eMemoryMap& map, std::span<const std::uint8_t> before, EcuWriter* ecu);
