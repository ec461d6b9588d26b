/*
 * Brings help files in step with the configuration tree and the windows: missing items are added
 * with default texts, and parameter lists are matched to the definitions. SkeletonPass::keep()
 * loads or starts one file, lets a ScopeUpkeep work on it and saves it if a change was recorded.
 * buildSkeletons() walks down from a top item, while ensureItem() deals with one window.
 * addMissingHelpItems() writes to the help files themselves, upgradeHelp() to copies, where it
 * also migrates bodies and sets the device of parameters. Problems are collected, so one bad file
 * does not stop the rest.
 */
#include "Application/help/helpSkeletons.h"

#include "Application/configTree/configTree.h"
#include "Application/help/helpBodyParts.h"
#include "Application/help/helpDatabase.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisRules.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"

#include <wx/filename.h>

namespace {

// The body that a new item starts with, by kind of node. addNodeItem() uses the row it finds
// without a check, so each kind that occurs in the tree needs one.
struct DefaultText {
    eTreeNodeKind kind;
    const char* text;
};
constexpr DefaultText defaultTexts[] = {
    {eTreeNodeKind::item,
     "\nThis refers to the broad classification of topics or functionalities within the application.\n"},
    {eTreeNodeKind::group, ""},
    {eTreeNodeKind::paramblock, "\nThe help content will cover essential details about parameters, their "
                                "properties, and how to work with them effectively.\n\n{#1}\n"},
    {eTreeNodeKind::table,
     "\nTables provide structured data representation, presenting information in a tabular format for easy "
     "reference and analysis. Detailed explanations and guidelines for working with tables will be provided "
     "here. \n\n{#1}"},
    {eTreeNodeKind::wizard,
     "\nA wizard guides users through the process of configuring parameters, simplifying complex setups\n"},
    {eTreeNodeKind::logGroup,
     "\nThe help content will cover essential details about channels in this particular group.\n{#1}\n"},
    {eTreeNodeKind::function, "\nUser-defined logical functions allow users to create custom operations to "
                              "suit specific needs and requirements\n"},
};
constexpr char defaultWindowText[] = " Here, you can view and analyze relevant information.\n";

// Needs the "defaults" element, so addBody() has to come first. Blocks stand in the order in which
// they are added, which matters to bodies that refer to them by number.
wxXmlNode& addBlock(wxXmlNode& item, const char* name, HelpBlockType type) {
    wxXmlNode& block = *addXmlChild(findXmlChild(&item, "defaults"), name);
    addNumber(&block, "type", static_cast<int>(type));
    return block;
}

wxXmlNode& addRow(wxXmlNode& list, const char* element, const wxString& variable, const wxString& name) {
    wxXmlNode& row = *addXmlChild(&list, element);
    row.AddAttribute("varName", variable);
    row.AddAttribute("name", name);
    return row;
}

// Writes the text straight into the body, without parts. When upgrading, buildSkeletons() passes
// the new item on to migrateItemBody() as well.
void addBody(wxXmlNode& item, const wxString& text) {
    setElementText(*addXmlChild(&item, "bodyTD"), text);
    addXmlChild(&item, "links");
    addXmlChild(&item, "defaults");
}

/// Links to all that is around a node, from the top, and below them its name.
wxString breadcrumbHeader(const eTreeNode& node) {
    wxString links;
    // Goes from the inside out and puts each link in front, so the outermost comes first: for a
    // node in B, which is in A, the line reads A, then B. A node without a parent gets an empty
    // line of links.
    for (const eTreeGroup* group = node.parent; group; group = group->parent)
        links = HelpAddress::of(helpTopicOf(*group)).automaticLink() + " " + links;
    return "\n" + links + "\n##" + node.name;
}

// One axis goes on the line of its heading, as in "**X axis:** Speed [rpm]"; two or more get a
// line each below theirs. The number of names decides this, even if the map lacks one of them and
// it is skipped.
wxString axisLines(const wxString& side, const std::vector<wxString>& axes, const eMemoryMap& map) {
    const bool isOne = axes.size() < 2;
    wxString text = isOne ? "**" + side + " axis:**" : "**Multiple " + side + "-axes available: **\n";
    for (const wxString& name : axes)
        if (const eMemoryMapTblEntry* axis = map.getTable(name))
            text << (isOne ? " " : "&emsp ") << axis->desc << " [" << axis->unit() << "]\n";
    return text;
}

wxString axesDescription(const eParamBlock& node, const eMemoryMap& map) {
    const eMemoryMapTblEntry* const table = map.getTable(node.variable);
    const wxString x = axisLines("X", tableClassAxes(node, map), map);
    // A table with a single row has no Y axis to describe, and neither has one that the map does
    // not know.
    return table && table->height > 1 ? x + axisLines("Y", tableClassAxesForLoad(node, map), map) : x;
}

// One list line per channel, for the body of a log group's window.
wxString logGroupChannelList(const eLogSymbol& group, const eLogMap& liveMap) {
    std::vector<const eLogMapEntry*> channels;
    for (const eLogSymbol::Member& member : group.members)
        channels.push_back(&liveMap.entryAt(member.index));
    // Channels whose membership in this group is negated go last, whatever their priority; within
    // both halves the lower number comes first. Priorities 3, 255 and 1 without negation give 1,
    // 3, 255, and a negated channel of priority 1 would still follow the 255.
    const auto rank = [&](const eLogMapEntry* channel) {
        const auto own = std::ranges::find(channel->groups, group.name, &eLogMapEntry::Membership::group);
        return std::pair(own != channel->groups.end() && own->negated, channel->priority);
    };
    // If all channels have priority 255, the order of the group's members stays, and negation does
    // not move any. The stable sort keeps that order among equals too.
    if (std::ranges::any_of(channels, [](const eLogMapEntry* channel) { return channel->priority != 255; }))
        std::ranges::stable_sort(channels, {}, rank);
    wxString list;
    for (const eLogMapEntry* channel : channels)
        list += "* " + channel->userName + "\n";
    return list;
}

using Parameters = std::vector<const eParamBlockItem*>;

/// The parameters of all pages with this help id. Numbered pages share an item, in which a label that they
/// have in common gets one row.
void collectParameters(const eTreeNode& node, const wxString& helpId, Parameters& parameters) {
    if (node.isGroup()) {
        for (const auto& child : static_cast<const eTreeGroup&>(node).children)
            collectParameters(*child, helpId, parameters);
    } else if (node.path == helpId) {
        for (const eParamBlockItem& row : static_cast<const eParamBlock&>(node).params) {
            // Either a shared label or a shared variable makes a duplicate, and the first one met
            // stays: "Gain" for kp1 on one page hides "Gain" for kp2 on the next. The result holds
            // pointers into the tree, which has to outlive it.
            const auto isSame = [&](const eParamBlockItem* other) {
                return other->name == row.name || other->variable == row.variable;
            };
            if (std::ranges::none_of(parameters, isSame)) parameters.push_back(&row);
        }
    }
}

/// One file on its way through the pass.
class ScopeUpkeep {
public:
    ScopeUpkeep(HelpScopeFile& file, const HelpSubjects& subjects, bool isNew, bool upgrading)
        : m_file(file), m_subjects(subjects), m_isNew(isNew), m_upgrading(upgrading) {}

