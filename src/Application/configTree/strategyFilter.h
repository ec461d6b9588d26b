#pragma once

#include "Foundation/settings/optionList.h"

#include <wx/string.h>

#include <span>

/// A control strategy that the user can hide because his engine does not use it.
struct Strategy {
    Option option;
    const char* label; ///< of its switch in the window "Available strategies"
    const char* item;  ///< the top-level item that the switch hides
};
std::span<const Strategy> strategies();

/// False for the item of a strategy that the user has switched off. Explorer and selection of data leave it
/// out, with everything below it.
bool isStrategyGroupAvailable(const wxString& itemName);
