#include "Application/configTree/helpKeys.h"

#include "Foundation/helpers/runMode.h"

wxString itemTitle(const wxString& name, bool foldDigits) {
    wxString title;
    title.reserve(name.length());
    for (const wxUniChar character : foldDigits ? name : name.substr(0, name.rfind('#'))) {
        if (character == ' ' || character == ',' || character == '\\' || character == '/') continue;
        if (character == '.' || character == '-' || character == '#')
            title += '_';
        else if (foldDigits && character >= '2' && character <= '9')
            title += '1';
        else
            title += character;
    }
    if (foldDigits) return title;

    // Numbered inputs, outputs and cylinders share one help text in any case.
    struct Numbered {
        const char* word;
        char last;
    };
    for (const auto [word, last] : {Numbered{"output", '5'}, {"cyl", '8'}, {"_paramout", '3'}})
        for (char digit = '2'; digit <= last; ++digit)
            title.Replace(wxString(word) + digit, wxString(word) + '1');
    return title;
}

wxString helpScopeOf(const wxString& topItemName) {
    const wxString id = itemTitle(topItemName);
    // Throttle control differs so much between the editions that each has a help file of its own.
    return "\\" + (isVetrano() && id == "DBW" ? olderEditionPrefix + id : id) + ".xml";
}
