#pragma once

#include "Core/export/generatedFile.h"

class eLogMap;

/// The three files that are made of the logger's tables (dashboardChannels.h): the dashboard's TypeScript
/// module under the given name, gattFile.h with a divider and a short name for each id, and
/// btDataStructureV3.h for the logger's firmware.
GeneratedFiles dashboardFiles(const eLogMap& map, const wxString& moduleName);
