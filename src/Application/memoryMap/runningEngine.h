#pragma once

#include "Foundation/helpers/result.h"

#include <cstdint>
#include <functional>
#include <set>
#include <span>
#include <vector>

class eMemoryMap;
class EcuWriter;
enum class Text : int;

/// The settings by which two maps, which may be of different firmware, describe different engines: cylinders,
/// firing order, ignition phase, trigger wheel, outputs of coils and injectors, the throttle's direction, and
/// the quantity over which all VE tables lie.
std::set<wxString> settingsOfOtherEngine(const eMemoryMap& map, const eMemoryMap& other);

/// What an engine does.
enum class EngineState {
    stopped,
    idling,
    loaded ///< more than that
};

/// What an ECU is about to get.
enum class Incoming {
    edits,   ///< what is tuned, tables alone, and what the car ran on itself and has lost: at any time
    settings ///< a whole map, or settings out of one: while the engine idles or stands
};

/// Why an engine cannot go on with a project in place of the present one, in words for the user; none when it
/// can. Whoever brings settings to an ECU asks here: files, packages, imports, the defaults, a client that
/// comes back to its car.
///
/// `engine` is only asked where that matters, as it may wait for a live frame.
Text engineObstacle(const eMemoryMap& project, const eMemoryMap& present, Incoming incoming,
                    const std::function<EngineState()>& engine);

/// What the user has to know before an ECU gets another project: other coils or injectors, in a sentence
/// each. They can burn it, or the engine.
std::vector<wxString> noticesOfOtherParts(const eMemoryMap& project, const eMemoryMap& present);

/// Whether an ECU whose variables were `before` can go on with those of the map.
///
/// A running engine takes no other one: it would fire into an open intake, or hold an injector open. The
/// failure tells the user to turn it off first; nothing is kept for later. Without an ECU, or while the
/// engine stands, everything goes.
Result<void> runningEngineTakes(const eMemoryMap& map, std::span<const std::uint8_t> before, EcuWriter* ecu);
