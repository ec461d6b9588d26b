/*
 * Flattens the configuration tree, the live data tools and the gauges into one list of records for
 * the explorer and its search. ExplorerRecords::build() lets a Builder append each entry behind
 * the one that holds it, so a parent's index is always smaller than those of its children, and a
 * single forward pass can rely on the parent being done. Records point into the tree, so the list
 * must be built anew when the tree is replaced. Labels of user functions are filled in afterwards
 * by refreshFunctionLabels().
 */
#include "Application/configTree/explorerRecords.h"

#include "Application/configTree/configTree.h"
#include "Application/configTree/strategyFilter.h"
#include "Application/desktops/windowKinds.h"
#include "Application/liveData/logMap.h"
#include "Application/userLogic/userFunctions.h"

#include <algorithm>

namespace {

using Kind = ExplorerRecord::Kind;

// Becomes the subject of one window, and the table's order is that of the explorer. The kind
// `none` marks the entry that becomes the list of math channels instead of a tool.
struct Tool {
    const char* label;
    eChildKind kind;
    int number = 0;
    const char* name = ""; ///< of a log group that the user fills himself
};
constexpr Tool tools[] = {
    {"Custom #1", eChildKind::logGroup, 0, "Custom 1"},
    {"Custom #2", eChildKind::logGroup, 0, "Custom 2"},
    {"Custom #3", eChildKind::logGroup, 0, "Custom 3"},
    {"Graph #1", eChildKind::graphLog, 1},
    {"Math functions", eChildKind::none},
    {"Tune Display", eChildKind::tuneDisplay},
    {"Scope", eChildKind::scope},
    {"Dyno", eChildKind::dyno},
    {"Autotune", eChildKind::autotune},
    {"Scatter #1", eChildKind::scatter, 1},
    {"Scatter #2", eChildKind::scatter, 2},
};

/// Wizards that are known by an icon of their own.
struct WizardIcon {
    const char* wndClass;
    const char* icon;
};
constexpr WizardIcon wizardIcons[] = {
    {"eUserCANStream", "canStream"},
    {"ePassword", "password"},
    {"eAutotune", "autotune"},
    {"eComment", "comment"},
};

/// What people call a thing who do not know the label. Their words find it like those of a page's rows.
struct EverydayWords {
    // Has to be in small letters, since it is looked for in lowered text. It matches anywhere in
    // there: "cam #" finds "Cam #1" as well as "Cam #2".
    const char* label;
    // Added as a row of its own. A line break within makes two rows, so that "redline" alone
    // equals a whole row and scores as such for a setting.
    const char* words;
};
constexpr EverydayWords everydayWords[] = {
    {"clt", "coolant water engine temperature"},
    {"iat", "intake air temperature"},
    {"tps", "throttle position"},
    {"throttle position", "tps"},
    {"vss", "speedometer"},
    {"egt", "exhaust gas temperature"},
    {"wideband", "oxygen o2 lambda probe"},
    {"dead time", "opening time latency"},
    {"injector flow", "injector size cc"},
    {"displacement", "engine size capacity litres"},
    {"number of cylinders", "cylinder count"},
    {"ve table 1", "fuel map"},
    {"ignition table 1", "ignition map ignition timing spark advance"},
    {"ignition lock", "base timing light"},
    {"idle target", "idle speed idle rpm stalling"},
    {"rev limit", "rpm limit\nredline"},
    {"primary trigger", "crankshaft trigger wheel"},
    {"adaptive sensitivity", "crank sensor"},
    {"cam #", "camshaft"},
    {"dbw", "electronic throttle pedal"},
    {"cranking", "cold start"},
    {"nitrous", "nos"},
    {"dwell", "coil charge time"},
    {"boost target", "turbo pressure"},
    {"lambda target 1", "air fuel ratio mixture afr target"},
    {"warm-up", "choke"},
    {"overrun", "deceleration fuel cut off"},
    {"barometric correction", "altitude"},
    {"flex fuel", "e85"},
    {"knock sensor", "pinging detonation"},
    {"launch control", "two step"},
    {"gear shift", "quickshifter"},
    {"tachometer", "rev counter"},
    {"alternator", "charging"},
    {"check engine", "warning light"},
    {"errors and cuts", "misfire fault error codes trouble codes"},
};

wxString iconOf(const eTreeNode& node) {
    // Only wizards are known to be parameter blocks here, so the kind is tested before the cast.
    if (node.kind == eTreeNodeKind::wizard)
        for (const WizardIcon& row : wizardIcons)
            if (static_cast<const eParamBlock&>(node).wndClass == row.wndClass) return row.icon;
    return node.icon;
}

class Builder {
public:
    Builder(std::vector<ExplorerRecord>& records, std::uint8_t ecuFeatures)
        : m_records(records), m_features(ecuFeatures) {}

    void addGroup(const eTreeGroup& group, int parent) {
        // Depth first: an item at 0 with a group of one page, then a page of its own, gives group
        // 1 (parent 0), page 2 (parent 1) and page 3 (parent 0).
        for (const auto& child : group.children) {
            // A child left out takes its whole branch along, as the recursion below is not
            // reached.
            if (!child->isAvailable() || child->name == debugPage) continue;
            ExplorerRecord& record = add(child->name, iconOf(*child), Kind::node, parent);
            // Must be done before the recursion: adding further records may move the vector's
            // contents and leave `record` dangling. From then on only the index is used.
            describe(record, *child);
            const int index = lastIndex();
            if (child->isGroup()) addGroup(static_cast<const eTreeGroup&>(*child), index);
        }
    }

