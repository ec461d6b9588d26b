#pragma once

#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <optional>
#include <vector>

/// Which platform a car's gearbox is coded for, and what that means for the ECU.
struct VwCoding {
    struct Setting {
        wxString variable;
        int raw;
    };
    wxString platform;
    std::vector<Setting> settings;
};

/// Looks for a gearbox coding in a text file with a CAN trace.
///
/// In each line the first hexadecimal identifier that is followed by a length (0 to 8) and as many
/// hexadecimal bytes is a message; everything around it, and lines without one, do not count. What a coding
/// looks like is told by the rules file:
///
///     rule platform= id= byte= mask= value= [variable= raw=]      numbers are decimal, `id` hexadecimal
///
/// A rule holds when some message with its id has `value` in the masked bits of that byte. The first platform
/// with all rules holding wins. Without a rules file nothing is ever found.
Result<std::optional<VwCoding>> readVwCoding(const wxString& tracePath, const wxString& rulesPath);
