#pragma once

#include <wx/string.h>

/// What the regional settings of the user's system say. It does not choose the language of the texts.
enum class SystemRegion {
    polish = 0,
    american = 1, ///< United States and Canada
    british = 2,  ///< the other English-speaking countries
    other = 3
};

SystemRegion detectSystemLanguage();

/// The same for a locale name such as "en_GB.UTF-8".
SystemRegion regionOfLocale(const wxString& localeName);

/// What the user's system writes before the decimals: ',' or '.'. Only texts that other programs read as his
/// own go by it, such as what a spreadsheet gets; the client shows and reads a point everywhere.
char systemDecimalMark();
