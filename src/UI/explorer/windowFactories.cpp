/*
 * Walks a table for the first row of the wanted kind and points into that table, or gives null
 * when no row matches.
 */
#include "UI/explorer/windowFactories.h"

#include <algorithm>

const ChildFactory* WindowFactories::find(eChildKind kind) const {
    const auto row = std::ranges::find(children, kind, &ChildFactory::kind);
    return row == children.end() ? nullptr : &*row;
}

const DialogFactory* WindowFactories::find(NodeWindow window) const {
    const auto row = std::ranges::find(dialogs, window, &DialogFactory::window);
    return row == dialogs.end() ? nullptr : &*row;
}
