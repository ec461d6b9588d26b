#include "Application/autotune/liveTuner.h"

#include "Application/autotune/cellLocks.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/ecuWriter.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/tableOperations.h"
#include "Foundation/settings/appSettings.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int calmFrames = 5;    ///< before the newest one
constexpr int sensorFrames = 15; ///< that the exhaust gas needs at most to show in the sensor
constexpr float leastSpeed = 600, leastTemperature = 70;

/// An option in milliseconds, as frames.
int framesOf(Option option, int longest) {
    return (std::clamp(appSettings().getValue(option), 200, longest) * logFrameRate + 999) / 1000;
}

} // namespace

/// What the stored frames say about the engine. A channel that the firmware lacks reads as no number, and
/// fails every test.
class LiveTuner::Frames {
public:
    Frames(const LiveData& live, bool usesClosedLoop) : m_live(live), m_usesClosedLoop(usesClosedLoop) {}

    float value(int frame, const char* name) const {
        const eLogMapEntry* channel = m_live.liveMap.findChannel(name);
        return channel ? channel->valueIn(m_live.frames.getLogFrame(frame), false) : NAN;
    }

    /// Nothing but the VE table decides the mixture, and the sensor can tell it.
    bool isCalm(int frame) const {
        const float overrun = value(frame, "overrunStatus"), voltage = value(frame, "wboVS");
        return (overrun < 2 || overrun > 4) && std::abs(value(frame, "accEnrich")) <= 2 &&
               value(frame, "fuelCut") == 0 && value(frame, "sparkCutPercent") <= 0 &&
               value(frame, "fcProbability") <= 0 && isSensorReady(voltage, value(frame, "wboRI"));
    }
    bool isTrimValid(int frame) const { return !m_usesClosedLoop || value(frame, "fuelCorrEGO") == 1; }

    Mixture mixture(int frame) const {
        return {value(frame, "wboLambda"), value(frame, "lambdaTarget"),
                m_usesClosedLoop ? value(frame, "shorTermTrim") : 0};
    }

private:
    const LiveData& m_live;
    bool m_usesClosedLoop;
};

void LiveTuner::toggleRealTimeAutotune() {
    m_active = !m_active && eRtaCellLocks::covers(m_model.table());
    m_status.assign(m_model.table().cellCount(), CellStatus::none);
    m_lastStepFrame = -1;
    startsOver();
}

LiveTuner::CellStatus LiveTuner::status(TableCell cell) const {
    return m_active ? m_status[indexOf(cell)] : CellStatus::none;
}

LiveTuner::Step LiveTuner::realTimeAutotuneStep() {
    if (!m_active) return {};
    const eMemoryMap& map = m_model.map();
    if (!map.ecu || !map.ecu->runsProject()) return stopFor(Stop::notConnected);
    const int now = newestFrame();
    if (now < 0 || startsOver()) return {};

    const eMemoryMapEntry* closedLoop = map.getVariable("shortTermEnable");
    if (!closedLoop || now < calmFrames) return restartWatching();
    const bool usesClosedLoop = closedLoop->getRawValue() != 0;
    const Frames frames(m_live, usesClosedLoop);
    for (int frame = now - calmFrames; frame <= now; ++frame)
        if (!frames.isCalm(frame)) return restartWatching();
    if (std::exchange(m_usedClosedLoop, usesClosedLoop) != usesClosedLoop) m_steadySince = now;
    if (!frames.isTrimValid(now)) return restartWatching();

    if (now - m_lastStepFrame < framesOf(Option::realTimeAutotuneDelay, 2000)) return {};
    m_lastStepFrame = now;

    const float speed = frames.value(now, "RPM"), temperature = frames.value(now, "CLT");
    if (std::isnan(speed + temperature)) return restartWatching();
    if (speed < leastSpeed) return stopFor(Stop::lowSpeed);
    if (temperature < leastTemperature) return stopFor(Stop::coldEngine);

    m_model.refresh();
    const Mixture mixture = frames.mixture(now);
    const auto point = m_model.operatingPoint(m_live.frames.getLogFrame(now));
    if (!mixture.isPlausible() || !point || !hasStayedNear(*point, 0.5, now - sensorFrames))
        return restartWatching();

    const TableCell nearest = point->nearestCell();
    CellStatus& status = m_status[indexOf(nearest)];
    if (!mixture.isOnTarget()) {
        status = mixture.error() < 0.05F ? CellStatus::nearTarget : CellStatus::offTarget;
        m_steadySince = now;
        return correct(*point, mixture);
    }
    status = CellStatus::onTarget;
    if (hasHeldTarget(frames, *point)) m_locks.setLocked(m_model, {nearest, nearest}, true);
    return {.cursor = nearest, .cells = CellRange{nearest, nearest}};
}

