#pragma once

#include "Foundation/files/documentPaths.h"

class ValuesHome;

/// The folders of the device that the open values belong to: their car, whichever ECU is in sight. Those that
/// have come out of a file without an ECU belong to the device in whose folder it lies.
DocumentPaths foldersOf(const ValuesHome& home);
