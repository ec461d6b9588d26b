#pragma once

#include <wx/string.h>

class eChildrenManager;

// All log graphs share their pages. Both functions change these, and the view that each graph has of them on
// every desktop.

/// A page is inserted only behind the last one.
void insertOrRemoveGraphPage(eChildrenManager& children, int page, bool insert, const wxString& name = {});
void moveGraphPage(eChildrenManager& children, int from, int to);
