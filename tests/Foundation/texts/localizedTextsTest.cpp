#include "Foundation/texts/localizedTexts.h"

#include "Foundation/texts/systemLanguage.h"
#include "support/common/paths.h"
#include "support/common/tempFolder.h"

#include <gtest/gtest.h>
#include <wx/translation.h>

namespace {

/// Gives the language back that the other tests expect.
struct LocalizedTexts : testing::Test {
    ~LocalizedTexts() override {
        initLanguage(nullptr);
        setSupportEmail(wxString());
    }
};

TEST_F(LocalizedTexts, ComeInAllSevenLanguages) {
    const wchar_t* cancel[] = {L"Cancel",    L"Anuluj",  L"Cancelar",  L"Annuler",
                               L"Abbrechen", L"Annulla", L"キャンセル"};
    for (int language = 0; language < languageCount; ++language)
        EXPECT_EQ(localizedTextIn(529, language), cancel[language]);
    EXPECT_EQ(localizedTextIn(525, 6), L"チャンネル %s のプロパティ");
    EXPECT_EQ(localizedTextIn(529, 9), "Cancel");
    EXPECT_EQ(localizedText(743), "Load desktops as they are");
    EXPECT_EQ(localizedText(142), "Collapse all items in Tree view panel\tCtrl+\\");
    for (int unknown : {744, -1})
        EXPECT_EQ(localizedText(unknown), "[Unknown localization ID]");
}

TEST_F(LocalizedTexts, FollowTheStoredLanguageWithTheToolkit) {
    initLanguage([] { return 4; });
    EXPECT_EQ(localizedText(529), "Abbrechen");
    EXPECT_EQ(wxGetTranslation("Close"), L"Schließen");
    EXPECT_EQ(wxGetTranslation("&Window"), L"&Fenster");

    initLanguage([] { return 12; });
    EXPECT_EQ(currentLanguage(), 0);
    EXPECT_EQ(wxGetTranslation("Done."), "Done.");
}

TEST_F(LocalizedTexts, NameTheSupportAddressOnlyWhenThereIsOne) {
    setSupportEmail("help@example.org");
    EXPECT_EQ(localizedText(234),
              "Cannot load DBW definition!\n Please contact our technical support help@example.org!");
    setSupportEmail(wxString());
    EXPECT_EQ(localizedText(234), "Cannot load DBW definition!\n");
    EXPECT_EQ(localizedText(469), "\n\n\n");
    EXPECT_EQ(localizedTextIn(210, 6), L"トリガー定義を読み込めません。\n");
}

TEST(TextTable, IsRefusedWhenATranslationHasOtherPlaceholders) {
    const TempFolder folder;
    const wxString texts = folder.write("texts.tsv", "id\ten\tpl\tes\tfr\tde\tit\tja\n"
                                                     "0\t%s has %d%%\t%s ma %d%%\t\t\t\t\t\n"
                                                     "1\t%s has %d\t\t%d ha %s\t\t\t\t\n"
                                                     "2\tNo value\t\t\t\t\tValore %i\t\n");
    const wxString command = wxString::Format("python3 %s/tools/makeTextTable.py %s %s 2> %s", sourceFolder(),
                                              texts, folder.path("table.cpp"), folder.path("faults"));
    EXPECT_NE(std::system(command.utf8_str()), 0);
    const wxString faults = fileContent(folder.path("faults"));
    EXPECT_FALSE(faults.Contains("text 0"));
    EXPECT_TRUE(faults.Contains("texts.tsv:3: error: text 1 in 'es'"));
    EXPECT_TRUE(faults.Contains("texts.tsv:4: error: text 2 in 'it'"));
}

TEST(SystemRegion, IsReadFromTheLocaleName) {
    EXPECT_EQ(regionOfLocale("pl_PL.UTF-8"), SystemRegion::polish);
    EXPECT_EQ(regionOfLocale("en_CA.UTF-8"), SystemRegion::american);
    EXPECT_EQ(regionOfLocale("en_AU"), SystemRegion::british);
    EXPECT_EQ(regionOfLocale("C"), SystemRegion::other);
}

} // namespace
