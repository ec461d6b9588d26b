#pragma once

#include "Application/configTree/treeNodes.h"
#include "Foundation/helpers/programObject.h"
#include "Foundation/helpers/result.h"

#include <optional>
#include <span>

class eMemoryMap;
class wxXmlNode;

/// What the user can configure, in the order in which the explorer shows it.
///
/// It stands in the same definition file as the memory map (treeParser.h tells the format), and is loaded
/// right after it. All items are kept, but only those that the connected ECU and this edition have are
/// `items()`; everything else in the program sees no others.
class eConfigTreeStructure {
public:
    /// Replaces the tree, and the map's init masks by those of the tree's parameters. After a failure the
    /// tree is empty.
    Result<void> parseXMLFile(const wxString& path, eMemoryMap& map);
    /// The same for a document that is already loaded.
    void parseXML(const wxXmlNode& root, eMemoryMap& map);
    void clear();
    /// What is odd in the definition but does no harm, in words for the user: rules with unknown words or
    /// with names of rows that do not exist.
    const std::vector<wxString>& definitionProblems() const { return m_problems; }

    /// The feature byte of the connected ECU. True when it changes which items or parameters there are: the
    /// explorer and the open pages then need to be built anew. Nodes stay where they are.
    bool setFeatures(std::uint8_t ecuFeatures);
    std::uint8_t features() const { return m_features; }

    std::span<const eItem* const> items() const { return m_items; }
    /// Also those of other ECUs and of the other edition, whose help is as alive as any.
    std::span<const std::unique_ptr<eItem>> allItems() const { return m_allItems; }

    // Lookups. Names are compared as written; the first node in the explorer's order is found.

    const eItem* findTopItem(const wxString& name) const;
    /// The item that holds a node. A top-level item is not held by any.
    const eItem* findTopItem(const eTreeNode& node) const;
    /// The item whose help path is `itemPath`, or the node below it with the help path `path`.
    const eTreeNode* findItemByLink(const wxString& itemPath, const wxString& path) const;
    const eParamBlock* findParamBlock(const wxString& itemName, const wxString& windowName) const;
    /// The page that a parameter page links to; null without a link, or when it leads nowhere.
    const eParamBlock* findLinkedBlock(const eParamBlock& page) const;
    /// The page with a row for this variable; null when none shows it.
    const eParamBlock* findPageOf(const wxString& variable) const;
    /// Whether only the other edition shows this variable: in this one nobody could see or change it.
    bool isOfOtherEdition(const wxString& variable) const;
    /// All nodes that edit a table.
    std::vector<const eParamBlock*> collectTableNodes() const;

    /// Where the user finds a table: the names of the item, the groups and the window.
    std::optional<wxString> findTablePath(const wxString& tableName, const wxString& separator = "/") const;
    /// Where the user finds a variable, as in "Ignition/Coils/Ignition outputs/Cylinder 1".
    std::optional<wxString> findVariablePath(const wxString& variable) const;
    /// The same, or a text that says that no page shows the variable.
    wxString variablePathText(const wxString& variable) const;

private:
    void selectItems();

    std::vector<std::unique_ptr<eItem>> m_allItems;
    std::vector<const eItem*> m_items;
    std::vector<wxString> m_problems;
    std::uint8_t m_features = 0;
};

/// The tree of the firmware version in use.
inline eConfigTreeStructure& configTree() {
    return ProgramObject<eConfigTreeStructure>::get();
}
