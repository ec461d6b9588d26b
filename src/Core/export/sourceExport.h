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

// What it is made of, one file for each:

/// logStructure.h: the channel data of a live frame as a packed C structure, with the constants of the
/// channels' value lists and the frame types of the link. The ranges in its comments are in the user's units.
GeneratedFile logStructureHeader(const eLogMap& map);

/// logChannels.txt: for the writers of the help, what the values of enumerated and bit-field channels mean.
GeneratedFile exportChannelList(const eLogMap& map);

/// canLogMapData.c and .h: for each channel id, where the firmware finds the value in the live frame, and how
/// it is stored and scaled. An id without a channel has the type LD_UNKNOWN.
GeneratedFiles buildCANLogMap(const eLogMap& map);

/// The three scripts that build both editions' images and join them. They name the images by their full
/// path below `buildRoot`.
GeneratedFiles buildBatFile(const wxString& buildRoot);

/// The three files that are made of the logger's tables (dashboardChannels.h): the dashboard's TypeScript
/// module under the given name, gattFile.h with a divider and a short name for each id, and
/// btDataStructureV3.h for the logger's firmware.
GeneratedFiles dashboardFiles(const eLogMap& map, const wxString& moduleName);
