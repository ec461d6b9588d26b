/*
 * Classifies a table's window class by comparing its name with two fixed lists. A name in either
 * list is known, and only the first list marks tables that turn with the load. Both questions
 * share one search and keep no state, so they can be asked in any order.
 */
#include "Application/tables/windowClass.h"

#include <algorithm>
#include <span>

namespace {

// A class belongs in one list only: here it is both known and turning, while in the list below it
// is known but does not turn.
constexpr const char* overLoad[] = {"eTable3DWithLoad", "eTable3DWithLoad8",    "eTable3DWithLoadAFR",
                                    "eTable3DIgnition", "eTable3DEngineTorque", "eTable3DVVTi",
                                    "eTableInjAngle"};
/// "undefined class" is what a node without a class says.
constexpr const char* others[] = {"undefined class",
                                  "eTable3DWithLoad8B",
                                  "eTable3DWithLoadWarmup",
                                  "eTable3DWithLoadFuelTrim",
                                  "eTable3DBoost",
                                  "eTable3DPWM1",
                                  "eTable3DPWM2",
                                  "eTable3DCustomFuelCorr",
                                  "eTable3DCustomIgnCorr",
                                  "eTable3DDiffCtrl",
                                  "eTableCustomAirflowCorr",
                                  "eTableETCOpening",
                                  "eTableDSGReduction",
                                  "eLCTableWithLoad",
                                  "eAccEnrichTable",
                                  "eAccEnrichCorrectionTable",
                                  "eBoostTargetTable",
                                  "eUpshiftPreload",
                                  "eUpshiftTrqReduction",
                                  "eALSTable",
                                  "eEngineNoise",
                                  "eRotarySwitchTable",
                                  "eCustomFreqTb",
                                  "eNitrousTable",
                                  "eBoostDCCCor"};

// Whole names must match, including case: "eTable3DWithLoad8" turns with the load, while
// "eTable3DWithLoad8B", which only the second list has, does not.
bool isIn(std::span<const char* const> classes, const wxString& name) {
    return std::ranges::any_of(classes, [&](const char* each) { return name == each; });
}

} // namespace

bool isKnownWindowClass(const wxString& wndClass) {
    return isIn(overLoad, wndClass) || isIn(others, wndClass);
}

bool turnsWithLoad(const wxString& wndClass) {
    return isIn(overLoad, wndClass);
}
