#pragma once

#include "Application/wizards/calibrationManager.h"
#include "Foundation/helpers/result.h"

class eMemoryMap;
struct eParamBlock;

/// What tells the injector wizard from the coil wizard. Both copy a curve over the battery voltage from a
/// list into a table, and the part's own setting into the variable that the node's `wndParam3` names.
struct CurveWizard {
    const char* listLabel;
    const char* undoStep;
    std::vector<BatteryCurve> eCalibrationManager::*list;
    bool isOfCoils;
};

inline constexpr CurveWizard injectorsWizard{"Predefined injectors", "Injector wizard",
                                             &eCalibrationManager::injectors, false};
inline constexpr CurveWizard coilsWizard{"Predefined coils", "Igntion coil wizard",
                                         &eCalibrationManager::coils, true};

/// The type of a coil with a built-in amplifier. With a separate igniter any coil counts as one.
inline constexpr int amplifiedCoil = 0;

/// The entry that the table holds, or `noEntry`. The flow of an injector may be another one: people measure
/// theirs. A coil may have an igniter.
int findBatteryCurve(eMemoryMap& map, const eParamBlock& node, const CurveWizard& wizard,
                     const eCalibrationManager& lists);

/// What the part's setting is in this project: the type of a coil, or the flow of an injector at the
/// project's fuel pressure. Nothing when the list does not tell.
std::optional<int> settingOfPart(const BatteryCurve& part, const CurveWizard& wizard, const eMemoryMap& map);

/// Writes the list's entry at this position, as it runs through the battery voltages of the table, and its
/// setting if `takesSetting`. A coil behind a distributor also gets the correction over RPM that leaves it
/// time to rest, and one in the place of such a coil loses it. Without such an entry, or without such a
/// table, nothing happens.
Result<void> applyBatteryCurve(eMemoryMap& map, const eParamBlock& node, const CurveWizard& wizard,
                               const eCalibrationManager& lists, int preset, bool takesSetting = true,
                               bool hasIgniter = false);
