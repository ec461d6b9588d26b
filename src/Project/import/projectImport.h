#pragma once

#include "Application/memoryMap/memoryMap.h"
#include "Project/import/importReport.h"

#include <functional>

class eLogMap;

/// The import of a project of an earlier generation: all of it, or nothing.
///
/// `convertOldProject` builds a project of its own beside the open one, and only `applyImport` touches that.

enum class OldGeneration {
    v1, ///< the first one, of the older edition: *.qor
    v2  ///< the one before today's, of the current edition: *.qorn
};

/// By the file's extension. Whatever is not of the first generation is tried as the second.
OldGeneration generationOfFile(const wxString& path);
/// "V1" or "V2".
wxString generationName(OldGeneration generation);

struct ImportRequest {
    wxString path;
    int firmwareVersion = 0;                       ///< of the open project
    const eLogMap& channels;                       ///< of that firmware
    std::function<void()> advanceProgress = [] {}; ///< called once for each group of settings
};

/// The old project as one of today's firmware. Null after an abort, whose reason then ends the report.
std::unique_ptr<eMemoryMap> convertOldProject(const ImportRequest& request, ImportReport& report);

/// Puts the converted project in place of the open one's values and user names, as one undo step. A project
/// without names leaves the open one's alone, and the device password stays. Sending it to the ECU is up to
/// the caller. A failure has changed nothing.
Result<void> applyImport(eMemoryMap& map, const eMemoryMap& converted, OldGeneration generation);
