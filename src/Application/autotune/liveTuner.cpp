/*
 * Tunes one VE table step by step from the newest live frames. A step first makes sure of the
 * connection, of unchanged values and of the delay, then of the engine's state, and last judges
 * the mixture at the operating point. Off target it corrects cells and sends them; on target it
 * may lock the nearest cell. All waiting is counted in frames, and whatever comes from elsewhere,
 * be it values or unlocked cells, makes the watching start anew.
 */
#include "Application/autotune/liveTuner.h"

#include "Application/autotune/cellLocks.h"
#include "Application/autotune/tuningConditions.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/ecuWriter.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/tableOperations.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int sensorFrames = TuningConditions::sensorFrames;
/// Before the newest one. A fuel cut lets the sensor show air until the gas behind it has come there.
constexpr int calmFrames = sensorFrames + 5;
constexpr int aMoment = 2 * logFrameRate; ///< is not worth a word
constexpr float leastSpeed = 600;

bool isSame(const MapImages& a, const MapImages& b) {
    return a.variables == b.variables && a.tables == b.tables;
}

/// An option in milliseconds, as frames.
int framesOf(Option option, int longest) {
    // Rounds up, so that the wait is not shorter than the option says: at 20 frames a second, 210
    // ms become 5 frames, not 4.
    return (std::clamp(appSettings().getValue(option), 200, longest) * logFrameRate + 999) / 1000;
}

} // namespace

/// What the live frames say about the engine; 0 is the newest, 1 the one before. A channel that the firmware
/// lacks reads as no number, and fails every test.
class LiveTuner::Frames {
public:
    Frames(const LiveData& live, bool usesClosedLoop)
        : m_live(live), m_conditions(live.liveMap), m_usesClosedLoop(usesClosedLoop) {}

    float value(int ago, const char* name) const {
        const eLogMapEntry* channel = m_live.liveMap.findChannel(name);
        // NaN makes `<`, `>` and `==` false. A test that looks for a bad value with `<` therefore
        // lets a missing channel pass, and needs `isnan` besides.
        return channel ? channel->valueIn(m_live.history.ago(ago), false) : NAN;
    }

    /// Why the newest frames, so many of them, do not count; none when they all do.
    RejectionReason disturbance(int count) const {
        RejectionReason reason{};
        for (int ago = 0; ago < count && reason == RejectionReason::none; ++ago)
            reason = m_conditions.reasonIn(m_live.history.ago(ago));
        return reason;
    }
    // With the closed loop on, a missing channel gives NaN, which equals nothing, so the trim is
    // not valid then.
    bool isTrimValid(int ago) const { return !m_usesClosedLoop || value(ago, "fuelCorrEGO") == 1; }

    Mixture mixture(int ago) const {
        return {value(ago, "wboLambda"), value(ago, "lambdaTarget"),
                m_usesClosedLoop ? value(ago, "shorTermTrim") : 0};
    }

private:
    const LiveData& m_live;
    TuningConditions m_conditions;
    bool m_usesClosedLoop;
};

void LiveTuner::toggleRealTimeAutotune() {
    m_active = !m_active && eRtaCellLocks::covers(m_model.table());
    // Forgets the stay of the former run; the next step with a connection takes the present one.
    m_stay.reset();
    // `status` and the steps index this while the tuner is active, so it needs its full size from
    // the start.
    m_status.assign(m_model.table().cellCount(), CellStatus::none);
    m_obstacle.clear();
    startWatching();
}

LiveTuner::CellStatus LiveTuner::status(TableCell cell) const {
    return m_active ? m_status[indexOf(cell)] : CellStatus::none;
}

