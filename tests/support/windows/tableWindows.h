#pragma once

#include "Application/configTree/configTree.h"
#include "Application/configTree/windowSubject.h"
#include "UI/childWindows/childFrame.h"
#include "UI/explorer/windowOpener.h"

#include <algorithm>

/// Opens the window of a table of the memory map, and makes it the active one.
inline eChildFrame* openTableWindow(const wxString& table) {
    const auto nodes = configTree().collectTableNodes();
    const WindowSubject subject{.kind = eChildKind::table,
                                .node = *std::ranges::find(nodes, table, &eParamBlock::variable)};
    windowOpener().bringToFront(subject);
    return windowOpener().find(subject);
}
