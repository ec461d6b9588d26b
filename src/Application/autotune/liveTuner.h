#pragma once

#include "Application/autotune/veCorrection.h"
#include "Application/memoryMap/mapImages.h"
#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <optional>
#include <utility>
#include <vector>

class eRtaCellLocks;
enum class Text : int;

/// Corrects a VE table while the engine runs.
///
/// Every so often it compares the mixture with its target and moves the cells at the operating point a part
/// of the way. A cell that has been on target for a while is locked. The corrections go to the ECU at once
/// and record no undo step. Delay, strength, the time until a lock and the choice of cells are the user's
/// options.
///
/// It changes the fuel of a running engine, so any doubt means no change: what `TuningConditions` tells of
/// the last 0.8 seconds, a closed loop that is switched on but does not work, an engine that has just
/// come from another cell, whose exhaust gas the sensor still shows, values that somebody else has just
/// changed, live frames that are missing, and fuel that comes from the other VE table. It stops when lambda
/// does not follow its corrections.
class LiveTuner {
public:
    LiveTuner(eTable3DCfg& model, const LiveData& live, eRtaCellLocks& locks)
        : m_model(model), m_live(live), m_locks(locks), m_values(model.map()) {}

    /// Starts or stops. Only the VE tables can be tuned.
    void toggleRealTimeAutotune();
    void stopRealTimeAutotune() { stopFor({}); }
    bool isActive() const { return m_active; }

    /// How the mixture was when the engine last ran in a cell.
    enum class CellStatus { none, offTarget, nearTarget, onTarget };
    CellStatus status(TableCell cell) const;

    struct Step {
        std::optional<Text> stop{};         ///< why the tuner has stopped by itself
        bool hasJudged = false;             ///< the mixture in a cell
        std::optional<Result<void>> sent{}; ///< when cells were changed
    };
    /// Looks at the newest frames. Call it as often as you like: the tuner's clock is the frames.
    Step realTimeAutotuneStep();

    /// What it waits for when nothing happens for more than a moment, or why it has stopped by itself; empty
    /// while it tunes.
    const wxString& obstacle() const { return m_obstacle; }

private:
    class Frames;

    Step stopFor(std::optional<Text> reason);
    void startWatching();
    wxString findObstacle(const Frames& frames) const;
    bool hasStayedNear(OperatingPoint point, double reach, int frameCount) const;
    bool hasHeldTarget(const Frames& frames, OperatingPoint point) const;
    Step correct(OperatingPoint point, const Mixture& mixture);
    bool hasLambdaFollowed(TableCell cell, float ve, const Mixture& mixture, double noticeable);
    int indexOf(TableCell cell) const;

    eTable3DCfg& m_model;
    const LiveData& m_live;
    eRtaCellLocks& m_locks;

    MapImages m_values; ///< that the engine has run with since the tuner watches, but for its own corrections
    bool m_active = false;
    std::optional<int> m_stay; ///< of the values in the car that it tunes: see `ValuesHome::stays`
    wxString m_obstacle;
    // By the clock of the live frames:
    int m_lastStep = 0;
    int m_watchingSince = 0; ///< what came before does not lock a cell
    int m_locksRevision = 0;
    bool m_usedClosedLoop = false;
    // In the table's own order:
    std::vector<CellStatus> m_status;
    /// What the cells held when they were corrected first, and what the mixture asked for; zeros elsewhere.
    std::vector<std::pair<float, float>> m_firstCorrections;
};
