/*
 * Reads the delivered help for each edition and in each language, and checks that it is complete
 * and fits the definitions. The topics come from the explorer's records and the general help's
 * entries; forEachTopic sets one language after the other and hands each topic to a check. Tests
 * that write do so in a scratch folder and compare the result with the delivered files.
 */
#include "Application/help/deadHelpItems.h"
#include "Application/help/helpEntries.h"
#include "Application/help/helpMarkup.h"
#include "Application/help/helpSkeletons.h"
#include "Application/parameters/wiringReport.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "helpRun.h"

#include <gmock/gmock.h>
#include <wx/regex.h>

#include <set>

using testing::IsEmpty;

namespace {

/// Each match of a pattern in a text: its groups, with blanks between them.
std::vector<wxString> allOf(const wxRegEx& pattern, wxString text) {
    // The text is cut behind each match before the next search, so a pattern must match at least
    // one character; an empty match at the start would repeat without end.
    std::vector<wxString> found;
    for (std::size_t start = 0, length = 0; pattern.Matches(text); text.erase(0, start + length)) {
        found.push_back(pattern.GetMatch(text, 1));
        for (std::size_t group = 2; group < pattern.GetMatchCount(); ++group)
            found.back() += " " + pattern.GetMatch(text, group);
        // Without a group number this gives the place of the whole match, which the loop's last
        // step needs for the cut.
        pattern.GetMatch(&start, &length);
    }
    return found;
}

/// The delivered help as one edition reads it, in one language after the other.
struct HelpContent : testing::TestWithParam<Edition>, TestFoundation {
    // Stands before the definition and the help, since members are built in the order of their
    // declaration and these are to be built for the edition under test.
    RunIn run{{GetParam()}};
    TestDefinition definition;
    eLogMap liveMap;
    eHelpDatabase help{{definition.tree, definition.map, liveMap}, settings, program.helpFolder()};

    // The help holds on to the live map from its construction, and the map is filled only now; a
    // definition that fails to load fails every test here.
    HelpContent() { EXPECT_TRUE(liveMap.parseXMLFile(program.liveDefinition(3075))); }

    /// Of the explorer and the general help. The windows' help tools show items of the explorer.
    std::set<HelpTopic> topics() {
        ExplorerRecords records;
        records.build(definition.tree, liveMap);
        std::set<HelpTopic> topics{generalHelpTopic(introductionItem), generalHelpTopic(pinoutItem)};
        for (const ExplorerRecord& record : records.all())
            if (!record.help.itemId.empty()) topics.insert(record.help);
        // Walks the tree of entries with a stack of its own. The entry is copied before pop_back
        // destroys it, because its children are still to be added. The set drops topics that turn
        // up twice.
        for (HelpEntries open = generalHelpEntries(help.files()); !open.empty();) {
            const HelpEntry entry = open.back();
            open.pop_back();
            topics.insert(entry.topic);
            open.insert(open.end(), entry.children.begin(), entry.children.end());
        }
        return topics;
    }

    // The help follows the setting, so the same object serves the next language at once. The trace
    // names the language in every failure of the check.
    void inEachLanguage(const std::function<void()>& check) {
        for (int language = 0; language < std::ssize(helpLanguages()); ++language) {
            SCOPED_TRACE(helpLanguages()[language].folderCode);
            settings.setValue(Option::helpLanguage, language);
            check();
        }
    }

