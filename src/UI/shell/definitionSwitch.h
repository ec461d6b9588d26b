#pragma once

#include "Foundation/helpers/result.h"

/// Makes the definitions of this firmware (× 1000) the ones in use: memory map, live channels and their
/// display settings. The project then holds their defaults. When they cannot be loaded, those in use stay.
Result<void> loadDefinitions(int firmwareVersion);