    bool changed() const { return m_changed; }

    // Visits a node before its children. Pages with the same path share an item: the first visit
    // adds it and later ones find it.
    void buildSkeletons(const eTreeNode& node, const eItem& top) {
        wxXmlNode* item = m_file.findItemById(node.path);
        // A file that a writer has left without the item of its top stays so, until it is upgraded.
        if (!item && (&node != &top || m_isNew || m_upgrading)) item = &addNodeItem(node);
        // An upgrade has added a missing item just above, so there is one here.
        if (m_upgrading) m_changed |= migrateItemBody(*item);
        // Runs for items that were there before too, so a renamed parameter gets its new label on
        // the next pass.
        if (wxXmlNode* list = findXmlChild(findXmlChild(item, "defaults"), "Parameters")) {
            Parameters parameters;
            // Starts from the top and not from this node, as the pages that share the item can be
            // anywhere below it.
            collectParameters(top, node.path, parameters);
            syncParamList(parameters, *list);
        }
        if (node.isGroup())
            for (const auto& child : static_cast<const eTreeGroup&>(node).children)
                buildSkeletons(*child, top);
    }

    // Leaves an existing item alone, so the channel list of a log group is that of the moment when
    // its item was added.
    void ensureItem(const ExplorerRecord& entry) {
        if (m_file.findItemById(entry.help.itemId)) return;
        wxString text = entry.tool.kind == eChildKind::gauge ? entry.label : defaultWindowText;
        const eLogSymbol* const group = m_subjects.liveMap.findGroup(entry.tool.name);
        // The kind is checked as well, because a window of another kind could bear the name of a
        // group.
        if (group && entry.tool.kind == eChildKind::logGroup)
            text = logGroupChannelList(*group, m_subjects.liveMap);
        addBody(m_file.addItem(entry.help.itemId, entry.label, "##" + entry.label), text);
        m_changed = true;
    }

private:
    // Call this only when findItemById() has found nothing for the path.
    wxXmlNode& addNodeItem(const eTreeNode& node) {
        m_changed = true;
        wxXmlNode& item = m_file.addItem(node.path, node.name, breadcrumbHeader(node));
        addBody(item, std::ranges::find(defaultTexts, node.kind, &DefaultText::kind)->text);
        // What is no group is a parameter block, which the cast below relies on.
        if (node.isGroup()) return item;

        const auto& block = static_cast<const eParamBlock&>(node);
        // The block starts empty; buildSkeletons() has syncParamList() fill it right after this. A
        // page without parameters gets no block, and so no list later on.
        if (!block.params.empty()) addBlock(item, "Parameters", HelpBlockType::parameters);
        if (node.kind == eTreeNodeKind::table)
            addBlock(item, "AxesDescription", HelpBlockType::axes)
                .AddAttribute("text", axesDescription(block, m_subjects.map));
        if (node.kind == eTreeNodeKind::logGroup)
            addChannelRows(node.name, addBlock(item, "Channels", HelpBlockType::channels));
        return item;
    }

