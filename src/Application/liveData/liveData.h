#pragma once

#include "Application/liveData/frameStore.h"
#include "Application/liveData/liveHistory.h"
#include "Application/liveData/logMap.h"
#include "Foundation/helpers/programObject.h"

#include <algorithm>
#include <functional>
#include <optional>

/// The live channels of the run and the frames they are read from. The start-up builds and installs one.
///
/// Gauges, lists and tables show one frame, the shown frame: the one under the log graph's cursor, else the
/// newest. Alarms and the status bar show `frames.newestFrame()`. Whatever decides about the running engine
/// asks `history`.
struct LiveData {
    static constexpr int noCursor = -1;

    /// `project` calibrates the analog inputs that channels can be bound to.
    explicit LiveData(const eMemoryMap* project = nullptr) : liveMap(eLogMap::Role::live, project) {}

    eLogMap liveMap; ///< of the frames
    /// Of the open project, while the frames are another firmware's.
    std::optional<eLogMap> projectMap;
    eLogMap referenceMap{eLogMap::Role::reference};
    eFrameStore frames{liveMap};
    LiveHistory history{liveMap};
    /// Makes the live map the open project's again, before a log is opened: a file does not tell its layout.
    /// The main frame sets it.
    std::function<void()> followProject = [] {};

    int cursorFrame = noCursor; ///< set by the log graph
    /// The frames that the user marked last in a log graph, from the start up to but without the end. The two
    /// are equal while there are none.
    int selectionStart = 0;
    int selectionEnd = 0;

    bool showsCursor() const { return cursorFrame != noCursor; }
    /// −1 while nothing is stored.
    int shownFrameIndex() const {
        const int newest = frames.storedFrameCount() - 1;
        return showsCursor() ? std::min(cursorFrame, newest) : newest;
    }
    const eLogFrame& shownFrame() const { return frames.getLogFrame(shownFrameIndex()); }
};

inline LiveData& liveData() {
    return ProgramObject<LiveData>::get();
}
inline eLogMap& liveLogMap() {
    return liveData().liveMap;
}
/// The live channels of the open project's firmware: what its ECU reads in user functions and CAN streams.
inline const eLogMap& projectLogMap() {
    const LiveData& live = liveData();
    return live.projectMap ? *live.projectMap : live.liveMap;
}
inline eLogMap& referenceLogMap() {
    return liveData().referenceMap;
}
inline eFrameStore& frameStore() {
    return liveData().frames;
}
