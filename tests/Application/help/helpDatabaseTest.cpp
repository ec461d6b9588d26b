/*
 * Runs the help on small files written into a scratch folder, from reading a page to saving,
 * upkeep and removal. A small memory map and configuration supply the subjects, from which
 * makeSkeletons writes the missing items; topic and pump then address two of them. Reading takes
 * two forms: display resolves edition, links and units, while editing gives back what the writer
 * typed. Drafts, the editor's tree and the history of visited pages are tested on top.
 */
#include "Application/help/deadHelpItems.h"
#include "Application/help/helpDrafts.h"
#include "Application/help/helpEntries.h"
#include "Application/help/helpHistory.h"
#include "Application/help/helpSkeletons.h"
#include "helpRun.h"
#include "support/common/fullDisk.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// The flow table takes its X axis from rpm, so that a skeleton has an axis with a name and a unit
// to describe.
constexpr char memoryMap[] = R"(
    <variables>
      <symbol name="a" storage="ubyte"/><symbol name="b" storage="ubyte"/><symbol name="c" storage="ubyte"/>
    </variables>
    <tables>
      <symbol name="rpm" storage="word" width="2" bins="1" desc="Engine speed" unit="RPM"/>
      <symbol name="flow" storage="ubyte" width="2" xBins="rpm"/>
    </tables>)";
// Pump 1 and Pump 2 share the one item Pumps/Pump1, with a single row for the Output that both
// have. Fuel thus has four items: itself, Pumps, Pumps/Pump1 and Pumps/Flow.
constexpr char configuration[] = R"(
    <item name="Fuel"><group name="Pumps">
      <paramblock name="Pump 1"><param name="Output" variable="a"/></paramblock>
      <paramblock name="Pump 2">
        <param name="Output" variable="b"/><param name="Delay" variable="c" neroxOnly="1"/>
      </paramblock>
      <table name="Flow" variable="flow"/>
    </group></item>
    <item name="DBW"/>
    <item name="Gearbox" featureIncl="1"/>)";

// A scope file with a leading backslash, then the item's id. The case of the file name does not
// matter, that of \FUEL.xml included.
const HelpTopic topic{"\\Fuel.xml", "Fuel"};
const HelpTopic pump{"\\Fuel.xml", "Pumps/Pump1"};
constexpr char emptyItem[] = R"(<item id="Fuel" edited="0"><headerTD>H</headerTD></item>)";

struct HelpDatabaseTest : HelpFolderTest {
    TestDefinition definition{memoryMap, configuration};
    eLogMap liveMap;
    HelpSubjects subjects{definition.tree, definition.map, liveMap};
    eHelpDatabase help{subjects, settings, folder.path()};

    std::string content(const wxString& name) const { return fileContent(folder.path(name)).utf8_string(); }
    wxString shown(const HelpTopic& item) { return help.files().loadScope(item, HelpReading::display).body; }
    wxString edited(const HelpTopic& item) { return help.files().loadScope(item, HelpReading::editing).body; }
    void makeSkeletons() { EXPECT_THAT(addMissingHelpItems(help.files(), subjects), IsEmpty()); }
};

