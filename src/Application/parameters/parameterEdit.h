#pragma once

#include "Foundation/helpers/result.h"

#include <map>
#include <variant>
#include <vector>

class eMemoryMap;
struct eParamBlock;
struct eParamBlockItem;

/// What the user entered: a number as `ParameterRow::number` shows it, or a text.
using ParameterValue = std::variant<double, wxString>;

/// Something to tell the user after an edit, with the caption of its box.
struct ParameterNotice {
    wxString text;
    wxString caption;
};

/// What came of an edit. The window shows the texts once the event that brought the edit is over.
struct ParameterChange {
    wxString refusal; ///< why a rule of the page refused the value; nothing changed then
    std::vector<ParameterNotice> notices;
    Result<void> sent; ///< fails when a connected ECU did not take the change
};

/// Changes one parameter as the user asks: records an undo step, stores the value within its limits, sends it
/// with its init mask to the ECU, and brings along what depends on it.
ParameterChange editParameter(const eParamBlock& page, const eParamBlockItem& row,
                              const ParameterValue& value, eMemoryMap& map);

/// Which functions are on that can hurt somebody or the engine, and what the user has to know of each.
/// Whoever switches them on tells him: a page, and also an import.
std::map<wxString, ParameterNotice> safetyNotices(const eMemoryMap& map);

/// Puts all parameters of a page to their defaults, those included that are not shown.
Result<void> restoreParameterDefaults(const eParamBlock& page, eMemoryMap& map);
