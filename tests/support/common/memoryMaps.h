#pragma once

#include "Application/memoryMap/memoryMap.h"

/// Loads a definition into a map from the texts of its elements, such as
/// `<variables><symbol name="a" storage="word"/></variables>`.
Result<void> loadMap(eMemoryMap& map, const wxString& elements, int firmwareVersion = 3075);

/// The path of the delivered definition of a firmware version.
wxString deliveredDefinition(int firmwareVersion);

/// Loads the delivered definition of a firmware version; fails the test when that does not work.
void loadDelivered(eMemoryMap& map, int firmwareVersion = 3075);
