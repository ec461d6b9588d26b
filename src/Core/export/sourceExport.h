#pragma once

#include <wx/string.h>

#include <vector>

class UserRegistry;
class eLogMap;
class eMemoryMap;

/// The places in the developers' own source trees to which generated files go.
enum class ExportFolder {
    helpSource,
    firmwareInclude,
    firmwareSource,
    firmwareBuild,
    loggerInclude,
    dashboard
};

/// One source file for the firmware's developers, made from the definitions that the client reads.
///
/// Every export is a function from a map to such files; only `writeGeneratedFiles` touches the disk. Other
/// people's builds compile these texts, so they stay to the letter, with their odd blanks and spellings.
struct GeneratedFile {
    ExportFolder folder;
    wxString name; ///< below the folder
    wxString text;
    const char* step = "";  ///< the part of the export that the log's records name as their origin
    wxString nameInLog;     ///< where the status log knows the file by another name
    wxString needs;         ///< name of an earlier file, without which this one is not written
    bool announced = false; ///< the status log also tells of its success
};

using GeneratedFiles = std::vector<GeneratedFile>;

inline void append(GeneratedFiles& files, const GeneratedFiles& more) {
    files.insert(files.end(), more.begin(), more.end());
}

/// The version that generated files name, whichever definitions are loaded.
inline constexpr int exportedVersion = 3075;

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

/// btDataStructure.h: which channel the ECU sends to a data logger in each of the 48 time slots of a cycle.
/// The slots of a channel that the map lacks stay empty, and the status log names it.
GeneratedFile channelScheduleHeader(const eLogMap& map);

/// fastBinDiv.c: 65536 / i, rounded up, with which the firmware multiplies in place of dividing.
GeneratedFile fastDivisionSource();

/// The offsets and sizes of all channels by their logger number, for programs that import a logger's files.
/// Numbers above 255 have no place in it, and the status log names their channels.
wxString importTablesHeader(const eLogMap& map);

/// How the headers for the data logger begin.
wxString loggerHeaderOpening();

// Of the variables and tables (memoryMapHeaders.cpp):

/// variablesStructs.h and tablesStructs.h: the two images as packed C structures, with the constants of the
/// variables' value lists.
GeneratedFiles buildCMemoryMap(const eMemoryMap& map);

/// languageData.cvs, of which only the heading exists.
GeneratedFiles exportLanguageData();
