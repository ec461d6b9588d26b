/*
 * Builds a gettext message catalog in memory from a built-in table and installs it as the
 * toolkit's translations. installToolkitCatalog sets up a loader for one language index; adding
 * the catalog makes the toolkit call that loader, which has messageCatalog lay out the bytes. The
 * language is passed under a made-up code, so the toolkit's own choice of language plays no part.
 */
#include "Foundation/texts/toolkitCatalogs.h"

#include "Foundation/texts/localizedTexts.h"

#include <wx/arrstr.h>
#include <wx/translation.h>

#include <cstdint>
#include <iterator>
#include <memory>
#include <string>

namespace {

const char domainName[] = "qor-menu";
// installToolkitCatalog asks for this code and the loader offers it as the only one available, so
// both have to use the same constant.
const char pseudoLanguage[] = "qor";

// The translations stand in the order of the language indexes, with English first.
struct ToolkitText {
    const char* original;
    const char* translations[languageCount];
};

// In a gettext catalog, the translation of the empty original is the header. It names the
// character set in which the other texts are to be read.
constexpr char head[] = "Content-Type: text/plain; charset=UTF-8\n";

/// Sorted by the original, as a message catalog has to be. The question about replacing a file is our own: it
/// belongs to the toolkit's file dialogs.
constexpr ToolkitText toolkitTexts[] = {
    {"", {head, head, head, head, head, head, head}},
    {"\"%s\" already exists.\nDo you want to replace it?",
     {"\"%s\" already exists.\nDo you want to replace it?", "„%s” już istnieje.\nCzy zastąpić ten plik?",
      "\"%s\" ya existe.\n¿Desea reemplazarlo?", "« %s » existe déjà.\nVoulez-vous le remplacer ?",
      "„%s“ ist schon vorhanden.\nMöchten Sie die Datei ersetzen?", "\"%s\" esiste già.\nSostituire il file?",
      "「%s」は既に存在します。\n置き換えますか?"}},
    {"&Cancel", {"&Cancel", "&Anuluj", "&Cancelar", "&Annuler", "&Abbrechen", "&Annulla", "キャンセル"}},
    {"&Help", {"&Help", "P&omoc", "A&yuda", "&Aide", "&Hilfe", "&Guida", "ヘルプ"}},
    {"&Open...", {"&Open...", "&Otwórz...", "&Abrir...", "&Ouvrir...", "Ö&ffnen...", "&Apri...", "開く..."}},
    {"&Save", {"&Save", "&Zapisz", "&Guardar", "&Enregistrer", "&Speichern", "&Salva", "保存"}},
    {"&Window", {"&Window", "&Okna", "&Ventanas", "&Fenêtres", "&Fenster", "Fi&nestre", "ウィンドウ"}},
    {"Case sensitive",
     {"Case sensitive", "Rozróżniaj wielkość liter", "Distinguir mayúsculas", "Respecter la casse",
      "Groß-/Kleinschreibung", "Maiuscole/minuscole", "大文字と小文字を区別"}},
    {"Close", {"Close", "Zamknij", "Cerrar", "Fermer", "Schließen", "Chiudi", "閉じる"}},
    {"Contents", {"Contents", "Spis treści", "Contenido", "Sommaire", "Inhalt", "Sommario", "目次"}},
    {"Done.",
     {"Done.", "Gotowe.", "Completado.", "Terminé.", "Abgeschlossen.", "Completato.", "完了しました。"}},
    {"Find", {"Find", "Znajdź", "Buscar", "Trouver", "Finden", "Trova", "検索"}},
    {"Help", {"Help", "Pomoc", "Ayuda", "Aide", "Hilfe", "Guida", "ヘルプ"}},
    {"Index", {"Index", "Indeks", "Índice", "Index", "Index", "Indice", "索引"}},
    {"Search", {"Search", "Szukaj", "Buscar", "Rechercher", "Suchen", "Cerca", "検索"}},
    {"Search in all books",
     {"Search in all books", "Szukaj wszędzie", "Buscar en todo", "Rechercher partout", "Überall suchen",
      "Cerca ovunque", "すべてを検索"}},
    {"Show all",
     {"Show all", "Pokaż wszystko", "Mostrar todo", "Tout afficher", "Alle anzeigen", "Mostra tutto",
      "すべて表示"}},
    {"Whole words only",
     {"Whole words only", "Tylko całe wyrazy", "Solo palabras completas", "Mots entiers", "Nur ganze Wörter",
      "Solo parole intere", "単語単位"}},
};

/// A compiled message catalog: a head of seven numbers, a table of (length, offset) for the originals, one
/// for the translations, then the texts.
std::string messageCatalog(int language) {
    // With the table's 18 entries each table takes 8 × 18 = 144 bytes. The originals' table thus
    // starts at 28, the translations' at 28 + 144 = 172 and the texts at 28 + 2 × 144 = 316.
    constexpr std::uint32_t count = std::size(toolkitTexts), headSize = 28, tableSize = 8 * count;
    std::string catalog, texts;
    const auto addNumber = [&](std::uint32_t number) {
        // Writes the lowest byte first on every machine: the magic number becomes DE 12 04 95,
        // from which a reader tells the byte order.
        for (int shift = 0; shift < 32; shift += 8)
            catalog += static_cast<char>(number >> shift);
    };
    const auto addText = [&](const std::string& text) {
        // The length leaves out the closing zero byte, but the next offset counts it. The empty
        // original gets length 0 and offset 316, the text after it offset 317. The offset has to
        // be taken before the text is appended.
        addNumber(text.size());
        addNumber(headSize + 2 * tableSize + texts.size());
        texts += text + '\0';
    };
    constexpr std::uint32_t magic = 0x950412DE, revision = 0, hashSize = 0;
    for (std::uint32_t number :
         {magic, revision, count, headSize, headSize + tableSize, hashSize, headSize + 2 * tableSize})
        addNumber(number);
    // All originals go before all translations, since addText appends to whichever table is being
    // filled. Both loops keep the order of toolkitTexts, because entry n of one table is paired
    // with entry n of the other.
    for (const ToolkitText& text : toolkitTexts)
        addText(text.original);
    for (const ToolkitText& text : toolkitTexts)
        addText(text.translations[language]);
    return catalog + texts;
}

/// Serves the one catalog, whatever language the toolkit asks for.
class MenuCatalogLoader : public wxTranslationsLoader {
public:
    explicit MenuCatalogLoader(int language) : m_language(language) {}

    wxMsgCatalog* LoadCatalog(const wxString& domain, const wxString&) override {
        // Other domains get no catalog, so their texts stay as they are in the code.
        if (domain != domainName) return nullptr;
        const std::string catalog = messageCatalog(m_language);
        // The buffer only borrows the bytes, so the string has to be a named variable that lives
        // until CreateFromData has returned.
        return wxMsgCatalog::CreateFromData(
            wxScopedCharBuffer::CreateNonOwned(catalog.data(), catalog.size()), domain);
    }

    wxArrayString GetAvailableTranslations(const wxString&) const override {
        wxArrayString languages;
        languages.Add(pseudoLanguage);
        return languages;
    }

private:
    int m_language;
};

} // namespace

// The index has to be valid, as it goes unchecked into the translations array; initLanguage has
// limited it before. Language and loader must be set before AddCatalog, which uses both. The
// translations object takes over the loader, and Set takes over the translations object and drops
// the one before it.
void installToolkitCatalog(int language) {
    auto translations = std::make_unique<wxTranslations>();
    translations->SetLanguage(pseudoLanguage);
    translations->SetLoader(new MenuCatalogLoader(language));
    translations->AddCatalog(domainName);
    wxTranslations::Set(translations.release());
}
