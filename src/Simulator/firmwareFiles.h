#pragma once

#include "Foundation/helpers/result.h"

/// Writes a firmware file for every version that has a definition in `xmlFolder`. Their data means nothing:
/// only the simulated ECU can take them.
Result<void> writeFirmwareFiles(const wxString& xmlFolder, const wxString& targetFolder);
