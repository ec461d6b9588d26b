#pragma once

#include "Application/memoryMap/ecuSender.h"
#include "Application/memoryMap/memoryMap.h"

#include <functional>
#include <memory>
#include <optional>
#include <type_traits>

class eUndoOperation;
struct MapImages;

/// Changes values, and sends what it changed: which ranges, and in which order. In an `editMap` with an undo
/// step, the init masks of what has changed follow by themselves, unless the change has sent them. With
/// `noUndoStep` and in `OpenStep::edit` they do not: the change sends its own.
using MapChange = std::function<void(EcuSender& ecu)>;

/// The name of an edit in the undo list.
using UndoStep = std::optional<wxString>;
/// For what the user did not enter himself, such as live autotune: no undo, redo or Cancel takes it back.
inline constexpr std::nullopt_t noUndoStep = std::nullopt;

/// The one door for edits: records the undo step, makes the change with all that follows from it
/// (editFollower.h), and tells the windows.
///
///     return editMap(map, "Injector wizard", [&](EcuSender& ecu) {
///         table.setRawCell(0, 0, deadTime);
///         ecu.sendTable(table);
///     });
///
/// Fails when a connected ECU did not take all of it. The map holds the change all the same, so the user has
/// to hear of it. A change that no running engine takes (runningEngine.h) fails as well, and leaves map and
/// ECU as they were. Whatever else can refuse an edit comes before this call. An edit that changes nothing
/// leaves no step, a scratch map records none at all, and an edit within another one is part of it.
Result<void> editMap(eMemoryMap& map, const UndoStep& step, const MapChange& change);

/// One undo step for many edits: a drag, a dialog that edits in place, a run of a tuner.
///
///     OpenStep m_step{map, "Edit CAN stream"};
///     sent = m_step.edit([&](EcuSender& ecu) { … });     // the first change records the step
///     sent = m_step.takeBack();                          // Cancel
///
/// Without `takeBack` the step stays in the history like any other.
class OpenStep {
public:
    OpenStep(eMemoryMap& map, const wxString& name) : m_map(map), m_name(name) {}

    /// Like `editMap`. When the user has undone the step meanwhile, it is recorded anew.
    Result<void> edit(const MapChange& change);
    /// Brings back the values from before the step, also in the ECU. The step and all later ones leave the
    /// history: there is nothing to redo. Does nothing without a change, or when another project has come.
    Result<void> takeBack();

private:
    eMemoryMap& m_map;
    wxString m_name;
    std::shared_ptr<const eUndoOperation> m_step; ///< null before the first change
};

/// Makes a change that the undo history already knows of. For the history itself; all others go by the above.
Result<void> changeMap(eMemoryMap& map, const MapChange& change);
/// Makes the map what it was, without a word to anybody.
void putBack(eMemoryMap& map, const MapImages& images);

/// The same as below where the old one has been seen to: nothing holds this up.
template <typename Load>
auto replaceSafeProject(eMemoryMap& map, const ValuesHome::Origin& origin, const Load& load) {
    if constexpr (std::is_void_v<decltype(load())>) {
        load();
        map.home.replaced(origin);
    } else {
        auto loaded = load();
        if (loaded) map.home.replaced(origin);
        return loaded;
    }
}

/// Puts another project in place of the open one: a file, a package, the defaults, the ECU's values. It has
/// no history, counts as saved, and the windows follow. What nothing else holds of the old one goes to the
/// quick saves. Sending the new one to the ECU is up to the caller.
///
///     const auto loaded = replaceProject(map, ValuesHome::Origin::fromFile(path, version),
///                                        [&] { return loadProjectValues(map, document); });
///
/// It fails, and the old one stays, when that copy cannot be written. When `load` returns something false, it
/// has left the map alone, and so does this.
template <typename Load>
auto replaceProject(eMemoryMap& map, const ValuesHome::Origin& origin, const Load& load) {
    using Loaded = std::conditional_t<std::is_void_v<decltype(load())>, Result<void>, decltype(load())>;
    if (const auto kept = map.home.giveWay(); !kept) return Loaded(Failure{kept.error()});
    if constexpr (std::is_void_v<decltype(load())>) {
        replaceSafeProject(map, origin, load);
        return Loaded();
    } else {
        return replaceSafeProject(map, origin, load);
    }
}

/// The same as one undo step, which brings back the old project together with its file.
Result<void> replaceProjectInStep(eMemoryMap& map, const ValuesHome::Origin& origin, const wxString& step,
                                  const MapChange& change);
