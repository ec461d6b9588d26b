/*
 * Turns a text's name and a language index into a finished string. The lookup falls back to
 * English, and then the support address is filled in or its sentence removed. The language and the
 * address are shared state: strings handed out before initLanguage or setSupportEmail keep their
 * old wording.
 */
#include "Foundation/texts/localizedTexts.h"

#include "Foundation/texts/textTable.h"
#include "Foundation/texts/toolkitCatalogs.h"

#include <algorithm>
#include <array>

namespace {

int language = 0;

wxString& supportEmail() {
    static wxString address;
    return address;
}

int validLanguage(int index) {
    return index >= 0 && index < languageCount ? index : 0;
}

// Each name owns a row of seven offsets: name 5 in French (3) reads entry 5 × 7 + 3 = 38. The
// column must already be a valid index.
const char* textAt(Text name, int column) {
    return textPool + textOffsets[static_cast<int>(name) * languageCount + column];
}

/// Puts the support address in place, or takes out the sentence around it.
void fillSupportEmail(wxString& text) {
    static const wxString placeholder = "{supportEmail}";
    const size_t place = text.find(placeholder);
    if (place == wxString::npos) return;
    if (!supportEmail().empty()) {
        text.replace(place, placeholder.length(), supportEmail());
        return;
    }
    static const wxString sentenceEnds = L".!?\n。！？";
    // Without an address, "Failed. Write to {supportEmail}. Bye." becomes "Failed. Bye.": the cut
    // runs from behind the previous end mark through the sentence's own. A line break is left
    // standing, so the next line stays separate.
    const size_t before = text.find_last_of(sentenceEnds, place);
    const size_t begin = before == wxString::npos ? 0 : before + 1;
    size_t end = std::min(text.find_first_of(sentenceEnds, place), text.length());
    if (end < text.length() && text[end] != '\n') ++end;
    text.erase(begin, end - begin);
}

} // namespace

wxString localizedTextIn(Text name, int languageIndex) {
    const char* found = textAt(name, validLanguage(languageIndex));
    wxString text = wxString::FromUTF8Unchecked(*found ? found : textAt(name, 0));
    fillSupportEmail(text);
    return text;
}

wxString localizedText(Text name) {
    return localizedTextIn(name, language);
}

wxString languageName(int languageIndex) {
    static const std::array<const wchar_t*, languageCount> names = {
        L"English", L"Polski", L"Español", L"Français", L"Deutsch", L"Italiano", L"日本語"};
    return names[validLanguage(languageIndex)];
}

int currentLanguage() {
    return language;
}

void initLanguage(const std::function<int()>& source) {
    language = validLanguage(source ? source() : 0);
    installToolkitCatalog(language);
}

void setSupportEmail(const wxString& address) {
    supportEmail() = address;
}
