#pragma once

#include "Application/parameters/listChoices.h"
#include "Foundation/helpers/rgb.h"

class eConfigTreeStructure;
class eMemoryMap;
class eMemoryMapEntry;
struct eParamBlock;
struct eParamBlockItem;

/// One row of a parameter page as it stands now, in the units that the user reads.
struct ParameterRow {
    enum class Kind { choice, check, number, text, password };

    const eParamBlockItem* param = nullptr;
    const eMemoryMapEntry* variable = nullptr;
    Kind kind = Kind::number;

    double number = 0; ///< of a choice its raw value, of a check 0 or 1
    wxString text;

    std::vector<ListChoice> choices;
    double minimum = 0;
    double maximum = 0;
    double step = 1;
    int decimals = 0;
    bool hexadecimal = false;
    wxString unit;
    int maximumLength = 0; ///< of a text

    Rgb tint; ///< related rows have the same one; the second of two is a little darker
    bool enabled = true;
    wxString conflict; ///< what is wrong with the value or its pin, in words for the user; mostly empty
};

/// Everything that a parameter page shows.
struct ParameterPage {
    std::vector<ParameterRow> rows; ///< those that this ECU, this edition and the rules let the user see
    std::vector<wxString> missing;  ///< rows without a variable that can be shown: a fault of the definition
};

/// Describes a page from the present values. It changes nothing, so it can be asked as often as the window
/// likes: after every edit, undo and project.
ParameterPage describeParameters(const eParamBlock& page, eMemoryMap& map, const eConfigTreeStructure& tree);
