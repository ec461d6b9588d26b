/*
 * Lists trigger presets, applies one to a project and finds out what a project has from them. The
 * wizard state remembers a preset as its position in the list, so the callers must pass the list
 * in the order that listTriggerPresets gives. Both find functions apply presets to copies of the
 * map and compare the results; the project itself is edited only when applyTriggerPreset gets it
 * directly.
 */
#include "Project/presets/triggerPreset.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/wizards/wizardTarget.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"
#include "Project/values/presetDocument.h"

#include <wx/filename.h>

#include <algorithm>

namespace {

// The first symbol of that name counts. Without one the text is empty, which groupsIn does not
// take for "false".
wxString symbolValue(const wxXmlDocument& document, const char* section, const char* name) {
    for (const wxXmlNode& symbol : XmlChildren(findXmlChild(document.GetRoot(), section), "symbol"))
        if (symbol.GetAttribute("name") == name) return symbol.GetAttribute("value");
    return {};
}

// A group is left out only by the exact text "false"; a lacking symbol or another text, such as
// "0", leaves it offered.
TriggerGroups groupsIn(const wxXmlDocument& document) {
    return TriggerGroups()
        .set()
        .set(secondCamGroup, symbolValue(document, "settings", "cam2") != "false")
        .set(camOffsetsGroup, symbolValue(document, "settings", "vvti") != "false");
}

} // namespace

TriggerGroups TriggerPreset::offeredGroups() const {
    const auto document = openPresetDocument(path);
    return document ? groupsIn(*document) : TriggerGroups().set();
}

std::vector<TriggerPreset> listTriggerPresets(const wxString& folder) {
    std::vector<TriggerPreset> presets;
    for (const wxString& path : filesIn(folder, "*.xml", wxDIR_DEFAULT))
        presets.push_back({wxFileName(path).GetName(), path});
    // Case is ignored, and the path decides between equal names from different folders, so the
    // order does not depend on how the files are found. A file that is added or removed shifts the
    // positions of those behind it.
    std::ranges::sort(
        presets, {}, [](const TriggerPreset& preset) { return std::pair(preset.name.Lower(), preset.path); });
    return presets;
}

TriggerGroups findOwnGroups(const eMemoryMap& map, const eConfigTreeStructure& tree, const eParamBlock& node,
                            std::span<const TriggerPreset> presets, int chosen) {
    eMemoryMap former(map), next(map);
    // Read while `former` is still a copy of the project; after setDefaults the state would be
    // that of the defaults.
    const int last = WizardState(former, node, 1).bytes[0];
    former.setDefaults();
    const eMemoryMap defaults(former);
    // With no such position in the list, `former` stays at the defaults, and both comparisons
    // below test the same thing.
    if (last < std::ssize(presets))
        (void)applyTriggerPreset(former, tree, node, presets, last, TriggerGroups().set()); // no ECU has it
    TriggerGroups own;
    for (int i = 0; i < triggerGroupCount; ++i) {
        const auto group = static_cast<TriggerGroup>(i);
        own[group] = !agreeIn(group, map, defaults) && !agreeIn(group, map, former);
    }
    (void)applyTriggerPreset(next, tree, node, presets, chosen, TriggerGroups().set());
    // `next` is the project with the whole chosen preset on it. If the preset could not be loaded,
    // it still equals the project, and no group is reset here.
    for (const char* ofWheel : {"primTrigerType", "numTeeth"})
        if (next.getRawValueByName(ofWheel) != map.getRawValueByName(ofWheel))
            own.reset(primaryTriggerGroup).reset(secondaryTriggerGroup);
    return own;
}

int findTriggerPreset(eMemoryMap& map, const eConfigTreeStructure& tree, const eParamBlock& node,
                      std::span<const TriggerPreset> presets) {
    const int last = WizardState(map, node, 1).bytes[0];
    if (last >= std::ssize(presets)) return noEntry;
    // Applying the remembered preset again must change nothing: a single differing variable or
    // table cell means that the project no longer has it whole.
    eMemoryMap copy(map);
    const auto applied = applyTriggerPreset(copy, tree, node, presets, last, TriggerGroups().set());
    const bool isInUse =
        applied && copy.variablesImage == map.variablesImage && copy.tablesImage == map.tablesImage;
    return isInUse ? last : noEntry;
}

Result<AppliedTrigger> applyTriggerPreset(eMemoryMap& map, const eConfigTreeStructure& tree,
                                          const eParamBlock& node, std::span<const TriggerPreset> presets,
                                          int chosen, TriggerGroups wanted) {
    const auto document = openPresetDocument(presets[chosen].path);
    if (!document) return Failure{localizedText(Text::triggerDefinitionNotLoaded)};
    // Loading into a separate map that starts from defaults keeps a half-read file out of the
    // project.
    const auto preset = std::make_unique<eMemoryMap>(map);
    preset->setDefaults();
    Result<void> loaded = loadXmlVariables(*preset, *document);
    if (findXmlChild(document->GetRoot(), "tables")) loaded &= loadXmlTables(*preset, *document);
    if (!loaded) return Failure{loaded.error()};

    TriggerGroups groups = groupsIn(*document);
    // A second cam in the project brings its group in even when the preset has none, so that the
    // preset's values replace the old pattern.
    if (map.getRawValueByName("cam2Pattern") != 0) groups.set(secondCamGroup);
    // Must come before `groups` is narrowed, or nothing would be left to subtract.
    TriggerGroups leftOut = groups & ~wanted;
    groups &= wanted;
    WizardState state(map, node, 1);
    state.bytes[0] = static_cast<std::uint8_t>(chosen);
    // The position is stored in the same edit as the groups, so one undo takes back both.
    const Result<void> sent = editMap(map, "Trigger wizard", [&](EcuSender& ecu) {
        copyTriggerGroups(groups, *preset, map, tree, ecu);
        state.store(ecu);
    });
    // Compared after the edit: a group that was not wanted but already agrees with the preset need
    // not be named to the user.
    for (int i = 0; i < triggerGroupCount; ++i)
        if (agreeIn(static_cast<TriggerGroup>(i), map, *preset)) leftOut.reset(i);
    const wxString kept = localizedText(Text::leftOutOfPreset) + triggerPlaces(leftOut) + "\n";
    const TriggerComments comments{.warnings = symbolValue(*document, "settings", "comment"),
                                   .heading = symbolValue(*document, "variables", "comment")};
    return AppliedTrigger{leftOut.any() ? kept : wxString(), triggerSummary(groups, map, comments, sent),
                          sent};
}
