#pragma once

#include "Project/import/v1/v1Importer.h"

/// The conversion of a first-generation project. Some of it depends on the edition of this run.

/// Aborts for a project that the conversion cannot handle.
void checkSourceProject(const eProjectImporterV1& importer);
void convertProject(eProjectImporterV1& importer);

// Its larger groups of settings, in the order in which they run. Each has a file of its own.

void convertSensors(eProjectImporterV1& importer);
/// Also converts the axes of load and speed, over which the fuel is read afterwards.
void convertIgnition(eProjectImporterV1& importer);
void convertFueling(eProjectImporterV1& importer);
void convertOutputsToFunctions(eProjectImporterV1& importer);
void convertAuxOutputs(eProjectImporterV1& importer);
