#pragma once

#include "Application/wizards/calibrationManager.h"
#include "Foundation/helpers/result.h"

class eMemoryMap;
struct eParamBlock;

/// What tells the injector wizard from the coil wizard. Both copy a curve over the battery voltage from a
/// list into a table.
struct CurveWizard {
    const char* listLabel;
    const char* undoStep;
    std::vector<BatteryCurve> eCalibrationManager::*list;
    bool fillsEveryRow;
};

inline constexpr CurveWizard injectorsWizard{"Predefined injectors", "Injector wizard",
                                             &eCalibrationManager::injectors, true};
inline constexpr CurveWizard coilsWizard{"Predefined coils", "Igntion coil wizard",
                                         &eCalibrationManager::coils, false};

/// The entry that the table holds, or `noEntry`.
int findBatteryCurve(eMemoryMap& map, const eParamBlock& node, const CurveWizard& wizard,
                     const eCalibrationManager& lists);

/// Writes the list's entry at this position, as it runs through the battery voltages of the table. Without
/// such an entry, or without such a table, nothing happens.
Result<void> applyBatteryCurve(eMemoryMap& map, const eParamBlock& node, const CurveWizard& wizard,
                               const eCalibrationManager& lists, int preset);
