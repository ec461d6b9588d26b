#pragma once

class wxTreeListCtrl;

/// Right opens the selected branch, and Left closes it, as in all other trees.
void foldWithArrows(wxTreeListCtrl& tree);
