/*
 * Names the help item of a tree node or of a fixed scope, and reads or makes the addresses that
 * links use.
 */
#include "Application/help/helpTopic.h"

#include "Application/configTree/helpKeys.h"
#include "Application/configTree/treeNodes.h"

HelpTopic helpTopicOf(const eTreeNode& node) {
    return {node.helpScope, node.path};
}

HelpTopic miscHelpTopic(const wxString& itemId) {
    return {helpScopeOf(miscElementsScope), itemId};
}

HelpTopic generalHelpTopic(const wxString& itemId) {
    return {helpScopeOf(generalHelpScope), itemId};
}

std::optional<HelpAddress> HelpAddress::parse(const wxString& target) {
    wxString rest;
    if (!target.StartsWith("help://", &rest) || !rest.Contains("/")) return {};
    return HelpAddress{rest.BeforeFirst('/'), rest.AfterFirst('/')};
}

HelpAddress HelpAddress::of(const HelpTopic& topic) {
    wxString scope = topic.scopeFile.AfterLast('\\').BeforeLast('.');
    // Reads from a copy because the rest is written to `scope`; without the prefix `scope` stays
    // as it is.
    wxString(scope).StartsWith(olderEditionPrefix, &scope);
    return {scope, topic.itemId};
}