    // Rows read like "Engine speed [rpm]", or the bare name for a channel without a unit. If the
    // live map does not know the group, the block stays empty.
    void addChannelRows(const wxString& groupName, wxXmlNode& list) const {
        const eLogSymbol* const group = m_subjects.liveMap.findGroup(groupName);
        if (!group) return;
        for (const eLogSymbol::Member& member : group->members) {
            const eLogMapEntry& channel = m_subjects.liveMap.entryAt(member.index);
            const wxString& unit = channel.unit();
            addRow(list, "channel", channel.name, channel.userName + (unit.empty() ? "" : " [" + unit + "]"));
        }
    }

    /// The row of a parameter that is gone stays for as long as it holds a description.
    void syncParamList(const Parameters& parameters, wxXmlNode& list) {
        // Rows by variable. Of several with the same variable the first is taken, and the others
        // are neither updated nor removed.
        std::map<wxString, wxXmlNode*> unclaimed;
        for (wxXmlNode& row : XmlChildren(&list))
            unclaimed.emplace(row.GetAttribute("varName"), &row);
        for (const eParamBlockItem* parameter : parameters) {
            // Taking the row out of the map leaves only rows without a parameter for the loop at
            // the end. A row that is found keeps its place and its description; a new one goes to
            // the end, with an empty name that update() then fills.
            const auto found = unclaimed.extract(parameter->variable);
            wxXmlNode& row = found ? *found.mapped() : addRow(list, "param", parameter->variable, wxString());
            update(row, "name", parameter->name);
            if (m_upgrading)
                update(row, "device",
                       parameter->vetranoOnly ? vetranoWord
                       : parameter->neroxOnly ? neroxWord
                                              : allEditionWords);
        }
        for (const auto& [variable, row] : unclaimed)
            if (row->GetNodeContent().empty()) {
                // The loop runs over the map and not over the list, so removing a node does not
                // disturb it.
                removeNode(row);
                m_changed = true;
            }
    }

