#pragma once

#include "Core/export/generatedFile.h"

class UserRegistry;
class eLogMap;

/// Everything that is made of the live channels, in the order of writing: their documentation, the build
/// scripts, the CAN log map and logStructure.h; then, only once that is written, the tables of the data
/// logger and the dashboard.
GeneratedFiles buildCMemoryMap(const eLogMap& map, const UserRegistry& settings);

/// Writes the files into the folders that the developer has set (see data/defaults.conf), and tells the
/// status log of each one that it cannot write. A folder has to be a full path: nothing goes to the working
/// folder.
///
/// False when a file was not written.
bool writeGeneratedFiles(const GeneratedFiles& files, const UserRegistry& settings);
