#pragma once

#include <wx/string.h>

#include <optional>
#include <vector>

class eLogMap;
class eUserFunctions;

/// One line of a user function written as a formula. A line that is neither of the two is only text.
struct FunctionLine {
    wxString text;
    std::optional<int> operatorIndex; ///< it shows this operator of the function
    std::optional<int> addsToGroup;   ///< it is the place at which a new operator joins this or-group
};

///     Value =
///         RPM > 3000 RPM
///         and ...
///     or
///         ...
std::vector<FunctionLine> functionLines(const eUserFunctions& functions, int function,
                                        const eLogMap& channels);
