#pragma once

#include "Foundation/helpers/rgb.h"

#include <wx/string.h>

#include <vector>

class eConfigTreeStructure;
class eMemoryMap;
class eMemoryMapEntry;
struct eParamBlock;
struct eParamBlockItem;

/// What the user can pick for a list variable.
struct ListChoice {
    wxString label;
    int value;        ///< raw
    wxString users{}; ///< of an output that somebody else has; see `usersInList`
};

/// One row of a parameter page as it stands now, in the units that the user reads.
struct ParameterRow {
    enum class Kind { choice, check, number, text, password };

    const eParamBlockItem* param = nullptr;
    const eMemoryMapEntry* variable = nullptr;
    Kind kind = Kind::number;

    double number = 0; ///< of a choice its raw value, of a check 0 or 1
    wxString text;     ///< of a password one dot for each character
    std::vector<ListChoice> choices;
    double minimum = 0;
    double maximum = 0;
    double step = 1;
    int decimals = 0;
    bool hexadecimal = false;
    wxString unit;
    int maximumLength = 0; ///< of a text

    Rgb tint; ///< tells related rows from others; every second of them is a little darker
    bool enabled = true;
    wxString conflict; ///< what is wrong with the value, in words for the user; mostly empty
};

/// Describes the rows that this ECU, this edition and the page's rules let the user see.
///
/// It changes nothing, so a window can ask as often as it likes: after every edit, undo and project.
std::vector<ParameterRow> describeParameters(const eParamBlock& page, eMemoryMap& map,
                                             const eConfigTreeStructure& tree);
