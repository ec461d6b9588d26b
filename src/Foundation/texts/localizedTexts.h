#pragma once

#include <wx/string.h>

#include <functional>

/// Every text that the program shows, by its name, in the seven languages of data/texts.tsv.
///
/// A language is an index: 0 English, 1 Polish, 2 Spanish, 3 French, 4 German, 5 Italian, 6 Japanese; any
/// other index means English. Placeholders ("%s", "%d") agree in all languages: the build has made sure.
inline constexpr int languageCount = 7;

/// The build makes the names from the table, as "Foundation/texts/textNames.h". Whoever includes that file is
/// compiled anew with each new text, so no header does. `Text{}` is `Text::none`, the empty text.
enum class Text : int;

/// The text in the language of the run. An empty translation falls back to English.
wxString localizedText(Text name);
wxString localizedTextIn(Text name, int language);

/// The same with its placeholders filled.
template <typename... Values>
wxString localizedText(Text name, const Values&... values) {
    return wxString::Format(localizedText(name), values...);
}

/// A language's own name, such as "Deutsch".
wxString languageName(int language);

/// The language of the run, English until the start-up has chosen.
int currentLanguage();

/// Chooses the language of the run, once, and lets the toolkit's own menu texts follow. The source gives the
/// stored choice.
void initLanguage(const std::function<int()>& source);

/// The address that some texts offer for help. While it is empty, they leave out the sentence that names it.
void setSupportEmail(const wxString& address);
