/*
 * Checks the texts in all languages, the tool that builds their table and the region read from a
 * locale name. The language and the support address are set for the whole program, so the first
 * fixture resets both after each of its tests. The tool runs as a separate Python process on a
 * small table, and its output files are then examined.
 */
#include "Foundation/texts/localizedTexts.h"

#include "Foundation/texts/systemLanguage.h"
#include "Foundation/texts/textNames.h"
#include "support/common/paths.h"
#include "support/common/tempFolder.h"

#include <gtest/gtest.h>
#include <wx/translation.h>

#include <filesystem>

namespace {

/// Gives the language back that the other tests expect.
struct LocalizedTexts : testing::Test {
    // A fixture's destructor runs even when an assertion has cut the test short, so no language or
    // address reaches the next test.
    ~LocalizedTexts() override {
        initLanguage(nullptr);
        setSupportEmail(wxString());
    }
};

TEST_F(LocalizedTexts, ComeInAllSevenLanguages) {
    const wchar_t* cancel[] = {L"Cancel",    L"Anuluj",  L"Cancelar",  L"Annuler",
                               L"Abbrechen", L"Annulla", L"キャンセル"};
    for (int language = 0; language < languageCount; ++language)
        EXPECT_EQ(localizedTextIn(Text::cancel, language), cancel[language]);
    EXPECT_EQ(localizedTextIn(Text::propertiesOfChannel, 6), L"チャンネル %s のプロパティ");
    // A language number beyond the seven falls back to English.
    EXPECT_EQ(localizedTextIn(Text::cancel, 9), "Cancel");
    EXPECT_EQ(localizedText(Text::loadDesktopsAsTheyAre), "Load desktops as they are");
    EXPECT_EQ(localizedText(Text::menuCollapseTree), "Collapse all items in Tree view panel\tCtrl+\\");
    EXPECT_EQ(localizedText(Text::none), "");
    EXPECT_EQ(localizedText(Text::columnAndRow, 2, 7), "Column 2, row 7");
}

TEST_F(LocalizedTexts, FollowTheStoredLanguageWithTheToolkit) {
    // The language comes from a function that is passed in, here 4 for German. The toolkit's own
    // texts, such as those of its standard buttons, have to change along with it.
    initLanguage([] { return 4; });
    EXPECT_EQ(localizedText(Text::cancel), "Abbrechen");
    EXPECT_EQ(wxGetTranslation("Close"), L"Schließen");
    EXPECT_EQ(wxGetTranslation("&Window"), L"&Fenster");

    // 12 is no known language, so number 0 is used and the toolkit returns its texts untranslated.
    initLanguage([] { return 12; });
    EXPECT_EQ(currentLanguage(), 0);
    EXPECT_EQ(wxGetTranslation("Done."), "Done.");
}

TEST_F(LocalizedTexts, NameTheSupportAddressOnlyWhenThereIsOne) {
    setSupportEmail("help@example.org");
    EXPECT_EQ(localizedText(Text::dbwDefinitionNotLoaded),
              "Cannot load DBW definition!\n Please contact our technical support help@example.org!");
    // Without an address the whole request to contact the support disappears, not just the
    // address. A text that consists of nothing else shrinks to its line breaks.
    setSupportEmail(wxString());
    EXPECT_EQ(localizedText(Text::dbwDefinitionNotLoaded), "Cannot load DBW definition!\n");
    EXPECT_EQ(localizedText(Text::triggerWizardSupport), "\n\n\n");
    EXPECT_EQ(localizedTextIn(Text::triggerDefinitionNotLoaded, 6), L"トリガー定義を読み込めません。\n");
}

/// Runs the build's tool on a table of the test's own.
struct TextTable : testing::Test {
    TempFolder folder;
    // Writes the header and the given rows, then has the tool make the names and the table from
    // them. Its error output goes to a file where a test can read it. The result is true if the
    // tool ended with status 0.
    bool make(const std::string& rows) {
        const wxString texts = folder.write("texts.tsv", "name\tnumber\ten\tpl\tes\tfr\tde\tit\tja\n" + rows);
        const wxString command =
            wxString::Format("python3 %s/tools/makeTextTable.py %s %s %s 2> %s", sourceFolder(), texts,
                             folder.path("names.h"), folder.path("table.cpp"), folder.path("faults"));
        return std::system(command.utf8_str()) == 0;
    }
};

TEST_F(TextTable, IsRefusedWithOtherPlaceholdersANameUsedTwiceOrNoQuestion) {
    EXPECT_FALSE(make("good\t0\t%s has %d%%\t%s ma %d%%\t\t\t\t\t\n"
                      "swapped\t\t%s has %d\t\t%d ha %s\t\t\t\t\n"
                      "added\t\tNo value\t\t\t\t\tValore %i\t\n"
                      "added\t\tAgain\t\t\t\t\t\t\n"
                      "askMore\t\tMore?\t\t\t\tMehr\t\tもっと？\n"));
    const wxString faults = fileContent(folder.path("faults"));
    EXPECT_FALSE(faults.Contains("good"));
    EXPECT_TRUE(faults.Contains("texts.tsv:3: error: swapped in 'es'"));
    EXPECT_TRUE(faults.Contains("texts.tsv:4: error: added in 'it'"));
    EXPECT_TRUE(faults.Contains("texts.tsv:5: error: the name added is taken"));
    // The German text lacks the question mark of the English one. The Japanese text passes,
    // because its full-width mark counts too.
    EXPECT_TRUE(faults.EndsWith("texts.tsv:6: error: askMore in 'de' asks nothing\n"));
}

TEST_F(TextTable, LeavesTheNamesAloneWhenOnlyWordingOrOrderChange) {
    ASSERT_TRUE(make("one\t\tOne\t\t\t\t\t\t\ntwo\t\tTwo\t\t\t\t\t\t\n"));
    const std::filesystem::path names = folder.path("names.h").utf8_string();
    const auto longAgo = std::filesystem::last_write_time(names) - std::chrono::hours(1);
    // Dating the file back by an hour makes a rewrite visible, even if both runs fall within the
    // resolution of the file system's clock.
    std::filesystem::last_write_time(names, longAgo);
    // One text is reworded and the rows change places. The names must not depend on either, so
    // that code that includes them need not be built again.
    ASSERT_TRUE(make("two\t\tSecond\t\t\t\t\t\t\none\t\tOne\t\t\t\t\t\t\n"));
    EXPECT_TRUE(std::filesystem::last_write_time(names) == longAgo);
    EXPECT_NE(fileContent(folder.path("table.cpp")).find("Second"), std::string::npos);
}

TEST(SystemRegion, IsReadFromTheLocaleName) {
    // Language and country decide together: en_CA counts as American and en_AU as British. The
    // encoding after the point may be missing.
    EXPECT_EQ(regionOfLocale("pl_PL.UTF-8"), SystemRegion::polish);
    EXPECT_EQ(regionOfLocale("en_CA.UTF-8"), SystemRegion::american);
    EXPECT_EQ(regionOfLocale("en_AU"), SystemRegion::british);
    EXPECT_EQ(regionOfLocale("C"), SystemRegion::other);
}

} // namespace