    int addTopItem(const eItem& item) {
        describe(add(item.name, item.icon, Kind::heading, -1), item);
        return lastIndex();
    }

    int addHeading(const char* label, const char* icon) {
        add(label, icon, Kind::heading, -1);
        return lastIndex();
    }

    void addWindow(const wxString& label, const WindowSubject& tool, const char* helpPrefix, int parent) {
        // The kind `none` has no window to take an icon from, so windowKind() is not asked for it.
        const bool isWindow = tool.kind != eChildKind::none;
        ExplorerRecord& record = isWindow ? add(label, windowKind(tool.kind).icon, Kind::tool, parent)
                                          : add(label, "math", Kind::mathChannels, parent);
        record.tool = tool;
        record.help = {"\\MiscElements.xml", helpPrefix + itemTitle(label)};
        // Comes last because it searches the label that add() has lowered.
        addEverydayWords(record);
    }

private:
    int lastIndex() const { return static_cast<int>(m_records.size()) - 1; }

    ExplorerRecord& add(const wxString& label, const wxString& icon, Kind kind, int parent) {
        return m_records.emplace_back(ExplorerRecord{
            .label = label, .icon = icon, .kind = kind, .parent = parent, .searchLabel = label.Lower()});
    }

    void describe(ExplorerRecord& record, const eTreeNode& node) {
        record.node = &node;
        record.help = {node.helpScope, node.path};
        // Numbered from 0 in the order in which they are added; a function that is left out uses
        // up no number. refreshFunctionLabels() asks for the user's label by this number.
        if (node.kind == eTreeNodeKind::function) record.function = m_functions++;
        // Only rows that this edition and the connected ECU have can be found. Each ends in a line
        // break, by which the search tells a whole row from a part of one.
        if (!node.isGroup())
            for (const eParamBlockItem& row : static_cast<const eParamBlock&>(node).params)
                if (row.isAvailable() && row.matches(m_features))
                    record.searchParameters += row.name.Lower() + "\n";
        addEverydayWords(record);
    }

    static void addEverydayWords(ExplorerRecord& record) {
        // A copy, so that words added below do not bring in further ones: "TPS" gains "throttle
        // position", but that does not add "tps" in turn.
        const wxString known = record.searchLabel + "\n" + record.searchParameters;
        for (const EverydayWords& each : everydayWords)
            if (known.find(each.label) != wxString::npos)
                record.searchParameters += wxString(each.words) + "\n";
    }

    std::vector<ExplorerRecord>& m_records;
    std::uint8_t m_features;
    int m_functions = 0;
};

// Returns channel indices, not positions in the sorted list, since the gauge windows are addressed
// by channel. Names that differ only in case keep the order of the map.
std::vector<int> gaugeChannels(const eLogMap& liveMap) {
    std::vector<int> channels;
    for (int i = 0; i < liveMap.channelCount(); ++i)
        if (liveMap.entryAt(i).gauge && liveMap.entryAt(i).isAvailable()) channels.push_back(i);
    std::ranges::stable_sort(channels, [&](int a, int b) {
        return liveMap.entryAt(a).userName.CmpNoCase(liveMap.entryAt(b).userName) < 0;
    });
    return channels;
}

} // namespace

void ExplorerRecords::build(const eConfigTreeStructure& tree, const eLogMap& liveMap,
                            bool withConfiguration) {
    // Indices and references that were taken from the former list are void from here on.
    m_records.clear();
    Builder builder(m_records, tree.features());
    // The heading is an argument of addGroup(), so it is added before anything that it holds.
    if (withConfiguration)
        for (const eItem* item : tree.items())
            if (isStrategyGroupAvailable(item->name)) builder.addGroup(*item, builder.addTopItem(*item));

    const int log = builder.addHeading("Log", "logCategory");
    for (const eLogSymbol& group : liveMap.groups())
        builder.addWindow(group.name, {.kind = eChildKind::logGroup, .name = group.name}, "log_", log);
    for (const Tool& tool : tools)
        builder.addWindow(tool.label, {.kind = tool.kind, .number = tool.number, .name = tool.name}, "log_",
                          log);

    const int gauges = builder.addHeading("Gauges", "gauge");
    for (const int channel : gaugeChannels(liveMap)) {
        const wxString& name = liveMap.entryAt(channel).userName;
        builder.addWindow(name, {.kind = eChildKind::gauge, .number = channel, .name = name}, "gauge_",
                          gauges);
    }
}

// Made from the current labels, as in "Log/Graph #1"; renaming a user function therefore changes
// its path. The index must be that of an existing entry.
wxString ExplorerRecords::pathOf(int index) const {
    wxString path = m_records[index].label;
    for (int i = m_records[index].parent; i >= 0; i = m_records[i].parent)
        path = m_records[i].label + "/" + path;
    return path;
}

// build() labels functions with the names from the tree, so call this after each build too. A
// second call without renaming in between returns nothing.
std::vector<int> ExplorerRecords::refreshFunctionLabels(const eUserFunctions& functions) {
    std::vector<int> changed;
    for (std::size_t i = 0; i < m_records.size(); ++i) {
        ExplorerRecord& record = m_records[i];
        if (record.function < 0) continue;
        const wxString label = functions.functionLabel(record.function);
        if (label == record.label) continue;
        record.label = label;
        // The search reads only the lowered label, so both have to change together.
        record.searchLabel = label.Lower();
        changed.push_back(static_cast<int>(i));
    }
    return changed;
}
