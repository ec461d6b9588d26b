/*
 * Collects what is wrong with a project's values into one list of faults, and puts that list, or
 * the part of it that is new, into words. `findFaults` joins the findings about pins, page rules,
 * settings and CAN messages and, when it is given the live channels, those about user functions
 * and missing channels. The order in which it appends them counts later: `firstOf` shows the front
 * one, and `faultOf` takes the first fault that knows the row. `describeNewFaults` matches two
 * such lists by kind, place and details.
 */
#include "Application/parameters/faults.h"

#include "Application/configTree/configTree.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/canFaults.h"
#include "Application/parameters/missingChannels.h"
#include "Application/parameters/parameterRules.h"
#include "Application/parameters/sensorInputs.h"
#include "Application/userLogic/canStreamEdit.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>

namespace {

/// What the pages below a node would refuse. Rows that are grey or hidden do not count.
void addVetoes(const eTreeNode& node, const eMemoryMap& map, const eConfigTreeStructure& tree,
               std::vector<Fault>& faults) {
    if (node.isGroup())
        for (const auto& child : static_cast<const eTreeGroup&>(node).children)
            addVetoes(*child, map, tree, faults);
    if (node.kind == eTreeNodeKind::paramblock) {
        const auto& page = static_cast<const eParamBlock&>(node);
        for (std::size_t i = 0; i < page.params.size(); ++i) {
            const eParamBlockItem& row = page.params[i];
            // A row whose variable this map lacks has no value to judge, so it is passed over.
            const eMemoryMapEntry* const variable = map.getVariable(ifDefined(row.variable));
            if (!variable) continue;
            const wxString veto = findVeto(page, row, variable->getRawValue(), map);
            // The veto comes first, so that the rules of the whole page are worked out only for a
            // refused row. Their result is indexed like `page.params`, so it must keep one entry
            // per row in the same order.
            if (veto.empty() || !applyRules(page, map, tree.features())[i].isInUse) continue;
            // One fault per refused row. The reason goes in twice: in `details` for comparing and
            // printing, in `rows` for the red mark.
            faults.push_back({Fault::Kind::limit,
                              tree.variablePathText(variable->name).BeforeLast('/'),
                              {veto},
                              {{variable->name, veto}}});
        }
    }
}

void addMessages(eMemoryMap& map, const eConfigTreeStructure& tree, const eLogMap* channels,
                 std::vector<Fault>& faults) {
    const eUserCANStreamTable* const stream = canStreamOf(map);
    const CanFaults check{map, tree, channels};
    const auto add = [&](const wxString& place, const wxString& problem) {
        if (!problem.empty()) faults.push_back({Fault::Kind::conflict, place, {problem}});
    };
    for (int message = 0; stream && message < stream->messageCount(); ++message) {
        const wxString place = wxString::Format("CAN message %d", message + 1);
        add(place, check.of(message));
        // Indexes start at 0 and the text at 1: message 0, item 2 reads "CAN message 1, item 3".
        for (int item = 0; item < std::ssize(stream->itemsOf(message)); ++item)
            add(place + wxString::Format(", item %d", item + 1), check.of(message, item));
    }
}

void addFunctions(eMemoryMap& map, const eConfigTreeStructure& tree, const eLogMap& channels,
                  std::vector<Fault>& faults) {
    for (const auto& [function, id] : channelsOfFunctions(map)) {
        const int channel = channels.getChannelIndex(id);
        // A nonzero id that the firmware lacks is reported through `missingChannels`, so it is not
        // reported here as well.
        if (channel == noChannel) continue;
        // Id 0 means that no channel is chosen, so there is no input to look up and a text of its
        // own is used.
        const wxString problem = id ? missingInput(channels.entryAt(channel), map, tree)
                                    : localizedText(Text::operatorLacksChannel);
        if (!problem.empty()) faults.push_back({Fault::Kind::lack, function, {problem}});
    }
}

/// A pin at which fewer clash than before is no new fault.
bool isKnown(const Fault& fault, std::span<const Fault> before) {
    // The details of now must all be among the old ones. If A, B and C shared a pin before, A and
    // B alone are known, but A and D are new. `includes` needs sorted ranges, which `std::set`
    // gives.
    return std::ranges::any_of(before, [&](const Fault& old) {
        return old.kind == fault.kind && old.place == fault.place &&
               std::ranges::includes(old.details, fault.details);
    });
}

wxString lineOf(const Fault& fault) {
    wxString details;
    for (const wxString& detail : fault.details)
        details += (details.empty() ? "" : ", ") + detail;
    return fault.place + (details.empty() ? "" : ": ") + details;
}

} // namespace

std::vector<Fault> findFaults(eMemoryMap& map, const eConfigTreeStructure& tree, const eLogMap* channels) {
    std::vector<Fault> faults = findPinFaults(map, tree);
    for (const eItem* item : tree.items())
        addVetoes(*item, map, tree, faults);
    std::ranges::move(findSettingFaults(map, tree), std::back_inserter(faults));
    addMessages(map, tree, channels, faults);
    if (!channels) return faults;
    addFunctions(map, tree, *channels, faults);
    // The whole line becomes the place and the details stay empty, so `isKnown` compares such
    // faults by the line alone.
    for (const wxString& line : missingChannels(map, *channels))
        faults.push_back({Fault::Kind::channel, line, {}});
    return faults;
}

wxString faultOf(const eMemoryMapEntry& variable, std::span<const Fault> faults) {
    for (const Fault& fault : faults)
        if (const auto row = fault.rows.find(variable.name); row != fault.rows.end()) return row->second;
    return {};
}

wxString firstOf(std::span<const Fault> faults) {
    if (faults.empty()) return {};
    // Counts the others only: three faults give the first one and " (+2)".
    const wxString others =
        faults.size() > 1 ? wxString::Format(" (+%d)", int(faults.size()) - 1) : wxString();
    return localizedText(Text::settingsStillRed, lineOf(faults.front()) + others);
}

wxString describeNewFaults(std::span<const Fault> before, std::span<const Fault> now, ChangeSource source) {
    static constexpr struct {
        Fault::Kind kind;
        Text text;
        // Compared with `<`, so the order of `ChangeSource` matters: a page is asked about the
        // first three groups, a wizard also about `conflict`, and `other` about all five.
        ChangeSource from; ///< and later ones are asked about it
    } groups[] = {
        {Fault::Kind::pin, Text::pinsWouldClash, ChangeSource::page},
        {Fault::Kind::channel, Text::channelsWouldBeMissing, ChangeSource::page},
        {Fault::Kind::limit, Text::settingsWouldContradict, ChangeSource::page},
        {Fault::Kind::conflict, Text::settingsWouldNotWork, ChangeSource::wizard},
        {Fault::Kind::lack, Text::settingsWouldNotWork, ChangeSource::other},
    };
    wxString description;
    for (const auto& group : groups) {
        if (source < group.from) continue;
        wxString lines;
        for (const Fault& fault : now)
            if (fault.kind == group.kind && !isKnown(fault, before)) lines += lineOf(fault) + "\n";
        if (!lines.empty()) description += localizedText(group.text, lines) + "\n";
    }
    return description;
}
