#pragma once

#include <wx/string.h>

#include <vector>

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
