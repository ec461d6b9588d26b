/*
 * Checks a second-generation project and then converts it group by group through one shared
 * importer. Two groups feed a later one: the ignition outputs go to the knock conversion, and the
 * result of the output conversion goes to the relinking of PWM activation.
 */
#include "Project/import/v2/v2Groups.h"

#include "Foundation/texts/textNames.h"
#include "Project/import/commonSettings.h"

namespace {

void convertFailSafe(eProjectImporter& importer) {
    copyFailSafeAndDyno(importer);
    importer.copy({"checkEngineLightOutput", "checkEngineLightInvOutput", "canBusTerminator"});
    importer.addReport(Text::v2AdditionalSettingsImported);
}

} // namespace

void checkSourceProject(const eProjectImporter& importer) {
    const int cylinders = importer.source("numCylinders");
    // The count also bounds the loop below: a four-cylinder project has ignitionEvent1 to
    // ignitionEvent4 checked, and its further events are ignored.
    if (cylinders < 2 || cylinders > 8) throwImportError(Text::v2CylinderCountUnsupported);
    for (int event = 1; event <= cylinders; ++event)
        if (const int code = importer.source(numbered("ignitionEvent%d", event)); code < 0 || code > 15)
            throwImportError(Text::v2IgnitionEventInvalid);
}

void convertProject(eProjectImporter& importer) {
    convertSensorsInputs(importer);
    convertEngineStart(importer);
    convertFuel(importer);
    convertKnock(importer, convertIgnition(importer));
    convertIdle(importer);
    convertDbw(importer);
    convertOutputs(importer);
    // The argument is evaluated first, so the functions have been converted before the activations
    // are linked to them.
    relinkPwmActivation(importer, convertOutputsToFunctions(importer));
    convertFailSafe(importer);
    convertVvt(importer);
    convertBoost(importer);
    convertSportFunctions(importer);
}

void warnOfLoadAxis(eProjectImporter& importer, const char* tables) {
    if (importer.isOn("fuelingType"))
        importer.addWarning(wxString::Format(
            "%s were imported over MAP, but an Alpha-N engine reads them over TPS. Please check them.\n",
            tables));
}
