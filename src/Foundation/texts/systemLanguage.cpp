/*
 * Reads the user's regional settings from the environment and the C library, without changing the
 * locale of the process.
 */
#include "Foundation/texts/systemLanguage.h"

#include <wx/utils.h>

#include <langinfo.h>
#include <locale.h>

SystemRegion regionOfLocale(const wxString& localeName) {
    struct Row {
        const char* prefix;
        SystemRegion region;
    };
    static constexpr Row rows[] = {
        {"pl", SystemRegion::polish},      {"en_US", SystemRegion::american},
        {"en_CA", SystemRegion::american}, {"en_GB", SystemRegion::british},
        {"en_IE", SystemRegion::british},  {"en_AU", SystemRegion::british},
        {"en_NZ", SystemRegion::british},
    };
    for (const Row& row : rows)
        if (localeName.StartsWith(row.prefix)) return row.region;
    return SystemRegion::other;
}

SystemRegion detectSystemLanguage() {
    // The first variable that is set and not empty decides, even if its region is other:
    // LC_ALL=de_DE hides LANG=pl_PL.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        wxString name;
        if (wxGetEnv(variable, &name) && !name.empty()) return regionOfLocale(name);
    }
    return SystemRegion::other;
}

char systemDecimalMark() {
    const locale_t system = newlocale(LC_NUMERIC_MASK, "", nullptr); // the process keeps its own
    if (!system) return '.';
    // The character is copied before freelocale, as the string belongs to the locale. A mark other
    // than a comma becomes a point.
    const char mark = *nl_langinfo_l(RADIXCHAR, system);
    freelocale(system);
    return mark == ',' ? ',' : '.';
}