LiveTuner::Step LiveTuner::stopFor(Stop reason) {
    m_active = false;
    return {.stop = reason};
}

LiveTuner::Step LiveTuner::restartWatching() {
    m_steadySince = newestFrame();
    return {};
}

/// After the frames or the table were replaced, or a cell was unlocked, what was seen before does not count.
bool LiveTuner::startsOver() {
    const bool hasOtherLocks = std::exchange(m_locksRevision, m_locks.revision()) != m_locks.revision();
    const int frames = m_live.frames.revision();
    const bool hasOtherFrames = std::exchange(m_framesRevision, frames) != frames;
    const int now = newestFrame();
    if (!hasOtherLocks && !hasOtherFrames && m_lastStepFrame >= 0 && now >= m_lastStepFrame) return false;
    m_lastStepFrame = m_steadySince = now;
    return true;
}

/// Within `reach` cells of the point, from this frame on.
bool LiveTuner::hasStayedNear(OperatingPoint point, double reach, int firstFrame) const {
    for (int frame = std::max(firstFrame, 0); frame <= newestFrame(); ++frame) {
        const auto then = m_model.operatingPoint(m_live.frames.getLogFrame(frame));
        if (!then || std::abs(then->x - point.x) > reach || std::abs(then->y - point.y) > reach) return false;
    }
    return true;
}

/// The engine has stayed at this point, and on target, for the time that locks a cell.
bool LiveTuner::hasHeldTarget(const Frames& frames, OperatingPoint point) const {
    const int now = newestFrame(), first = now - framesOf(Option::realTimeAutotuneLockTime, 10000);
    if (first < m_steadySince || !hasStayedNear(point, 0.1, first)) return false;
    const float target = frames.mixture(now).target;
    for (int frame = first; frame <= now; ++frame) {
        const Mixture mixture = frames.mixture(frame);
        const TableCell cell = m_model.operatingPoint(m_live.frames.getLogFrame(frame))->nearestCell();
        const bool wasTunable = frames.isCalm(frame) && frames.isTrimValid(frame) &&
                                frames.value(frame, "RPM") >= leastSpeed &&
                                frames.value(frame, "CLT") >= leastTemperature;
        const bool wasOnTarget = mixture.isOnTarget() && std::abs(mixture.target / target - 1) < 0.005F;
        if (cell != point.nearestCell() || !wasTunable || !wasOnTarget) return false;
    }
    return true;
}

LiveTuner::Step LiveTuner::correct(OperatingPoint point, const Mixture& mixture) {
    const TableCell nearest = point.nearestCell();
    const int algorithm = appSettings().getValue(Option::realTimeAutotuneAlgorithm);
    const float strength = float(std::clamp(appSettings().getValue(Option::realTimeKpower), 10, 200)) / 100;
    const eMemoryMapTblEntry& table = m_model.table();

    std::vector<std::pair<TableCell, float>> changes;
    for (const auto& [cell, weight] :
         algorithm == 0 || algorithm == 2 ? std::vector<WeightedCell>{{nearest}} : cellsAround(point)) {
        const float ve = m_model.getValue(cell);
        const float corrected = std::min(
            std::max(correctedVe(ve, mixture, strength * weight), table.getMinValue()), table.getMaxValue());
        if (table.toRaw(corrected) != table.toRaw(ve) && !m_locks.isLocked(m_model, cell))
            changes.emplace_back(cell, corrected);
    }
    if (changes.empty()) return {.cursor = nearest, .cells = CellRange{nearest, nearest}};

    CellRange changed{changes.front().first, changes.front().first};
    const auto sent = editMap(m_model.map(), noUndoStep, [&](EcuSender& ecu) {
        for (const auto& [cell, ve] : changes) {
            m_model.setValue(cell, ve);
            changed = changed.joined({cell, cell});
        }
        commitChanges(m_model, changed, ecu);
    });
    return {.cursor = nearest, .cells = changed, .sent = sent};
}

int LiveTuner::newestFrame() const {
    return m_live.frames.storedFrameCount() - 1;
}

int LiveTuner::indexOf(TableCell cell) const {
    const auto [x, y] = m_model.tableCell(cell);
    return x + y * m_model.table().width;
}
