/*
 * Compares the open values with those of an ECU and words the question or notice that follows from
 * the result. The open values are first brought under the ECU's definitions where the firmware
 * differs, then compared, and the differences decide whether there is a question and what it
 * names. The same comparison, run against the last known flash content instead of the ECU, tells
 * how many changes would be lost when the open values go.
 */
#include "Core/link/valuesQuestion.h"

#include "Application/configTree/configTree.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/memoryMap/runningEngine.h"
#include "Core/link/carriedProject.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/helpers/textHelpers.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectCompare.h"

#include <algorithm>

namespace {

using Differences = std::vector<eProjectDifference>;

/// Both maps have the same definition.
Differences compare(eMemoryMap& open, eMemoryMap& ecu) {
    eConfigTreeStructure tree;
    (void)tree.parseXMLFile(programPaths().projectDefinition(ecu.firmwareVersion()), ecu);
    return compareProjects(open, ecu, tree, eLogMap());
}

/// Settings, cells and names.
int countOf(const Differences& differences) {
    // Counts the innermost entries: a part without parts of its own counts as one. A kind with two
    // parts, one holding 5 cells and one holding none, gives 6.
    int count = 0;
    for (const eProjectDifference& kind : differences)
        for (const eProjectDifference& each : kind.parts)
            count += std::max<int>(each.parts.size(), 1);
    return count;
}

/// How many changes the flash of their car lacks; nothing when nobody knows what it holds.
std::optional<int> missingInFlash(const eMemoryMap& open) {
    const ValuesHome::Copy& flash = open.home.state().flash;
    // The images are raw bytes laid out by a firmware's definitions, so a copy from another
    // version cannot be laid under the open ones.
    if (flash.firmwareVersion != open.firmwareVersion()) return {};
    eMemoryMap values(open), atStart(open);
    // Only the three images are replaced; the definitions stay those of the open map, as compare()
    // requires.
    atStart.variablesImage = flash.variables;
    atStart.tablesImage = flash.tables;
    atStart.userNames.image = flash.names;
    return countOf(compare(values, atStart));
}

} // namespace

wxString originOf(const ValuesHome& home) {
    // The car goes before the file, so values that came from a car carry its name even if a file
    // is known too.
    if (home.isFromCar()) return home.car().name;
    return home.file().empty() ? localizedText(Text::unnamedProject)
                               : documentPaths().nameWithCar(home.file());
}

std::optional<LinkQuestion> questionAboutValues(Reunion why, const eMemoryMap& open, eMemoryMap& ecu,
                                                const ValuesHome::Car& car) {
    const bool isOtherFirmware = open.firmwareVersion() != ecu.firmwareVersion();
    eMemoryMap here(isOtherFirmware ? ecu : open); // the open values as this ECU would get them
    // With the same firmware nothing needs converting; the empty LoadedProject then stands for
    // success with nothing lacking.
    const Result<LoadedProject> converted =
        isOtherFirmware ? CarriedProject(open).putInto(here) : Result<LoadedProject>(LoadedProject());

    const bool hasRestarted = why == Reunion::askAfterRestart;
    const wxString origin = originOf(open.home);
    // A restart decides the wording first. Otherwise equal names mean that the open values came
    // from this very car and have since diverged from it.
    wxString text = hasRestarted         ? localizedText(Text::ecuHasRestarted, car.name)
                    : origin == car.name ? localizedText(Text::carHasOtherValues, car.name)
                                         : localizedText(Text::valuesDiffer, origin, car.name);
    wxString send = localizedText(Text::writeProjectToEcu);
    const wxString load = localizedText(hasRestarted ? Text::keepPermanentValues : Text::loadDataFromEcu);
    if (converted) {
        const Differences differences = compare(here, ecu);
        // Equal values alone do not suffice: settings that the ECU's firmware lacks would be
        // dropped silently, so they still lead to a question.
        if (differences.empty() && converted->lacking.empty()) return {};
        text += " " + localizedText(Text::differentPlaces, listOfNames(placesOf(differences)));
        if (!converted->lacking.empty())
            text += "\n" + localizedText(Text::ecuLacksSettings, listOfEntries(converted->lacking));
        if (hasRestarted) send = localizedText(Text::sendChangesAgain, countOf(differences));
        for (const wxString& notice : noticesOfOtherParts(here, ecu))
            text += "\n" + notice;
    } else {
        // The cleared text keeps its place in the list of answers, so that the numbers of the
        // other two still match ValuesChoice.
        send.clear();
        text += "\n" + converted.error();
    }
    wxString losses;
    // Sending replaces the ECU's values, so this loss is named only while sending is on offer.
    if (car.isSecret && !send.empty())
        losses += "\n" + localizedText(Text::noCopyBehindPassword, car.name, send);
    if (open.home.isOnlyInSecretCar()) {
        const wxString& name = open.home.car().name;
        // Unknown flash content and zero missing changes both become 0 here, and both lead to the
        // general text without a number.
        const int missing = missingInFlash(open).value_or(0);
        losses += "\n" + (missing ? localizedText(Text::changesWouldBeLost, name, load, missing)
                                  : localizedText(Text::noCopyBehindPassword, name, load));
    }
    // The assurance that replaced values are kept appears only when neither loss applies; the two
    // exclude each other.
    text += losses.empty() ? "\n" + localizedText(Text::replacedValuesAreKept) : losses;
    return LinkQuestion{text, {send, load, localizedText(Text::onlyWatch)}};
}

wxString noticeOfMissingChanges(const eMemoryMap& open) {
    const auto missing = missingInFlash(open);
    const wxString& name = open.home.car().name;
    const wxString file = documentPaths().nameWithCar(open.home.keptIn());
    // No value means that the flash content is unknown, so the notice gives no number; a known 0
    // means that nothing is missing and gives an empty text.
    if (!missing) return localizedText(Text::carStartsWithoutSomeChanges, name, file);
    return *missing ? localizedText(Text::carStartsWithoutChanges, name, *missing, file) : wxString();
}