    void update(wxXmlNode& row, const wxString& attribute, const wxString& value) {
        // Compared before it is set, and joined with what was recorded earlier, so an unchanged
        // value does not cause a save.
        m_changed |= row.GetAttribute(attribute) != value;
        setAttribute(row, attribute, value);
    }

    HelpScopeFile& m_file;
    const HelpSubjects& m_subjects;
    bool m_isNew;
    bool m_upgrading;
    bool m_changed = false;
};

/// A pass over files, each of which is written once, and only when something was added.
struct SkeletonPass {
    const HelpSubjects& subjects;
    bool upgrading = false;
    std::vector<wxString> problems{};

    // A file that exists but cannot be loaded is reported and left as it is, and the work is not
    // run. A missing file starts as an empty document, which is written only if the work changes
    // it.
    void keep(const wxString& path, const std::function<void(ScopeUpkeep&)>& work) {
        const bool isNew = !wxFileName::FileExists(path);
        auto file = isNew ? HelpScopeFile(path) : HelpScopeFile::load(path);
        if (!file)
            return problems.push_back(localizedText(Text::filePrefix) + path +
                                      localizedText(Text::failedToLoadSuffix));
        ScopeUpkeep upkeep(*file, subjects, isNew, upgrading);
        work(upkeep);
        if (!upkeep.changed()) return;
        if (const auto saved = file->save(); !saved) problems.push_back(saved.error());
    }

    // The item is both the node to start from and the top in which shared pages are looked for.
    void keep(const wxString& path, const eItem& item) {
        keep(path, [&](ScopeUpkeep& upkeep) { upkeep.buildSkeletons(item, item); });
    }
};

} // namespace

// Each top item has its own file, while the windows share one, which is therefore opened once for
// all of them.
std::vector<wxString> addMissingHelpItems(HelpFiles& files, const HelpSubjects& subjects) {
    SkeletonPass pass{subjects};
    for (const eItem* item : subjects.tree.items())
        pass.keep(files.folders().scopePath(item->helpScope), *item);
    pass.keep(files.folders().scopePath(miscHelpTopic({}).scopeFile), [&](ScopeUpkeep& upkeep) {
        for (const ExplorerRecord& entry : subjects.windowEntries())
            upkeep.ensureItem(entry);
    });
    files.forget();
    return pass.problems;
}

// The originals are only read. The copies go into one folder under their file names, and the file
// of the windows is not part of this.
std::vector<wxString> upgradeHelp(const HelpFiles& files, const HelpSubjects& subjects) {
    SkeletonPass pass{subjects, true};
    const wxString folder = files.folders().languageFolder() + "/UpdatedHelp";
    wxFileName::Mkdir(folder, wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
    for (const eItem* item : subjects.tree.items()) {
        const wxString original = files.folders().scopePath(item->helpScope);
        const wxString copy = folder + "/" + wxFileName(original).GetFullName();
        // The order of the tests matters: a copy from an earlier run is continued and not
        // overwritten, and without an original keep() starts a new file. Copying is tried last,
        // and only its failure is a problem here.
        if (wxFileName::FileExists(copy) || !wxFileName::FileExists(original) || wxCopyFile(original, copy))
            pass.keep(copy, *item);
        else
            pass.problems.push_back(localizedText(Text::failedToCreateFile, copy));
    }
    return pass.problems;
}
