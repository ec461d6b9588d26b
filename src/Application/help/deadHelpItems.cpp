/*
 * Finds help that no node of the configuration tree leads to any more, and deletes it on request.
 * collectDeadItems matches each file with the top-level items of its scope, then each id in it
 * with the nodes below them. Its entries carry the topics by which removeDeadItems finds files and
 * items again.
 */
#include "Application/help/deadHelpItems.h"

#include "Application/configTree/configTree.h"
#include "Application/help/helpFiles.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"

#include <wx/filefn.h>

namespace {

// Searches the node and everything below it. Ids are compared exactly, while scopes are compared
// without regard to case.
bool holdsId(const eTreeNode& node, const wxString& id) {
    if (node.path == id) return true;
    return node.isGroup() && std::ranges::any_of(static_cast<const eTreeGroup&>(node).children,
                                                 [&](const auto& child) { return holdsId(*child, id); });
}

/// Whether a file is read although no top-level item stands behind it.
bool standsAlone(const wxString& scope) {
    const wxString scopes[] = {miscElementsScope, generalHelpScope, wxString(helpMetaFile).BeforeLast('.'),
                               wxString(helpContentsFile).BeforeLast('.')};
    return std::ranges::any_of(scopes, [&](const wxString& own) { return own.IsSameAs(scope, false); });
}

} // namespace

wxString eHelpDeadItem::label() const {
    return isWholeFile ? topic.scopeFile.AfterLast('\\').Upper() : name + " " + topic.itemId;
}

std::vector<eHelpDeadItem> collectDeadItems(HelpFiles& files, const eConfigTreeStructure& tree) {
    std::vector<eHelpDeadItem> dead;
    for (const wxString& fileName : files.folders().fileNames()) {
        const wxString scopeFile = "\\" + fileName;
        const wxString scope = HelpAddress::of({scopeFile, {}}).scope;
        if (standsAlone(scope)) continue;

        // More than one top-level item may match the scope, and an id is alive as soon as one of
        // them holds it.
        std::vector<const eItem*> owners;
        for (const auto& item : tree.allItems())
            if (item->path.IsSameAs(scope, false)) owners.push_back(item.get());
        if (owners.empty()) {
            dead.push_back({.topic = {scopeFile, {}}, .name = scope, .isWholeFile = true});
            continue;
        }
        const HelpScopeFile* const file = files.scope(scopeFile);
        for (const wxXmlNode& item : XmlChildren(file ? file->items() : nullptr)) {
            const wxString id = item.GetAttribute("id");
            if (std::ranges::any_of(owners, [&](const eItem* owner) { return holdsId(*owner, id); }))
                continue;
            const HelpTopic topic{scopeFile, id};
            // An id that occurs twice gives one entry. It starts as not edited, and a single
            // edited occurrence marks it for good, so a writer's work is not hidden by an
            // untouched twin.
            auto entry = std::ranges::find(dead, topic, &eHelpDeadItem::topic);
            if (entry == dead.end())
                entry = dead.insert(entry, {.topic = topic, .name = owners.front()->name, .isEdited = false});
            entry->isEdited |= item.GetAttribute("edited", "0") != "0";
        }
    }
    return dead;
}

Result<void> removeDeadItems(HelpFiles& files, std::span<const eHelpDeadItem> entries) {
    for (const eHelpDeadItem& entry : entries) {
        if (!entry.isWholeFile) {
            // Repeats until the id is no longer found, because the list names an id once however
            // often the file holds it.
            while (files.findItem(entry.topic))
                if (const auto removed = files.removeItem(entry.topic); !removed) return removed;
        } else if (const wxString path = files.folders().scopePath(entry.topic.scopeFile);
                   wxFileExists(path) && !wxRemoveFile(path)) {
            // Reached only when the file exists and cannot be deleted; a missing file counts as
            // done. What was removed before the failure stays removed.
            return Failure{localizedText(Text::fileNotSaved, path)};
        }
    }
    return {};
}
