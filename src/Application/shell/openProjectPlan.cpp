#include "Application/shell/openProjectPlan.h"

#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/texts/localizedTexts.h"

namespace {

constexpr int convertForEcuText = 171, chooseDefinitionText = 172, convertText = 173, keepText = 174,
              writeToEcuText = 175;

} // namespace

OpenProjectPlan planProjectOpening(int projectVersion, int loadedVersion, std::optional<int> ecuVersion) {
    const wxString project = firmwareVersionText(projectVersion);
    if (ecuVersion && projectVersion >= *ecuVersion)
        return {.target = *ecuVersion, .question = localizedText(writeToEcuText)};
    if (ecuVersion) {
        const wxString ecu = firmwareVersionText(*ecuVersion);
        return {.target = *ecuVersion,
                .question = wxString::Format(localizedText(convertForEcuText), project, ecu, ecu)};
    }
    if (projectVersion == loadedVersion) return {.target = loadedVersion};

    const wxString newest = firmwareVersionText(newestFirmwareVersion);
    return {.target = newestFirmwareVersion,
            .ifNo = projectVersion,
            .question = wxString::Format(localizedText(chooseDefinitionText), project,
                                         firmwareVersionText(loadedVersion), newest),
            .yesLabel = wxString::Format(localizedText(convertText), newest),
            .noLabel = wxString::Format(localizedText(keepText), project)};
}
