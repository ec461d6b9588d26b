/*
 * Loads the configuration tree from a definition file and answers lookups in it. `m_allItems` owns
 * the nodes, while `m_items` holds plain pointers to those top-level items that match the feature
 * byte and are available; selectItems() derives the second from the first after each parse and
 * each new byte. Lookups by name, link or variable start from `m_items` and take the first hit,
 * going depth first below an item. Pointers that they return are valid until the tree is cleared
 * or parsed again.
 */
#include "Application/configTree/configTree.h"

#include "Application/configTree/treeParser.h"
#include "Application/memoryMap/definitionFile.h"
#include "Application/memoryMap/memoryMap.h"

#include <wx/log.h>

#include <algorithm>

namespace {

/// The first node below a group that matches, each one before those that it holds.
template <typename Matches>
const eTreeNode* findBelow(const eTreeGroup& group, const Matches& matches) {
    // The group itself is not tested, so a caller that may also mean the item has to compare it
    // first, as findItemByLink() does.
    for (const auto& child : group.children) {
        if (matches(*child)) return child.get();
        if (!child->isGroup()) continue;
        if (const eTreeNode* found = findBelow(static_cast<const eTreeGroup&>(*child), matches)) return found;
    }
    return nullptr;
}

/// The same for nodes that open a window.
template <typename Matches>
const eParamBlock* findBlock(std::span<const eItem* const> items, const Matches& matches) {
    // The group test must come first: the cast holds only for nodes that are not groups.
    const auto isMatch = [&](const eTreeNode& node) {
        return !node.isGroup() && matches(static_cast<const eParamBlock&>(node));
    };
    for (const eItem* item : items)
        if (const eTreeNode* node = findBelow(*item, isMatch)) return static_cast<const eParamBlock*>(node);
    return nullptr;
}

/// The names of everything around a node, from the top, with a separator behind each.
wxString namesAbove(const eTreeNode& node, const wxString& separator) {
    wxString names;
    // Walks upward and puts each name in front: for a page in "Coils" in "Ignition", "Coils/"
    // becomes "Ignition/Coils/". A top-level item gives an empty text.
    for (const eTreeGroup* group = node.parent; group; group = group->parent)
        names = group->name + separator + names;
    return names;
}

// Gives `params.end()` when the page has no such row, so compare before dereferencing.
auto rowOf(const eParamBlock& page, const wxString& variable) {
    return std::ranges::find(page.params, variable, &eParamBlockItem::variable);
}

} // namespace

Result<void> eConfigTreeStructure::parseXMLFile(const wxString& path, eMemoryMap& map) {
    wxLogInfo("Start parsing ConfigTreeStructure");
    // Emptied before loading, so that a failure leaves no nodes of the former definition behind.
    // The map is not touched in that case.
    clear();
    const auto document = loadDefinitionFile(path);
    if (!document) {
        wxLogInfo("XML file %s not found! eConfigTreeStructure::parseXMLFile aborted ", path);
        return Failure{document.error()};
    }
    parseXML(*(*document)->GetRoot(), map);
    return {};
}

void eConfigTreeStructure::parseXML(const wxXmlNode& root, eMemoryMap& map) {
    // Must precede the parse, which fills the same map with the masks of the new parameters.
    map.clearInitMasks();
    ParsedTree tree = readConfigTree(root, map);
    // This destroys the former nodes, and `m_items` points to them until selectItems() has run: do
    // no lookup in between.
    m_allItems = std::move(tree.items);
    m_problems = std::move(tree.problems);
    selectItems();
}

// The feature byte stays, so the next tree is filtered by the one set last.
void eConfigTreeStructure::clear() {
    m_items.clear();
    m_allItems.clear();
    m_problems.clear();
}

bool eConfigTreeStructure::setFeatures(std::uint8_t ecuFeatures) {
    // Any other byte counts as a change, even if the same items remain, because the rows of pages
    // are matched against it too.
    if (ecuFeatures == m_features) return false;
    m_features = ecuFeatures;
    selectItems();
    return true;
}

