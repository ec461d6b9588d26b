/*
 * Builds the configuration tree by walking the XML from the items down through nested groups to
 * the leaves. One Reader serves the whole definition and carries the state that the nodes share:
 * the help file of the current item, the ids of the open groups and the list of problems. Reading
 * also writes to the memory map, where each known parameter variable gets its init mask noted. Odd
 * input adds a problem or is passed over, and reading goes on.
 */
#include "Application/configTree/treeParser.h"

#include "Application/configTree/helpKeys.h"
#include "Application/configTree/ruleParser.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/memoryMap/symbolAttributes.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>

namespace {

/// Element names are wide, for comparing them with thousands of elements without a conversion.
struct LeafElement {
    const wchar_t* name;
    eTreeNodeKind kind;
    const char* icon;
};
constexpr LeafElement leafElements[] = {
    {L"paramblock", eTreeNodeKind::paramblock, "listView"},
    {L"table", eTreeNodeKind::table, "table3d"},
    {L"wizard", eTreeNodeKind::wizard, "wizard"},
    {L"function", eTreeNodeKind::function, "function"},
    {L"logGroup", eTreeNodeKind::logGroup, "log"},
};

void readFeatures(eFeature& feature, const SymbolAttributes& attributes) {
    // The cast keeps the low eight bits, so a written 257 would count as 1.
    feature.featureIncl = static_cast<std::uint8_t>(attributes.integer("featureIncl", 0));
    feature.featureExcl = static_cast<std::uint8_t>(attributes.integer("featureExcl", 0));
    feature.neroxOnly = attributes.integer("neroxOnly", 0) != 0;
    feature.vetranoOnly = attributes.integer("vetranoOnly", 0) != 0;
}

class Reader {
public:
    // The variable "initMask" is looked up once for all parameters. It may be null, and then each
    // parameter's mask is 0.
    explicit Reader(eMemoryMap& map) : m_map(map), m_initMasks(map.getVariable("initMask")) {}

    void readItem(const wxXmlNode& element) {
        const SymbolAttributes attributes(element);
        auto item = std::make_unique<eItem>();
        item->name = attributes.text("name", "undefined name");
        item->icon = attributes.text("icon", "configuration");
        readFeatures(*item, attributes);
        // Must come before setHelp and readChildren, because this item and everything below it
        // copy the help file from the member.
        m_helpScope = helpScopeOf(item->name);
        setHelp(*item, itemTitle(item->name));
        readChildren(element, *item);
        // Moving the pointer does not move the item itself, so the parent pointers that the
        // children already hold stay valid.
        m_tree.items.push_back(std::move(item));
    }

    // Moves the tree out of the reader, so it belongs after the last readItem.
    ParsedTree takeTree() { return std::move(m_tree); }

private:
    void readChildren(const wxXmlNode& element, eTreeGroup& parent) {
        for (const wxXmlNode& child : XmlChildren(&element)) {
            std::unique_ptr<eTreeNode> node = readNode(child, parent);
            // Null stands for an unknown element or a page that readLeaf leaves out; neither gets
            // a place in the tree.
            if (node) parent.children.push_back(std::move(node));
        }
    }

    std::unique_ptr<eTreeNode> readNode(const wxXmlNode& element, const eTreeGroup& parent) {
        if (element.GetName() == L"group") return readGroup(element, parent);
        for (const LeafElement& leaf : leafElements)
            if (element.GetName() == leaf.name) return readLeaf(element, leaf, parent);
        return nullptr;
    }

    std::unique_ptr<eTreeNode> readGroup(const wxXmlNode& element, const eTreeGroup& parent) {
        const SymbolAttributes attributes(element);
        auto group = std::make_unique<eTreeGroup>(eTreeNodeKind::group);
        group->parent = &parent;
        group->name = attributes.text("name", "undefined group");
        group->icon = attributes.text("icon", "group");
        const wxString id = itemTitle(group->name);
        // Comes before the push, since setHelp appends the node's own id itself and the list
        // should hold only the groups around it.
        setHelp(*group, id);
        // The id stays on the list just while the children are read. Without the matching pop,
        // later siblings would get this group in their help paths.
        m_groupIds.push_back(id);
        readChildren(element, *group);
        m_groupIds.pop_back();
        return group;
    }