    // The topics are gathered anew for each language, because the general help's entries are read
    // from that language's files.
    void forEachTopic(const std::function<void(const HelpTopic&)>& check) {
        inEachLanguage([&] {
            for (const HelpTopic& topic : topics()) {
                SCOPED_TRACE(topic.scopeFile + " " + topic.itemId);
                check(topic);
            }
        });
    }
};

TEST_P(HelpContent, EveryEntryHasAPageWhoseLinksAndPicturesResolve) {
    const wxRegEx links("<a href=\"(help[^\"]*)\""), pictures("<img src=\"([^\"]*)\"");
    forEachTopic([&](const HelpTopic& topic) {
        // ASSERT leaves only this lambda, so a missing page ends the check of its topic and the
        // next one still runs.
        ASSERT_TRUE(help.files().findItem(topic));
        const auto titleOf = [&](const HelpAddress& address) { return help.titleOf(address); };
        const wxString html = eHelpItem{.text = help.itemHtml(topic), .titleOf = titleOf}.bodyHtml();
        // Traces of unfinished pages: the fallback text, a link that did not get its title, and
        // marks for tables or edition parts that were not replaced.
        for (const char* leftOver : {"Work in progress...", ">Auto</a>", "{#", "{{", "}}"})
            EXPECT_FALSE(html.Contains(leftOver)) << leftOver;
        // Only targets that begin with "help" are followed; other links are not checked.
        for (const wxString& target : allOf(links, html)) {
            const auto address = HelpAddress::parse(target);
            EXPECT_TRUE(address && help.files().findItem(help.resolve(*address))) << target;
        }
        for (const wxString& name : allOf(pictures, html))
            EXPECT_TRUE(wxFileExists(help.files().folders().picturePath(name))) << name;
    });
}

// addMissingHelpItems writes into the folder it is given, so it works on a copy. Comparing whole
// files then shows any item or row it had to add, even when it reports no warning.
TEST_P(HelpContent, TheEditorFindsNothingDeadAndNothingToAdd) {
    std::filesystem::copy(program.helpFolder().utf8_string(), folder.path("Help").utf8_string(),
                          std::filesystem::copy_options::recursive);
    inEachLanguage([&] {
        EXPECT_THAT(help.reload(), IsEmpty());
        // The first language, and no other, goes without a footer.
        EXPECT_EQ(help.files().footerText().empty(), help.language() == 0);
        for (const eHelpDeadItem& dead : collectDeadItems(help.files(), definition.tree))
            ADD_FAILURE() << dead.label();

        HelpFiles copy(HelpFolders(folder.path("Help"), help.language()));
        EXPECT_THAT(addMissingHelpItems(copy, help.subjects()), IsEmpty());
        for (const wxString& name : copy.folders().fileNames())
            EXPECT_TRUE(fileContent(copy.folders().scopePath(name)) ==
                        fileContent(help.files().folders().scopePath(name)))
                << name;
    });
}

// Takes each item apart and writes it back unchanged, the way the editor saves it. Both readings
// must then equal those of the delivered file, as display also drops parts and an equal editing
// text alone would not show that.
TEST_P(HelpContent, AnItemThatIsSavedReadsTheSame) {
    inEachLanguage([&] {
        for (const wxString& name : help.files().folders().fileNames()) {
            const wxString path = folder.path(name);
            ASSERT_TRUE(wxCopyFile(help.files().folders().scopePath(name), path));
            const auto file = HelpScopeFile::load(path);
            for (wxXmlNode& item : XmlChildren(file->items())) {
                // Both texts are taken out before the item is changed, since the next two calls
                // overwrite what they were read from.
                const HelpItemTexts texts = extractItemTexts(&item, HelpReading::editing, help.language());
                writeItemBody(item, texts.body);
                writeItemRows(item, texts.rows);
            }
            ASSERT_TRUE(file->save());
            const auto saved = HelpScopeFile::load(path);
            for (const wxXmlNode& item : XmlChildren(saved->items())) {
                const HelpTopic topic{name, item.GetAttribute("id")};
                for (const HelpReading reading : {HelpReading::editing, HelpReading::display})
                    EXPECT_TRUE(extractItemTexts(&item, reading, help.language()) ==
                                help.files().loadScope(topic, reading))
                        << name << " " << topic.itemId;
            }
        }
    });
}

TEST_P(HelpContent, ThePinoutIsThatOfTheWiringReport) {
    // Each match yields "name pin" from the report's first two columns. The report is made once,
    // so the names in the help's table must be the same in every language, and in the same order.
    const auto wiring = allOf(wxRegEx("\"><td>([^<]*)</td><td>([^<]*)</td>"),
                              wiringReportHtml(definition.map, definition.tree));
    // The Vetrano table has one more column between name and pin, which is skipped. A pin is a
    // capital with digits, so the heading row does not match.
    const wxRegEx row(isVetrano() ? R"(\n\|([^|]*)\|[^|]*\|([A-Z]\d+)\|)" : R"(\n\|([^|]*)\|([A-Z]\d+)\|)");
    // Two patterns that find nothing would otherwise agree.
    ASSERT_THAT(wiring, testing::Not(IsEmpty()));
    inEachLanguage([&] { EXPECT_EQ(allOf(row, help.itemHtml(generalHelpTopic(pinoutItem))), wiring); });
}

// Loads the older definitions over the present ones, the map first because the tree is read
// against it. topics then lists what that firmware shows, and the same help files must have it
// all.
TEST_P(HelpContent, TheOlderFirmwareNeedsNoItemOfItsOwn) {
    ASSERT_TRUE(definition.map.parseXMLFile(program.projectDefinition(3070), 3070));
    ASSERT_TRUE(definition.tree.parseXMLFile(program.projectDefinition(3070), definition.map));
    ASSERT_TRUE(liveMap.parseXMLFile(program.liveDefinition(3070)));
    for (const HelpTopic& topic : topics())
        EXPECT_TRUE(help.files().findItem(topic)) << topic.itemId;
}

TEST_P(HelpContent, EveryItemAndRowIsWritten) {
    forEachTopic([&](const HelpTopic& topic) {
        EXPECT_EQ(help.files().helpState(topic), HelpState::edited);
        const HelpItemTexts texts = help.files().loadScope(topic, HelpReading::display);
        EXPECT_NE(texts.body, "");
        for (const eHelpDescriptionEntry& row : texts.rows)
            EXPECT_NE(row.description, "") << row.name;
    });
}

// A body equal to the English one counts as not translated. The editing texts are compared, so the
// parts of both editions count; the descriptions in the rows are not looked at.
TEST_P(HelpContent, EveryTranslationIsOne) {
    HelpFiles english(HelpFolders(program.helpFolder(), 0));
    forEachTopic([&](const HelpTopic& topic) {
        if (help.language() == 0) return;
        EXPECT_NE(help.files().loadScope(topic, HelpReading::editing).body,
                  english.loadScope(topic, HelpReading::editing).body);
    });
}

INSTANTIATE_TEST_SUITE_P(Editions, HelpContent, testing::Values(Edition::nerox, Edition::vetrano),
                         [](const auto& test) { return test.param == Edition::nerox ? "Nerox" : "Vetrano"; });

} // namespace