LiveTuner::Step LiveTuner::realTimeAutotuneStep() {
    if (!m_active) return {};
    const eMemoryMap& map = m_model.map();
    const bool isAway = !map.ecu || !map.ecu->runsProject();
    // Without a connection the tuner stops if it has not yet noted a stay, and otherwise pauses.
    // After a pause it goes on if the stay is still the same: noted 3 and back with 3 continues,
    // back with 4 stops.
    if (isAway ? !m_stay : m_stay.value_or(map.home.stays()) != map.home.stays())
        return stopFor(Text::liveAutotuneNeedsConnection);
    if (isAway) return {};
    m_stay = map.home.stays();
    // `correct` takes its own changes over into `m_values`, so a difference here comes from
    // somebody else.
    if (m_locks.revision() != m_locksRevision || !isSame(MapImages(map), m_values)) startWatching();
    const int now = m_live.history.clock(), waited = now - m_lastStep;
    const int delay = framesOf(Option::realTimeAutotuneDelay, 2000);
    // `m_lastStep` moves on only after the obstacles are gone. Until then every call beyond the
    // delay looks again, and `waited` keeps growing.
    if (waited < delay || m_live.history.empty()) return {};

    const eMemoryMapEntry* closedLoop = map.getVariable("shortTermEnable");
    const bool usesClosedLoop = closedLoop && closedLoop->getRawValue() != 0;
    // Older frames were driven with the loop in its other state, so they must not count towards a
    // lock.
    if (std::exchange(m_usedClosedLoop, usesClosedLoop) != usesClosedLoop) m_watchingSince = now;
    const Frames frames(m_live, usesClosedLoop);
    const float speed = frames.value(0, "RPM"), temperature = frames.value(0, "CLT");
    // A missing speed is NaN and passes this test; it is caught below, where the step ends without
    // stopping the tuner.
    if (speed < leastSpeed) return stopFor(Text::liveAutotuneNeedsRpm);
    if (temperature < TuningConditions::leastTemperature) return stopFor(Text::liveAutotuneNeedsWarmEngine);

    const wxString obstacle = findObstacle(frames);
    // Short obstacles, such as a gear change, stay untold; the text appears two seconds after the
    // step was due.
    if (waited >= delay + aMoment) m_obstacle = obstacle;
    if (!obstacle.empty() || !closedLoop || std::isnan(speed)) return {};
    m_obstacle.clear();
    // Set before the mixture and the point are judged, so a step that fails there waits for a full
    // delay, too.
    m_lastStep = now;

    m_model.refresh();
    const Mixture mixture = frames.mixture(0);
    const auto point = m_model.operatingPoint(m_live.history.ago(0));
    // The sensor shows gas from up to `sensorFrames` ago. The engine must have been within half a
    // cell of this point since then, or the mixture would be blamed on the wrong cell.
    if (!mixture.isPlausible() || !point || !hasStayedNear(*point, 0.5, sensorFrames + 1)) return {};

    const TableCell nearest = point->nearestCell();
    CellStatus& status = m_status[indexOf(nearest)];
    if (!mixture.isOnTarget()) {
        // Where the user wants quick steps, several of them may be on their way to the sensor.
        if (!hasLambdaFollowed(nearest, frames.value(0, "VE"), mixture, waited < sensorFrames ? 0.3 : 0.1))
            return stopFor(Text::autotuneLambdaDoesNotFollow);
        status = mixture.error() < 0.05F ? CellStatus::nearTarget : CellStatus::offTarget;
        return correct(*point, mixture);
    }
    status = CellStatus::onTarget;
    // On target the story of the former corrections is over. The next deviation in this cell
    // starts a new comparison.
    m_firstCorrections[indexOf(nearest)] = {};
    if (hasHeldTarget(frames, *point)) m_locks.lockTuned(m_model, nearest);
    return {.hasJudged = true};
}

LiveTuner::Step LiveTuner::stopFor(std::optional<Text> reason) {
    // Only the activity ends here; the locks stay. Without a reason, as when the user stops it,
    // the obstacle becomes empty.
    m_active = false;
    m_obstacle = reason ? localizedText(*reason) : wxString();
    return {.stop = reason};
}

/// What was seen before does not count: cells were unlocked, or values came from elsewhere.
void LiveTuner::startWatching() {
    m_lastStep = m_watchingSince = m_live.history.clock();
    m_locksRevision = m_locks.revision();
    const MapImages present(m_model.map());
    // Must come before `m_values` is replaced. When the user has merely unlocked cells the values
    // are the same, and autotune's other locks remain.
    if (!isSame(present, m_values)) m_locks.unlockTuned(m_model.table());
    m_values = present;
    m_firstCorrections.assign(m_model.table().cellCount(), {});
}

/// The sensor has to show exhaust gas of this table alone.
wxString LiveTuner::findObstacle(const Frames& frames) const {
    const eLogMap& channels = m_live.liveMap;
    const TableUse use(m_model.table().name, m_model.map(), channels);
    // The longer of two waits, plus the newest frame. A blend of 8 frames outlasts the 5 extra
    // calm ones, so `sensorFrames` + 9 frames are needed.
    const int needed = std::max(calmFrames, sensorFrames + use.blendFrames()) + 1;
    if (m_live.history.size() < needed) return localizedText(Text::liveAutotuneLacksFrames);
    for (int ago = 0; ago < needed; ++ago)
        if (!use.isAlone(m_live.history.ago(ago))) return localizedText(Text::liveAutotuneOnOtherTable);

    // The test of the history's size above has already made sure that this many frames exist.
    const RejectionReason reason = frames.disturbance(calmFrames + 1);
    if (reason == RejectionReason::none && frames.isTrimValid(0)) return {};
    const eLogMapEntry *reasons = channels.findChannel("autoTuneRejectionReason"),
                       *loop = channels.findChannel("closedLoopStatus");
    if (!reasons || !loop) return localizedText(Text::autotuneNotPossible);
    // If no frame was disturbed, the trim is what is not valid, so the closed loop's own state is
    // shown instead.
    return localizedText(Text::liveAutotuneWaits,
                         reason != RejectionReason::none
                             ? reasons->getValueText(static_cast<int>(reason))
                             : loop->userName + ": " +
                                   loop->getValueText(loop->rawValueIn(m_live.history.ago(0).bytes)));
}