    std::unique_ptr<eTreeNode> readLeaf(const wxXmlNode& element, const LeafElement& leaf,
                                        const eTreeGroup& parent) {
        const SymbolAttributes attributes(element);
        // Returns before any row is read, so a page left out here adds neither problems nor init
        // masks.
        if (leaf.kind == eTreeNodeKind::paramblock && attributes.flag("is8HP", false)) return nullptr;

        auto node = std::make_unique<eParamBlock>(leaf.kind);
        node->parent = &parent;
        node->name = attributes.text("name", "undefined name");
        node->icon = leaf.icon;
        node->windowName = attributes.text("windowName");
        // Stored desktops and window links find a window by windowName, so a leaf without one goes
        // by its visible name.
        if (node->windowName.empty()) node->windowName = node->name;
        switch (leaf.kind) {
        case eTreeNodeKind::paramblock:
            readPage(*node, element);
            break;
        case eTreeNodeKind::table:
            node->variable = attributes.text("variable", "undefined variable");
            // Only a table that the map knows with a height of 1 gets the flat icon; an unknown
            // one keeps "table3d".
            if (const eMemoryMapTblEntry* table = m_map.getTable(node->variable); table && table->height == 1)
                node->icon = "table2d";
            // A table also has the window class and parameters that wizards and functions read
            // below.
            [[fallthrough]];
        case eTreeNodeKind::wizard:
        case eTreeNodeKind::function:
            node->wndClass = attributes.text("wndClass", "undefined class");
            node->wndParam1 = attributes.text("wndParam1");
            node->wndParam2 = attributes.text("wndParam2");
            node->wndParam3 = attributes.text("wndParam3");
            break;
        default:
            break;
        }
        readFeatures(*node, attributes);
        const bool isLogGroup = leaf.kind == eTreeNodeKind::logGroup;
        // The prefix keeps a log group's id apart from that of a page with the same name. A
        // function keeps its digits and loses what follows the last "#": "Idle 4#2" gives "Idle4",
        // while a table "VE table 2" gives "VEtable1".
        setHelp(*node, (isLogGroup ? "logGroup_" : "") +
                           itemTitle(node->name, leaf.kind != eTreeNodeKind::function));
        return node;
    }

    void readPage(eParamBlock& page, const wxXmlNode& element) {
        const SymbolAttributes attributes(element);
        page.windowLinkItem = attributes.text("windowLinkItem");
        page.windowLinkName = attributes.text("windowLinkName");
        for (const wxXmlNode& child : XmlChildren(&element))
            if (child.GetName() == L"param")
                page.params.push_back(readParam(child));
            else if (child.GetName() == L"rule")
                page.rules.push_back(readRule(child, m_tree.problems));
        // Waits for the end of the loop because a rule may stand before the param element that it
        // names.
        checkRuleArguments(page, m_map, m_tree.problems);
    }

    eParamBlockItem readParam(const wxXmlNode& element) {
        const SymbolAttributes attributes(element);
        eParamBlockItem row;
        row.name = attributes.text("name", "undefined name");
        row.variable = attributes.text("variable", "undefined variable");
        row.color = attributes.integer("color", 0);
        readFeatures(row, attributes);

        const eMemoryMapEntry* variable = m_map.getVariable(row.variable);
        // A row whose variable is missing or is a structure is reported by its label but still
        // returned, so the page keeps it and rules can refer to it.
        if (!variable || variable->isStructure())
            m_tree.problems.push_back(localizedText(Text::variableNotFound, row.name));
        // Without the attribute, the name "none" is looked up in the value list. A negative result
        // is raised to 0 before it is noted.
        const int mask =
            m_initMasks ? m_initMasks->values.findListValue(attributes.text("initMask", "none")) : 0;
        if (variable) m_map.addInitMask(*variable, std::max(mask, 0));
        return row;
    }

    /// A group that is called like the node does not stand in the node's path.
    void setHelp(eTreeNode& node, const wxString& id) const {
        node.helpScope = m_helpScope;
        // Appends to the path, so it may run once per node. Inside the group "VE", a table "VE
        // table 1" gets "VE/VEtable1", but a page that is itself called "VE" gets just "VE".
        for (const wxString& groupId : m_groupIds)
            if (groupId != id) node.path += groupId + "/";
        node.path += id;
    }

    eMemoryMap& m_map;
    const eMemoryMapEntry* m_initMasks;
    ParsedTree m_tree;
    wxString m_helpScope;
    std::vector<wxString> m_groupIds; ///< of the groups around the element being read, outermost first
};

} // namespace

ParsedTree readConfigTree(const wxXmlNode& root, eMemoryMap& map) {
    // A single reader for all configuration elements puts their items into one list, in the order
    // of the file.
    Reader reader(map);
    for (const wxXmlNode& configuration : XmlChildren(&root, "configuration"))
        for (const wxXmlNode& item : XmlChildren(&configuration, "item"))
            reader.readItem(item);
    return reader.takeTree();
}
