#include "Core/link/valuesQuestion.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisUsers.h"
#include "Core/link/carriedProject.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/texts/textNames.h"

#include <wx/filename.h>

#include <algorithm>
#include <span>
#include <vector>

namespace {

struct DifferentPlaces {
    int count = 0; ///< settings, cells and names
    std::vector<wxString> names;

    void add(const wxString& name, int changes = 1) {
        count += changes;
        if (std::ranges::find(names, name) == names.end()) names.push_back(name);
    }
    wxString text() const {
        constexpr std::ptrdiff_t mostNames = 8;
        wxString list;
        for (const wxString& name : std::span(names).first(std::min(std::ssize(names), mostNames)))
            list += (list.empty() ? "" : ", ") + name;
        return std::ssize(names) > mostNames ? list + L" \u2026" : list;
    }
};

bool differ(const eMemoryMapEntry& a, const eMemoryMapEntry& b) {
    return a.isString() || a.isStructure() ? !std::ranges::equal(a.elementBytes(), b.elementBytes())
                                           : a.getRawValue() != b.getRawValue();
}

int differentCells(const eMemoryMapTblEntry& a, const eMemoryMapTblEntry& b) {
    int count = 0;
    for (int y = 0; y < a.height; ++y)
        for (int x = 0; x < a.width; ++x)
            count += a.getRawCell(x, y) != b.getRawCell(x, y);
    return count;
}

/// Settings go by the pages on which they stand. Both maps have the same definition.
DifferentPlaces compare(const eMemoryMap& open, eMemoryMap& ecu) {
    eConfigTreeStructure tree;
    (void)tree.parseXMLFile(programPaths().projectDefinition(ecu.firmwareVersion()), ecu);
    DifferentPlaces places;
    for (std::size_t i = 0; i < ecu.tables().size(); ++i)
        if (const auto& table = ecu.tables()[i];
            !std::ranges::equal(table.bytes(), open.tables()[i].bytes())) {
            const bool hasCells = findTableNode(table.name, tree);
            places.add(tablePath(table, ecu, tree, "\n").AfterLast('\n'),
                       hasCells ? differentCells(table, open.tables()[i]) : 1);
        }
    for (std::size_t i = 0; i < ecu.variables().size(); ++i) {
        const eMemoryMapEntry& variable = ecu.variables()[i];
        if (belongsToEcu(variable) || !differ(variable, open.variables()[i])) continue;
        const eParamBlock* const page = tree.findPageOf(variable.name);
        page ? places.add(page->windowName) : void(++places.count);
    }
    for (int slot = 0; slot < eUserNames::slotCount(); ++slot)
        if (open.userNames.getUserName(slot) != ecu.userNames.getUserName(slot))
            places.add(localizedText(Text::userNames));
    return places;
}

wxString originOf(const ValuesHome& home) {
    if (!home.file().empty()) return wxFileName(home.file()).GetFullName();
    return home.isFromCar() ? home.car().name : localizedText(Text::unnamedProject);
}

} // namespace

std::optional<LinkQuestion> questionAboutValues(Reunion why, const eMemoryMap& open, eMemoryMap& ecu,
                                                const ValuesHome::Car& car) {
    const bool isOtherFirmware = open.firmwareVersion() != ecu.firmwareVersion();
    eMemoryMap here(isOtherFirmware ? ecu : open); // the open values as this ECU would get them
    const Result<LoadedProject> converted =
        isOtherFirmware ? CarriedProject(open).putInto(here) : Result<LoadedProject>(LoadedProject());

    const bool hasRestarted = why == Reunion::askAfterRestart;
    wxString text = hasRestarted ? localizedText(Text::ecuHasRestarted, car.name)
                                 : localizedText(Text::valuesDiffer, originOf(open.home), car.name);
    wxString send;
    if (converted) {
        const DifferentPlaces places = compare(here, ecu);
        if (places.count == 0 && converted->lacking.empty()) return {};
        text += " " + localizedText(Text::differentPlaces, places.text());
        if (!converted->lacking.empty()) {
            eMemoryMap own(open); // the ECU's definition may lack their rows
            eConfigTreeStructure tree;
            (void)tree.parseXMLFile(programPaths().projectDefinition(own.firmwareVersion()), own);
            text += "\n" + localizedText(Text::ecuLacksSettings, listOfEntries(converted->lacking, &tree));
        }
        send = hasRestarted ? localizedText(Text::sendChangesAgain, places.count)
                            : localizedText(Text::writeProjectToEcu);
    } else {
        text += "\n" + converted.error();
    }
    // One of the two is replaced.
    const ValuesHome::Car& secret = car.isSecret || !open.home.isFromCar() ? car : open.home.car();
    text += "\n" + (secret.isSecret ? localizedText(Text::noCopyBehindPassword, secret.name)
                                    : localizedText(Text::replacedValuesAreKept));
    return LinkQuestion{text,
                        {send,
                         localizedText(hasRestarted ? Text::keepPermanentValues : Text::loadDataFromEcu),
                         localizedText(Text::onlyWatch)}};
}
