#pragma once

#include "Core/export/generatedFile.h"

class eMemoryMap;

/// variablesStructs.h and tablesStructs.h: the two images as packed C structures, with the constants of the
/// variables' value lists.
GeneratedFiles buildCMemoryMap(const eMemoryMap& map);

/// languageData.cvs, of which only the heading exists.
GeneratedFiles exportLanguageData();
