/*
 * Four cases, tried in a fixed order, settle what opening a project asks. An ECU version decides
 * first, then a version that needs no conversion, then a missing definition, and what remains is a
 * real choice between two targets. Nothing is converted here; the caller gets a plan to act on.
 */
#include "Application/shell/openProjectPlan.h"

#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/texts/textNames.h"

OpenProjectPlan planProjectOpening(int projectVersion, int loadedVersion, std::optional<int> ecuVersion,
                                   bool hasDefinition) {
    const wxString project = firmwareVersionText(projectVersion);
    // With an ECU at 3070, projects of 3070 and 3076 get the plain question about writing, and one
    // of 3060 the question about converting.
    if (ecuVersion && projectVersion >= *ecuVersion)
        return {.target = *ecuVersion, .question = localizedText(Text::askWriteOpenedProject)};
    if (ecuVersion) {
        const wxString ecu = firmwareVersionText(*ecuVersion);
        return {.target = *ecuVersion,
                .question = localizedText(Text::askConvertProjectForEcu, project, ecu, ecu)};
    }
    if (projectVersion == loadedVersion || projectVersion == newestFirmwareVersion)
        return {.target = projectVersion};
    // No could not be honoured without the project's definition, so there is no question.
    if (!hasDefinition) return {.target = newestFirmwareVersion};

    const wxString newest = firmwareVersionText(newestFirmwareVersion);
    return {.target = newestFirmwareVersion,
            .ifNo = projectVersion,
            .question = localizedText(Text::askConvertOrKeepDefinition, project,
                                      firmwareVersionText(loadedVersion), newest),
            .yesLabel = localizedText(Text::convertToFirmware, newest),
            .noLabel = localizedText(Text::loadFirmwareDefinition, project)};
}
