/*
 * Translates between tree nodes, window subjects and the names under which desktops store windows.
 * The kind of a node, and for tables and wizards also its variable or class, decides its window in
 * windowOf, and the subject of a node follows from that. A stored window is a pair of name and
 * key: savedNameOf writes it and findSavedWindow reads it back, so a change to one needs the same
 * change in the other. Whatever cannot be found gives an empty result.
 */
#include "Application/configTree/windowTitles.h"

#include "Application/configTree/configTree.h"
#include "Application/desktops/windowKinds.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>

namespace {

struct Wizard {
    const char* wndClass;
    NodeWindow window;
};
constexpr Wizard wizards[] = {
    {"eAutotune", NodeWindow::autotune},
    {"eUserCANStream", NodeWindow::canStream},
    {"eDBWWizard", NodeWindow::throttleCalibration},
    {"ePressureWizard", NodeWindow::pressureWizard},
    {"eTemperatureWizard", NodeWindow::temperatureWizard},
    {"eInjectorsWizard", NodeWindow::injectorsWizard},
    {"eCoilsWizard", NodeWindow::coilsWizard},
    {"eTriggerWizard", NodeWindow::triggerWizard},
    {"eComment", NodeWindow::projectComment},
};

// Only pages, tables, log groups and autotune have a subject; groups, user functions and the other
// wizards give an empty one. The casts rely on windowOf, which answers page or table only for
// those kinds of node, and these are built as eParamBlock.
std::optional<WindowSubject> subjectOf(const eTreeNode& node, const eMemoryMap& map) {
    switch (windowOf(node, map)) {
    case NodeWindow::parameterPage:
        return WindowSubject{.kind = eChildKind::variables, .node = static_cast<const eParamBlock*>(&node)};
    case NodeWindow::table2D:
    case NodeWindow::table3D:
        return WindowSubject{.kind = eChildKind::table, .node = static_cast<const eParamBlock*>(&node)};
    case NodeWindow::logGroup:
        return WindowSubject{.kind = eChildKind::logGroup, .name = node.name};
    case NodeWindow::autotune:
        return WindowSubject{.kind = eChildKind::autotune};
    default:
        return {};
    }
}

/// Stored desktops name these windows by other labels than the tree.
struct OtherName {
    const char* saved;
    const char* window;
};
constexpr OtherName otherNames[] = {
    {"Injector opening time", "Injector dead time"},
    {"Secondary injector opening time", "Secondary injector dead time"},
    {"Largest enleanment", "Maximum enleanment"},
    {"Largest enrichment", "Maximum enrichment"},
    {"Largest throttle opening", "Maximum throttle opening"},
    {"Least oil pressure", "Minimum oil pressure"},
    {"Oxygen sensor parameters", "Lambda sensor parameters"},
    {"Second oxygen sensor", "Second lambda sensor"},
};

const eParamBlock* findSavedNode(const SavedName& saved, const eConfigTreeStructure& tree) {
    // The stored name is tried as it stands first, so a node that really carries one of the other
    // labels wins over the translation.
    if (const eParamBlock* node = tree.findParamBlock(saved.key, saved.name)) return node;
    const auto other =
        std::ranges::find_if(otherNames, [&](const auto& row) { return saved.name == row.saved; });
    // The translated label is sought under the same top-level item: "Least oil pressure" leads to
    // "Minimum oil pressure" there.
    return other == std::end(otherNames) ? nullptr : tree.findParamBlock(saved.key, other->window);
}

std::optional<WindowSubject> findSavedGauge(const wxString& channelName, const eLogMap& liveMap) {
    const int channel = liveMap.findChannelIndex(ifDefined(channelName));
    // The sign must be tested first, since a negative index has no entry. A channel without a
    // gauge gives no window either.
    if (channel < 0 || !liveMap.entryAt(channel).gauge) return {};
    return WindowSubject{
        .kind = eChildKind::gauge, .number = channel, .name = liveMap.entryAt(channel).userName};
}

std::optional<WindowSubject> findSavedLogGroup(const wxString& name, const eLogMap& liveMap) {
    // The three custom groups are accepted without asking the live map; any other name must be a
    // group in it.
    const bool isCustom = name == "Custom 1" || name == "Custom 2" || name == "Custom 3";
    if (!isCustom && !liveMap.findGroup(name)) return {};
    return WindowSubject{.kind = eChildKind::logGroup, .name = name};
}

std::optional<WindowSubject> findSavedTool(const WindowKind& tool, const wxString& key) {
    WindowSubject subject{.kind = tool.kind};
    // The key of a kind without numbers is ignored, whatever it holds.
    if (!tool.isNumbered()) return subject;
    long number = 0;
    if (!key.ToCLong(&number) || number < tool.firstKey || number > tool.lastKey) return {};
    // Keys count from firstKey, subjects from 1. With a firstKey of 0, the key "2" becomes number
    // 3, and savedNameOf turns 3 back into "2".
    subject.number = static_cast<int>(number) - tool.firstKey + 1;
    return subject;
}

} // namespace

