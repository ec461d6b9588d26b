#pragma once

#include <wx/string.h>

class eChildrenManager;
class eTabChanged;

/// A window that shows the pages of the log graph.
///
/// All such windows share the pages. When one of them adds, removes or moves a page, the others are told, and
/// so is the one that made the change.
class GraphPagesView {
public:
    /// `source` is the graph on whose tab bar the user made the change.
    virtual void onPageInsertedOrRemoved(int page, bool inserted, const eTabChanged* source) = 0;
    virtual void onPageMoved(int from, int to, const eTabChanged* source) = 0;

protected:
    ~GraphPagesView() = default;
};

// Both change the pages, the views that log graphs have stored on other desktops, and the open windows.

/// A page is inserted only behind the last one, with the name that its tab has on `source`.
void insertOrRemoveGraphPage(eChildrenManager& children, int page, bool insert, const wxString& name,
                             const eTabChanged* source);
void moveGraphPage(eChildrenManager& children, int from, int to, const eTabChanged* source);
