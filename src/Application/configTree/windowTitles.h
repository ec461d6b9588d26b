#pragma once

#include "Application/configTree/explorerRecords.h"

#include <optional>

class eConfigTreeStructure;
class eLogMap;
class eMemoryMap;

/// What a node of the configuration tree opens. Everything from `userFunction` on is a dialog.
enum class NodeWindow {
    none,
    children, ///< of a group: the windows of all that it holds
    parameterPage,
    table3D,
    table2D,
    logGroup,
    autotune,
    userFunction,
    canStream,
    throttleCalibration,
    pressureWizard,
    temperatureWizard,
    injectorsWizard,
    coilsWizard,
    triggerWizard,
    projectComment
};
NodeWindow windowOf(const eTreeNode& node, const eMemoryMap& map);

/// The title of the window that a node opens: the group's name, the window's, and the unit of a table's
/// cells, as in "VE - VE table 1 [%]".
wxString windowTitle(const eParamBlock& node, const eMemoryMap& map);

/// What an explorer entry opens as a child window; none for headings, groups, dialogs and the math channels.
std::optional<WindowSubject> subjectOf(const ExplorerRecord& record, const eMemoryMap& map);

/// The title of a tool's window: "Scope", "Graph log 2", the channel's or the group's name.
wxString toolTitle(const WindowSubject& tool);

/// How a layout file names a window.
struct SavedName {
    wxString name; ///< the node's window name, or a word for the tool
    wxString key;  ///< the top-level item's name, or what the tool shows
};
SavedName savedNameOf(const WindowSubject& subject, const eConfigTreeStructure& tree, const eLogMap& liveMap);

/// The way back. Files come from other users and versions: none for what this definition lacks, for dialogs
/// and for numbers that no window has.
std::optional<WindowSubject> findSavedWindow(const SavedName& saved, const eConfigTreeStructure& tree,
                                             const eMemoryMap& map, const eLogMap& liveMap);
