/*
 * Writes one file of pseudo-random bytes for each firmware version whose definition exists, and
 * stops at the first failure.
 */
#include "Simulator/firmwareFiles.h"

#include "Core/link/firmwareFile.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/helpers/firmwareVersions.h"

#include <wx/filefn.h>

#include <algorithm>
#include <random>

Result<void> writeFirmwareFiles(const wxString& xmlFolder, const wxString& targetFolder) {
    ensureFolder(targetFolder); // without it the writer fails and tells the path
    // Stands as the answer if the loop finds no definition at all.
    Result<void> result = Failure{"no definitions in " + xmlFolder};
    for (int version = oldestFirmwareVersion; version <= newestFirmwareVersion; ++version) {
        if (!wxFileExists(xmlFolder + "/project/" + ProgramPaths::versionFile(version))) continue;
        std::vector<std::uint8_t> data(20000);
        // Seeded with the version, so repeated runs give the same bytes.
        std::ranges::generate(data, std::minstd_rand(version));
        result = writeFirmwareFile(targetFolder + "/" + firmwareFileName(version), version, data);
        // A later success would otherwise overwrite this failure.
        if (!result) break;
    }
    return result;
}