/// Within `reach` cells of the point, in so many of the newest frames.
bool LiveTuner::hasStayedNear(OperatingPoint point, double reach, int frameCount) const {
    for (int ago = 0; ago < frameCount; ++ago) {
        const auto then = m_model.operatingPoint(m_live.history.ago(ago));
        // Each axis is held against the newest point, not against the frame before, so a slow
        // drift is noticed as well. Around x = 4.2 a reach of 0.5 allows 3.7 to 4.7.
        if (!then || std::abs(then->x - point.x) > reach || std::abs(then->y - point.y) > reach) return false;
    }
    return true;
}

/// The engine has stayed at this point, and on target, for the time that locks a cell.
bool LiveTuner::hasHeldTarget(const Frames& frames, OperatingPoint point) const {
    const int frameCount = framesOf(Option::realTimeAutotuneLockTime, 10000) + 1;
    // Counts the frame at which the watching began: with the clock at 130 and a start at 100, 31
    // frames have been seen, which is what a lock time of 30 frames needs.
    const int seen = std::min(m_live.history.size(), m_live.history.clock() - m_watchingSince + 1);
    if (seen < frameCount || !hasStayedNear(point, 0.1, frameCount) ||
        frames.disturbance(frameCount) != RejectionReason::none)
        return false;
    const float target = frames.mixture(0).target;
    for (int ago = 0; ago < frameCount; ++ago) {
        const Mixture mixture = frames.mixture(ago);
        // `hasStayedNear` has found a point in all of these frames, so the result can be used
        // without a test.
        const TableCell cell = m_model.operatingPoint(m_live.history.ago(ago))->nearestCell();
        const bool wasTunable = frames.isTrimValid(ago) && frames.value(ago, "RPM") >= leastSpeed;
        // Besides being on target, the frame must have had the present target to within 0.5
        // percent.
        const bool wasOnTarget = mixture.isOnTarget() && std::abs(mixture.target / target - 1) < 0.005F;
        // Two points less than 0.1 apart can still have different nearest cells when they lie on
        // both sides of a border.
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
        // Held within the table's limits, so a cell that is already at its limit yields no change.
        const float corrected = std::min(
            std::max(correctedVe(ve, mixture, strength * weight), table.getMinValue()), table.getMaxValue());
        // Compared as the ECU stores them: a correction smaller than one raw step would change
        // nothing and is not sent.
        if (table.toRaw(corrected) != table.toRaw(ve) && !m_locks.isLocked(m_model, cell))
            changes.emplace_back(cell, corrected);
    }
    if (changes.empty()) return {.hasJudged = true};

    // Grows to the rectangle around all changed cells, which can contain locked or unchanged ones;
    // these keep their values.
    CellRange changed{changes.front().first, changes.front().first};
    const auto sent = editMap(m_model.map(), noUndoStep, [&](EcuSender& ecu) {
        for (const auto& [cell, ve] : changes) {
            m_model.setValue(cell, ve);
            changed = changed.joined({cell, cell});
        }
        commitChanges(m_model, changed, ecu);
    });
    // Without this, the next step would take the corrections for somebody else's and start
    // watching anew.
    m_values = MapImages(m_model.map());
    return {.hasJudged = true, .sent = sent};
}

/// `ve` is what the ECU has used there: near the edge of a cell it is far from the cell's own.
bool LiveTuner::hasLambdaFollowed(TableCell cell, float ve, const Mixture& mixture, double noticeable) {
    const float wanted = ve * mixture.veFactor();
    // A first VE of 0 stands for no correction yet. If the first was 60 with 66 wanted and the ECU
    // now uses 64, a sensor that follows still asks for about 66. If it asks for 70.4, the same 10
    // percent as before, the correction has had no effect on it.
    auto& [firstVe, firstWanted] = m_firstCorrections[indexOf(cell)];
    if (firstVe == 0) std::tie(firstVe, firstWanted) = std::pair(ve, wanted);
    CorrectionResponse response;
    response.add(firstVe, firstWanted, ve, wanted);
    return !response.isMissing(noticeable);
}

int LiveTuner::indexOf(TableCell cell) const {
    const auto [x, y] = m_model.tableCell(cell);
    return x + y * m_model.table().width;
}