// Works from the node's kind alone where it can. For tables and wizards it casts to eParamBlock,
// so nodes of these kinds must be of that type.
NodeWindow windowOf(const eTreeNode& node, const eMemoryMap& map) {
    switch (node.kind) {
    case eTreeNodeKind::item:
    case eTreeNodeKind::group:
        return NodeWindow::children;
    case eTreeNodeKind::paramblock:
        return NodeWindow::parameterPage;
    case eTreeNodeKind::logGroup:
        return NodeWindow::logGroup;
    case eTreeNodeKind::function:
        return NodeWindow::userFunction;
    case eTreeNodeKind::table: {
        const eMemoryMapTblEntry* table = map.getTable(static_cast<const eParamBlock&>(node).variable);
        // A table that the map lacks has no height to choose by, and so no window.
        if (!table) return NodeWindow::none;
        return table->height > 1 ? NodeWindow::table3D : NodeWindow::table2D;
    }
    case eTreeNodeKind::wizard:
        for (const Wizard& wizard : wizards)
            if (static_cast<const eParamBlock&>(node).wndClass == wizard.wndClass) return wizard.window;
        // A wizard whose class is not listed opens nothing.
        return NodeWindow::none;
    }
    return NodeWindow::none;
}

wxString windowTitle(const eParamBlock& node, const eMemoryMap& map) {
    // Needs a node with a parent, which top-level items do not have. A table "VE table 1" in the
    // group "VE" with the unit "%" is titled "VE - VE table 1 [%]"; without a unit the brackets
    // are left out.
    const wxString title = node.parent->name + " - " + node.windowName;
    const eMemoryMapTblEntry* table = map.getTable(node.variable);
    const wxString unit = table ? table->getUnitText() : wxString();
    return unit.empty() ? title : title + " [" + unit + "]";
}

std::optional<WindowSubject> subjectOf(const ExplorerRecord& record, const eMemoryMap& map) {
    // Calls the overload for nodes, so a record of a group or most wizards still ends up without a
    // subject.
    if (record.kind == ExplorerRecord::Kind::node) return subjectOf(*record.node, map);
    if (record.kind == ExplorerRecord::Kind::tool) return record.tool;
    return {};
}

wxString toolTitle(const WindowSubject& subject) {
    const WindowKind& kind = windowKind(subject.kind);
    if (kind.isNumbered()) return localizedText(kind.title, subject.number);
    // A kind without a title text of its own shows the name that the subject carries.
    return kind.title == Text::none ? subject.name : localizedText(kind.title);
}

SavedName savedNameOf(const WindowSubject& subject, const eConfigTreeStructure& tree,
                      const eLogMap& liveMap) {
    // windowName is unique only within a top-level item, so the item's name is stored as the key.
    // The result of findTopItem is used unchecked, so the node must belong to this tree.
    if (subject.node) return {subject.node->windowName, tree.findTopItem(*subject.node)->name};
    const WindowKind& kind = windowKind(subject.kind);
    // Stores the channel's name rather than its index, and findSavedGauge looks the index up again
    // in the live map at hand.
    if (subject.kind == eChildKind::gauge) return {kind.word, liveMap.entryAt(subject.number).name};
    if (subject.kind == eChildKind::logGroup) return {kind.word, subject.name};
    // Kinds without numbers store "0" as a placeholder that is not read back.
    return {kind.word, wxString::Format("%d", kind.isNumbered() ? subject.number - 1 + kind.firstKey : 0)};
}

std::optional<WindowSubject> findSavedWindow(const SavedName& saved, const eConfigTreeStructure& tree,
                                             const eMemoryMap& map, const eLogMap& liveMap) {
    // The words of the window kinds take precedence: a stored name that matches one is never
    // sought in the tree, even if its key leads to nothing.
    if (const WindowKind* tool = findWindowKind(saved.name)) {
        if (tool->kind == eChildKind::gauge) return findSavedGauge(saved.key, liveMap);
        if (tool->kind == eChildKind::logGroup) return findSavedLogGroup(saved.key, liveMap);
        return findSavedTool(*tool, saved.key);
    }

    const eParamBlock* node = findSavedNode(saved, tree);
    const auto subject = node ? subjectOf(*node, map) : std::nullopt;
    // Only pages and tables carry a node in their subject. Log groups and autotune found through
    // the tree are turned down, because savedNameOf stores them under the word of their kind.
    return subject && subject->node ? subject : std::nullopt;
}
