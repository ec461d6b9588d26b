#pragma once

#include "Application/liveData/frameStore.h"
#include "Application/liveData/liveHistory.h"
#include "Application/liveData/logMap.h"
#include "Application/liveData/logTimes.h"
#include "Foundation/helpers/programObject.h"

#include <functional>
#include <optional>

/// The live channels of the run and the frames they are read from. The start-up builds and installs one.
///
/// An opened log and the live recording are two things: `frames` is the one that log graphs, scatter plots,
/// exports and autotune look at, by its `logMap()`, and `recording()` the one that grows while an ECU is
/// connected. An opened log keeps its own channels, whatever ECU connects.
///
/// Gauges, lists and tables show one frame, the shown frame: the one under the log graph's cursor, else the
/// newest. Alarms and the status bar show `newestFrame()`. Whatever decides about the running engine asks
/// `history`.
struct LiveData {
    static constexpr int noCursor = -1;

    /// `project` calibrates the analog inputs that channels can be bound to.
    explicit LiveData(const eMemoryMap* project = nullptr) : liveMap(eLogMap::Role::live, project) {}

    eLogMap liveMap; ///< of what an ECU sends
    /// Of the open project, while the frames are another firmware's.
    std::optional<eLogMap> projectMap;
    eLogMap referenceMap{eLogMap::Role::reference};
    eFrameStore frames;
    eFrameStore aside; ///< the live log, while an opened one is in its place
    LogTimes times{*this};
    LiveHistory history{liveMap};
    /// Makes the live map the open project's again, before a log is opened. The main frame sets it.
    std::function<void()> followProject = [] {};

    int cursorFrame = noCursor; ///< set by the log graph
    /// The last frame in view when a log graph closed. The next one shows an opened log from there on: an ECU
    /// that connects may bring other desktops.
    int lastFrameRead = 0;
    /// The frames that the user marked last in a log graph, from the start up to but without the end. The two
    /// are equal while there are none.
    int selectionStart = 0;
    int selectionEnd = 0;

    bool isLogOpened() const { return m_isLogOpened; }
    eFrameStore& recording() { return m_isLogOpened ? aside : frames; }
    const eFrameStore& recording() const { return m_isLogOpened ? aside : frames; }
    /// Makes room for a log that is opened. A part of what is shown can stay in front of it.
    void openLog(int firstKept = 0, int kept = 0);
    /// Shows the live log again.
    void closeLog();

    const eLogMap& channelsOf(const eFrameStore& store) const {
        return m_openedMap && &store == &frames ? *m_openedMap : liveMap;
    }
    const eLogMap& logMap() const { return channelsOf(frames); } ///< of `frames`
    eLogMap& logMap() { return m_openedMap ? *m_openedMap : liveMap; }
    /// The opened log was recorded by this map, or by another one that it has already. The live map may have
    /// become another one.
    void keepLogMap(const eLogMap& map);

    /// How windows call the log: "Golf/Logs/pull.qornlog3, 3.075".
    wxString logTitle() const;
    /// A frame of `frames` as the live map reads it, until the next call.
    const eLogFrame& storedFrame(int index) const;
    /// What the ECU has sent last, else the end of the log.
    const eLogFrame& newestFrame() const { return history.empty() ? storedFrame(-1) : history.ago(0); }
    bool showsCursor() const { return cursorFrame != noCursor; }
    /// Whether the shown frame tells something: once a live engine has gone out of sight, nobody knows its
    /// present values.
    bool hasValues() const {
        const bool hasLostEngine = history.empty() && history.clock() > 0 && !m_isLogOpened;
        return !history.empty() || (frames.hasFrames() && (showsCursor() || !hasLostEngine));
    }
    const eLogFrame& shownFrame() const { return showsCursor() ? storedFrame(cursorFrame) : newestFrame(); }

private:
    void forgetLogMap();

    bool m_isLogOpened = false;
    std::optional<eLogMap> m_openedMap;          ///< when it is not the live one
    std::optional<FrameConversion> m_conversion; ///< from there to the live map
    mutable eLogFrame m_converted;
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
