#pragma once

#include "Application/desktops/childState.h"
#include "Foundation/texts/localizedTexts.h"

#include <wx/string.h>

/// All that the client knows of a kind of child window without having one.
struct WindowKind {
    eChildKind kind = eChildKind::none;
    /// Stands for it in layout files. Empty: the name of its configuration item does, or it is not saved.
    const char* word = "";
    /// "%d" is its number. Empty: it is called like the item, channel or group that it shows.
    Text title = {};
    const char* icon = "";
    /// Numbered windows count from 1; layout files tell them apart by these keys.
    int firstKey = 0;
    int lastKey = 0;
    bool edits = false;       ///< in it the user changes what the ECU holds
    bool namesItself = false; ///< its title tells what it is doing
    /// Its content has no size of its own. On another desktop it takes what is free there.
    bool fillsAnySize = false;

    bool isNumbered() const { return lastKey > firstKey; }
};

const WindowKind& windowKind(eChildKind kind);

/// The kind for which a word of a layout file stands; null for any other text.
const WindowKind* findWindowKind(const wxString& word);