// The part for the other edition and its row "o" drop out. {1} becomes the first link, {2} stays
// as typed because there is no second one, {#1} becomes the table and {#2}, of an unknown type,
// becomes nothing.
TEST_F(HelpDatabaseTest, APageIsHeaderBodyAndTheFooterOfItsLanguage) {
    writeItems("PL/Fuel.xml", R"xml(
        <item id="Fuel"><headerTD>H</headerTD>
          <bodyTD><device device=" vetrano ">old</device><device startsWithNewLine="1">{1} {2} {#1}{#2}</device></bodyTD>
          <links><link linkText="[a](b)"/></links>
          <defaults><Parameters type="4"><param name="n">x</param><param name="o" device="vetrano"/></Parameters>
            <Unknown type="7" text="t"/></defaults></item>
        <item id="Same"><bodyTD>(see) &amp;&amp;include(help://fuel/Fuel)</bodyTD></item>)xml");
    writeItems("PL/MiscElements.xml", R"(<item id="footer_for_internal_use"><bodyTD>F</bodyTD></item>)");
    settings.setValue(Option::helpLanguage, 1);

    const wxString page = "H--\n\n[a](b) {2} |Nazwa|Opis|\n|n|x|\n\n<br> <br>--__F__";
    EXPECT_EQ(help.itemHtml(topic), page);
    // This item only includes the first one, and its page is the included page without the words
    // before the include.
    EXPECT_EQ(help.itemHtml({"\\FUEL.xml", "Same"}), page);
    EXPECT_EQ(help.files().folders().picturePath("a.png"), folder.path("EN/Images/a.png"));

    // A language number beyond the list falls back to English.
    settings.setValue(Option::helpLanguage, 9);
    EXPECT_EQ(help.files().folders().languageFolder(), folder.path("EN"));
}

// The files hold metric units; names are converted when the page is read, so a change of the
// setting shows without a reload. A unit with no counterpart, such as %, stays.
TEST_F(HelpDatabaseTest, AxesAndChannelsNameTheUnitsThatTheUserReads) {
    writeItems("EN/Fuel.xml", R"(<item id="Fuel"><bodyTD>{#1} {#2}</bodyTD><defaults>
        <AxesDescription type="2" text="MAP [kPa], TPS [%]"/>
        <Channels type="5"><channel name="Speed [km/h]">of the car</channel></Channels></defaults></item>)");
    EXPECT_EQ(shown(topic), "MAP [kPa], TPS [%] ^Name|Description|\n|Speed [km/h]|of the car|\n");
    settings.setValue(Option::usedUnits, 1);
    EXPECT_EQ(shown(topic), "MAP [psi], TPS [%] ^Name|Description|\n|Speed [mph]|of the car|\n");
}

TEST_F(HelpDatabaseTest, WhatIsMissingBrokenOrOutsideGivesTheFallback) {
    // This lies beside the language folder and holds a valid item, so its text would appear if a
    // path with ".." were followed.
    writeItems("EN/../Secret.xml", emptyItem);
    writeItems("EN/Idle.xml",
               R"(<item id="Out"><bodyTD>&amp;&amp;include(help://..\Secret/Fuel)</bodyTD></item>)");
    write("EN/Fuel.xml", "<content><items><item id=\"Fuel\">");
    // Well formed, but its item is not inside an items element and so is not found.
    write("EN/Flat.xml", std::string("<content>") + emptyItem + "</content>");

    for (const HelpTopic& item : {topic,
                                  {"\\Flat.xml", "Fuel"},
                                  {"\\None.xml", "Fuel"},
                                  {"\\Idle.xml", "Out"},
                                  {"\\../Secret.xml", "Fuel"}})
        EXPECT_EQ(help.itemHtml(item), "Work in progress...") << item.scopeFile;
    // Only a relative path to a picture that stays inside the folder gets an answer; the rest give
    // an empty one, web addresses and other file types too.
    for (const char* name :
         {"../a.png", "/etc/a.png", "a/../../b.png", "file:a.png", "http://x/a.png", "a.txt"})
        EXPECT_EQ(help.files().folders().picturePath(name), "") << name;

    // Developers read what was not found instead of the general fallback.
    const RunIn developer({.developer = true});
    EXPECT_TRUE(help.itemHtml(topic).StartsWith("No help node found"));
}

// Edit mode needs a project version, here 3075, no lower than the minimum in the meta file. A
// refusal gives a warning and writes nothing.
TEST_F(HelpDatabaseTest, TheMetaFileGuardsEditMode) {
    const RunIn editing({.helpEditor = true});
    // Returns the first warning, or the meta file's new content if editing was allowed. A new
    // database is made each time, under the editing run.
    const auto reload = [&](const std::string& attribute) {
        write("EN/meta.xml", "<any " + attribute + "/>");
        eHelpDatabase editor(subjects, settings, folder.path());
        const std::vector<wxString> warnings = editor.reload();
        EXPECT_EQ(editor.editMode(), warnings.empty());
        return warnings.empty() ? content("EN/meta.xml") : warnings.front().utf8_string();
    };
    EXPECT_THAT(reload("minimumProjectVersion='3076'"), HasSubstr("= 3076, your version = 3075"));
    // Without the attribute the minimum counts as 65535, which keeps editing shut.
    EXPECT_THAT(reload(""), HasSubstr("= 65535,"));
    EXPECT_EQ(content("EN/Fuel.xml"), "");
    // Being allowed raises the minimum from 3074 to 3075 and writes the skeletons.
    EXPECT_THAT(reload("minimumProjectVersion='3074'"), HasSubstr("\"3075\""));
    EXPECT_NE(content("EN/Fuel.xml"), "");

    write("EN/meta.xml", "<any minimumProjectVersion='3074'/>");
    // The fixture's database was made before the editing run began and therefore remains a reader.
    EXPECT_THAT(help.reload(), IsEmpty());
    EXPECT_THAT(content("EN/meta.xml"), HasSubstr("3074")) << "a reader writes nothing";
    EXPECT_EQ(eHelpDatabase(subjects, settings, "a", "b").files().folders().languageFolder(), "b/ROOT");
}

// Text outside the braces is stored for both editions, the rest for the one named. The link moves
// out of the text and leaves {1}, and the line break after A becomes an attribute of its part. The
// other edition reads only "A" and that break.
TEST_F(HelpDatabaseTest, ABodyIsStoredInPartsForTheEditions) {
    writeItems("EN/Fuel.xml", emptyItem);
    ASSERT_TRUE(help.files().saveItem(topic, "A\n{{nerox:see [B](help://x/y)}}"));
    EXPECT_THAT(content("EN/Fuel.xml"),
                testing::AllOf(HasSubstr(R"("nerox,vetrano" endsWithNewLine="1" startsWithNewLine="0">A<)"),
                               HasSubstr(R"("nerox" endsWithNewLine="0" startsWithNewLine="0">see {1}<)"),
                               HasSubstr("edited=\"1\"")));
    EXPECT_EQ(shown(topic), "A\nsee [B](help://x/y)");
    const RunIn older({Edition::vetrano});
    EXPECT_EQ(shown(topic), "A\n");
}

// Braces that are no edition mark, blank lines at both ends, markup and typed {1} must all come
// back exactly, although the file uses the same signs for its own purposes.
TEST_F(HelpDatabaseTest, NoTypedTextIsLost) {
    writeItems("EN/Fuel.xml", emptyItem);
    for (const wxString text :
         {L"", L"\n\n\n a \n\n", L"{{no colon}} a: {{open", L"{{nerox:a}} {{vetrano:{#1}}}", L"{{:all}}",
          L" <b> & \"é\" 日本 ]]>", L"{1} [a](b) {[c](d)"}) {
        ASSERT_TRUE(help.files().saveItem(topic, text));
        EXPECT_EQ(edited(topic), text);
    }
    makeSkeletons();
    // XML 1.0 cannot hold these control characters, so they are kept as readable text rather than
    // making the file unreadable.
    ASSERT_TRUE(help.files().saveItem(pump, "a\x01", {{"Output", "b\x1b"}}));
    const HelpItemTexts texts = help.files().loadScope(pump, HelpReading::editing);
    EXPECT_EQ(texts.body + texts.rows.at(0).description, "a&#x1;b&#x1B;");
}

// A draft is dropped only once its own item is written. saveAll writes what it can and reports
// failure for the rest: the unknown topic has no item to go into and stays in the list.
TEST_F(HelpDatabaseTest, ADraftLastsUntilItIsWritten) {
    makeSkeletons();
    HelpDrafts drafts(help.files());
    const HelpTopic unknown{"\\Fuel.xml", "Gone"};
    drafts.setBody(topic, "a\r\nb");
    drafts.setBody(unknown, "c");
    {
        // The braces end the full disk before saveAll, which has to succeed for the first draft.
        const FullDisk disk(10);
        EXPECT_FALSE(drafts.save(topic));
    }
    EXPECT_THAT(drafts.getChangedItems(), ElementsAre(topic, unknown));
    EXPECT_FALSE(drafts.saveAll());
    EXPECT_THAT(drafts.getChangedItems(), ElementsAre(unknown));

    drafts.setBody(topic, "other");
    // Equal to the saved text, whose "\r\n" counts as "\n", so the draft is no change any more.
    drafts.setBody(topic, "a\nb");
    EXPECT_FALSE(drafts.isChanged(topic));
}

TEST_F(HelpDatabaseTest, SkeletonsCoverTreeAndWindows) {
    makeSkeletons();
    // One link for each level above the item, then its own name as the heading. The link texts
    // stay "Auto" until they are shown.
    EXPECT_EQ(help.files().loadScope(pump, HelpReading::display).header,
              "[Auto](help://Fuel/Fuel) [Auto](help://Fuel/Pumps) \n##Pump 1");
    EXPECT_TRUE(shown(pump).EndsWith("|Name|Description|\n|Output||\n|Delay||\n\n")) << shown(pump);
    EXPECT_TRUE(shown({"\\Fuel.xml", "Pumps/Flow"}).EndsWith("**X axis:** Engine speed [RPM]\n"));
    EXPECT_TRUE(shown(miscHelpTopic("log_Scope")).StartsWith("Here, you can view"));

    const std::string first = content("EN/Fuel.xml");
    // A second run finds nothing missing and leaves the file as it is, byte for byte.
    makeSkeletons();
    EXPECT_EQ(content("EN/Fuel.xml"), first);

    // The upgrade writes its version into a folder of its own and does not touch the writers'
    // file. There the row for Delay bears its edition, which comes from neroxOnly in the
    // configuration.
    ASSERT_THAT(upgradeHelp(help.files(), subjects), IsEmpty());
    EXPECT_EQ(content("EN/Fuel.xml"), first);
    EXPECT_THAT(content("EN/UpdatedHelp/Fuel.xml"),
                testing::AllOf(HasSubstr(R"(name="Delay" device="nerox")"), HasSubstr("<device ")));
}

// Rows are matched by variable and not by name: "a" is now called Output and keeps its text. Of
// the rows without a variable in the block, the one with text stays and the empty one goes. Delay
// is new and comes last.
TEST_F(HelpDatabaseTest, UpkeepKeepsWhatWritersWrote) {
    writeItems("EN/Fuel.xml", R"(<item id="Pumps/Pump1"><defaults><Parameters type="4">
        <param varName="a" name="Old name">kept</param><param varName="x" name="Gone">too</param>
        <param varName="y" name="Gone and empty"/></Parameters></defaults></item>)");
    write("EN/DBW.xml", "<broken");
    // A file that cannot be read is reported and left alone, while the others are still brought up
    // to date.
    EXPECT_THAT(addMissingHelpItems(help.files(), subjects),
                ElementsAre("File " + folder.path("EN/DBW.xml") + " failed to load"));
    EXPECT_EQ(content("EN/DBW.xml"), "<broken");
    EXPECT_EQ(help.files().loadScope(pump, HelpReading::editing).rows,
              (HelpRows{{"Output", "kept"}, {"Gone", "too"}, {"Delay", ""}}));
}

TEST_F(HelpDatabaseTest, OnlyWhatNobodyReadsIsDead) {
    // Files with a fixed role, that of a window left out by its feature and that of an edition's
    // window are alive even when empty.
    for (const char* live : {"GeneralHelp", "TOC", "MiscElements", "Gearbox", "vetrano_DBW"})
        writeItems(wxString("EN/") + live + ".xml", "");
    writeItems("EN/Old.xml", "");
    // The two items called Gone are listed as one, which counts as edited because one of them is.
    writeItems("EN/Fuel.xml", R"(<item id="Pumps"/><item id="Gone"/><item id="Gone" edited="1"/>
                                 <item id="DBW.xml"/>)");
    makeSkeletons();
    EXPECT_FALSE(help.files().findItem({"\\Fuel.xml", "Fuel"})) << "only a new file gets its top item";

    const std::vector<eHelpDeadItem> dead = collectDeadItems(help.files(), definition.tree);
    std::vector<wxString> found;
    for (const eHelpDeadItem& item : dead)
        found.push_back(item.label() + (item.isEdited ? "" : " (never edited)"));
    EXPECT_THAT(found, ElementsAre("Fuel Gone", "Fuel DBW.xml (never edited)", "OLD.XML"));

    // Removes the items and the whole Old.xml; what the tree still uses must survive, as the last
    // line checks.
    ASSERT_TRUE(removeDeadItems(help.files(), dead));
    EXPECT_THAT(collectDeadItems(help.files(), definition.tree), IsEmpty());
    // Items that are gone already are no failure, so the removal can be repeated.
    EXPECT_TRUE(removeDeadItems(help.files(), dead)) << "as after a try that failed half way";
    EXPECT_TRUE(help.files().findItem(pump) && help.files().findItem({"\\DBW.xml", "DBW"}));
}

// Three of Fuel's four items are saved, which makes 75%, and DBW's only one is not.
TEST_F(HelpDatabaseTest, TheEditorsTreeTellsHowMuchIsWritten) {
    makeSkeletons();
    // An entry takes its label from the item of the same id, here First; b has none and shows its
    // id. Other elements are skipped.
    write("EN/TOC.xml", R"(<toc><entry id="a"><entry id="b"/><other/></entry></toc>)");
    writeItems("EN/GeneralHelp.xml", R"(<item id="a" name="First" edited="1"/>)");
    for (const HelpTopic& written : {topic, pump, {"\\Fuel.xml", "Pumps"}})
        ASSERT_TRUE(help.files().saveItem(written, "x"));

    const HelpEntries entries = editorEntries(help.files(), subjects);
    EXPECT_EQ(entries.front().mark, HelpMark::question);
    EXPECT_EQ(entries.back().children.at(0).label + entries.back().children.at(0).children.at(0).label,
              "Firstb");
    EXPECT_EQ(helpReport({entries[1], entries[0]}),
              "[========     ]   Fuel  75%  3 / 4 \n[" + wxString(' ', 27) + "]   DBW  0%  0 / 1 \n");
}

// Going back twice from c leads to a. The new page d takes the place of b, the next one, and does
// not cut off what follows, so one step forward reaches c, the end.
TEST(HelpHistory, ANewPageLeavesTheLaterOnesWithinReach) {
    HelpHistory history;
    for (const char* page : {"a", "b", "c"})
        history.add(page);
    history.move(-1);
    EXPECT_EQ(history.move(-1), "a");
    EXPECT_FALSE(history.canMove(-1));
    history.add("d");
    EXPECT_EQ(history.move(1), "c");
    EXPECT_FALSE(history.canMove(1));
}

} // namespace
