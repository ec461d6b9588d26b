#pragma once

#include <wx/string.h>

#include <functional>

/// Every text that the program shows, by its number, in the seven languages of data/texts.tsv.
///
/// A language is an index: 0 English, 1 Polish, 2 Spanish, 3 French, 4 German, 5 Italian, 6 Japanese; any
/// other index means English. Placeholders ("%s", "%d") are for the caller to fill. The build has made sure
/// that they agree in all languages.
inline constexpr int languageCount = 7;

/// The text in the language of the run. An empty translation falls back to English.
wxString localizedText(int textId);
wxString localizedTextIn(int textId, int language);

/// A language's own name, such as "Deutsch".
wxString languageName(int language);

/// The language of the run, English until the start-up has chosen.
int currentLanguage();

/// Chooses the language of the run, once, and lets the toolkit's own menu texts follow. The source gives the
/// stored choice.
void initLanguage(const std::function<int()>& source);

/// The address that some texts offer for help. While it is empty, they leave out the sentence that names it.
void setSupportEmail(const wxString& address);
