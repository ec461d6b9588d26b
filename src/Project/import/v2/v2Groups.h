#pragma once

#include "Project/import/outputFunctions.h"
#include "Project/import/v2/v2Importer.h"

#include <vector>

/// The conversion of a second-generation project. Most of its report is in English only, with the wording
/// that users know from earlier clients.

/// Aborts for a project that the conversion cannot handle.
void checkSourceProject(const eProjectImporter& importer);
void convertProject(eProjectImporter& importer);

/// Gives the axes of the PWM tables the meaning that the map's variables choose.
void describePwmAxes(eMemoryMap& map);

// Its groups of settings, in the order in which they run. Each has a file of its own.

void convertSensorsInputs(eProjectImporter& importer);
void convertEngineStart(eProjectImporter& importer);
void convertFuel(eProjectImporter& importer);
/// Returns the ignition output of each event.
std::vector<int> convertIgnition(eProjectImporter& importer);
void convertKnock(eProjectImporter& importer, const std::vector<int>& eventOutputs);
void convertIdle(eProjectImporter& importer);
void convertDbw(eProjectImporter& importer);
void convertOutputs(eProjectImporter& importer);
V2ConversionResult convertOutputsToFunctions(eProjectImporter& importer);
/// What an old output switched on is switched on by its user function.
void relinkPwmActivation(eProjectImporter& importer, const V2ConversionResult& functions);
void convertVvt(eProjectImporter& importer);
void convertBoost(eProjectImporter& importer);
void convertSportFunctions(eProjectImporter& importer);

/// For a map whose second axis is the throttle in an alpha-N project: the import has written the other one.
void warnOfLoadAxis(eProjectImporter& importer, const char* tables);