void eConfigTreeStructure::selectItems() {
    m_items.clear();
    for (const auto& item : m_allItems)
        if (item->matches(m_features) && item->isAvailable()) m_items.push_back(item.get());
}

const eItem* eConfigTreeStructure::findTopItem(const wxString& name) const {
    const auto item = std::ranges::find(m_items, name, &eItem::name);
    return item == m_items.end() ? nullptr : *item;
}

const eItem* eConfigTreeStructure::findTopItem(const eTreeNode& node) const {
    const eTreeGroup* top = node.parent;
    while (top && top->parent)
        top = top->parent;
    return static_cast<const eItem*>(top);
}

const eTreeNode* eConfigTreeStructure::findItemByLink(const wxString& itemPath, const wxString& path) const {
    for (const eItem* item : m_items) {
        // Items may share a help path: when the node is not below this one, the next is tried.
        if (item->path != itemPath) continue;
        if (path == itemPath) return item;
        const auto hasPath = [&](const eTreeNode& node) { return node.path == path; };
        if (const eTreeNode* node = findBelow(*item, hasPath)) return node;
    }
    return nullptr;
}

const eParamBlock* eConfigTreeStructure::findParamBlock(const wxString& itemName,
                                                        const wxString& windowName) const {
    const eItem* const item = findTopItem(itemName);
    if (!item) return nullptr;
    return findBlock({&item, 1}, [&](const eParamBlock& block) { return block.windowName == windowName; });
}

const eParamBlock* eConfigTreeStructure::findLinkedBlock(const eParamBlock& page) const {
    if (page.windowLinkItem.empty() || page.windowLinkName.empty()) return nullptr;
    const eParamBlock* linked = findParamBlock(page.windowLinkItem, page.windowLinkName);
    // A page that links to itself counts as having no link.
    return linked == &page ? nullptr : linked;
}

const eParamBlock* eConfigTreeStructure::findPageOf(const wxString& variable) const {
    return findBlock(m_items,
                     [&](const eParamBlock& block) { return rowOf(block, variable) != block.params.end(); });
}

// Availability is tested for the page and its row. A variable on two pages, one of them available
// with its row, gives false; if neither is, true. One that no page has gives false as well, since
// findPageOf() then finds nothing.
bool eConfigTreeStructure::isOfOtherEdition(const wxString& variable) const {
    const eParamBlock* const shown = findBlock(m_items, [&](const eParamBlock& block) {
        const auto row = rowOf(block, variable);
        return row != block.params.end() && block.isAvailable() && row->isAvailable();
    });
    return !shown && findPageOf(variable);
}

std::vector<const eParamBlock*> eConfigTreeStructure::collectTableNodes() const {
    std::vector<const eParamBlock*> tables;
    // The test turns down every block, so the search runs through the whole tree and its result is
    // of no use.
    findBlock(m_items, [&](const eParamBlock& block) {
        if (block.kind == eTreeNodeKind::table) tables.push_back(&block);
        return false;
    });
    return tables;
}

std::optional<wxString> eConfigTreeStructure::findTablePath(const wxString& tableName,
                                                            const wxString& separator) const {
    const eParamBlock* table = findBlock(m_items, [&](const eParamBlock& block) {
        return block.kind == eTreeNodeKind::table && block.variable == tableName;
    });
    if (!table) return {};
    return namesAbove(*table, separator) + table->windowName;
}

std::optional<wxString> eConfigTreeStructure::findVariablePath(const wxString& variable) const {
    const eParamBlock* page = findPageOf(variable);
    if (!page) return {};
    // The row can be dereferenced at once, because findPageOf() chose the page by having it.
    return namesAbove(*page, "/") + page->name + "/" + rowOf(*page, variable)->name;
}

wxString eConfigTreeStructure::variablePathText(const wxString& variable) const {
    return findVariablePath(variable).value_or("Variable " + variable + " not found !");
}
