/*
 * Loads project documents of several versions into a memory map and checks which values arrive,
 * which are converted and which are reported. Small helpers put the XML together, and the fixture
 * parses it and loads it into one map that lives through a test. A successful load starts from the
 * defaults, while a refused one must leave the map as it was. Besides an error, the result can
 * carry sets of damaged and lacking names and a notice. The last tests call the version
 * conversions directly.
 */
#include "Project/values/projectReader.h"

#include "Application/userLogic/canStreamTable.h"
#include "Application/userLogic/userFunctions.h"
#include "Foundation/helpers/runMode.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectXml.h"
#include "Project/values/versionConversions.h"
#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"

#include <gtest/gtest.h>
#include <wx/mstream.h>
#include <wx/sstream.h>
#include <wx/xml/xml.h>

namespace {

// Both sections are written even when empty, because a project that lacks one of them is refused.
wxString project(const wxString& version, const wxString& variables, const wxString& tables = "") {
    return "<project version='" + version + "'><variables>" + variables + "</variables><tables>" + tables +
           "</tables></project>";
}

wxString variable(const wxString& name, const wxString& value) {
    return "<symbol name='" + name + "' value='" + value + "'/>";
}

// Cells are hexadecimal and separated by blanks, row by row. Width and height are what the file
// claims and need not match the data, which the tests on damage rely on.
wxString table(const wxString& name, int width, int height, const wxString& data) {
    return wxString::Format("<symbol name='%s' width='%d' height='%d' data='%s'/>", name, width, height,
                            data);
}

/// The same cell everywhere.
wxString evenTable(const wxString& name, int width, int height, const wxString& cell) {
    wxString data;
    for (int i = 0; i < width * height; ++i)
        data += cell + " ";
    return table(name, width, height, data);
}

class ProjectReader : public testing::Test {
protected:
    // Repeated calls load into the same map, so a test can check that nothing of the earlier
    // project is left.
    Result<LoadedProject> load(const wxString& text) {
        wxStringInputStream stream(text);
        return loadProjectValues(map, wxXmlDocument(stream));
    }
    int value(const char* name) { return map.getRawValueByName(name); }
    int cell(const char* name, int x, int y = 0) { return int(map.getTable(name)->getRawCell(x, y)); }

    TestFoundation foundation;
    eMemoryMap map;
};

TEST_F(ProjectReader, ReadsTolerantly) {
    ASSERT_TRUE(loadMap(map, R"(<variables>
            <symbol name="rpmLimit" storage="word" default="6500" max="9000"/>
            <symbol name="trim" storage="sbyte" default="3"/>
            <symbol name="note" storage="string8"/>
            <symbol name="wizard" storage="pair" type="struct"/></variables>
        <structures><struct name="pair"><symbol name="a" storage="word"/></struct></structures>
        <tables><symbol name="cells" storage="sbyte" width="3" height="2" default="9"/>
            <symbol name="other" storage="ubyte" width="2" default="7"/></tables>)"));
    map.getVariable("note")->setStringValue("old");
    // Each entry bends one rule. trim is no number, wizard brings three bytes for a structure of
    // two, and cells has a double blank, a negative hexadecimal number and a seventh cell for a
    // table of six.
    ASSERT_TRUE(
        load(project("3.075",
                     variable("RPMLIMIT", "7000") + variable("trim", "abc") + variable("note", "1234") +
                         variable("wizard", "0A0B0C") + variable("unknown", "1"),
                     table("cells", 3, 2, "1  -1F 0 0 0 0 7") + table("Other", 2, 1, "1 2"))));
    EXPECT_EQ(value("rpmLimit"), 7000) << "variables match in any letter case";
    EXPECT_EQ(value("trim"), 3) << "what is no number gives the default";
    EXPECT_EQ(map.getVariable("note")->getStringValue(), "1234");
    EXPECT_EQ(map.getVariable("wizard")->elementBytes()[0], 0) << "a structure of another length is cleared";
    // -1F is -31. It is found in cell 1, so the double blank before it does not count as an empty
    // cell.
    EXPECT_EQ(cell("cells", 1), -31);
    EXPECT_EQ(cell("other", 0), 7) << "tables match only as written";

    // 9001 is one above the maximum. It is replaced by the default of 6500 and not cut to 9000.
    ASSERT_TRUE(load(project("3.075", variable("rpmLimit", "9001"))));
    EXPECT_EQ(value("rpmLimit"), 6500) << "out of range";
    EXPECT_EQ(cell("cells", 0), 9) << "what the project lacks takes its default";
}

TEST_F(ProjectReader, NamesWhatIsDamagedAndLeavesItAtItsDefault) {
    loadDelivered(map);
    // Right after loading the definition the images hold the defaults, so comparing them later
    // shows that a damaged entry left its default and disturbed nothing else.
    const auto variables = map.variablesImage;
    const auto tables = map.tablesImage;
    // Covers numbers that are too large or no numbers, too few cells for the map's size and for
    // another size, a negative width and cells that are not hexadecimal. 99999 times 99999 does
    // not fit in 32 bits, so the size must be checked without overflow. 11170 is 70000, more than
    // a 16-bit cell can hold.
    const std::pair<const char*, wxString> cases[] = {
        {"rpmLimit", project("3.075", variable("rpmLimit", "70000"))},
        {"rpmLimit", project("3.075", variable("rpmLimit", "abc"))},
        {"veTable", project("3.075", "", table("veTable", 16, 20, "1 2 3"))},
        {"veTable", project("3.075", "", table("veTable", 16, 16, "1 2 3"))},
        {"veTable", project("3.075", "", table("veTable", -16, 20, "1"))},
        {"veTable", project("3.075", "", table("veTable", 99999, 99999, "1"))},
        {"veTable", project("3.075", "", evenTable("veTable", 16, 20, "1G"))},
        {"rpmBins", project("3.075", "", evenTable("rpmBins", 20, 1, "11170"))},
    };
    for (const auto& [name, text] : cases) {
        const auto loaded = load(text);
        // Damage does not refuse the project: loading succeeds and the result names the one entry
        // concerned.
        ASSERT_TRUE(loaded);
        EXPECT_EQ(loaded->damaged, std::set<wxString>{name}) << text;
        EXPECT_TRUE(map.variablesImage == variables && map.tablesImage == tables) << text;
    }
}

TEST_F(ProjectReader, KeepsTheDevicePasswordOfTheEcu) {
    loadDelivered(map);
    map.getVariable("password")->setStringValue("my own");
    // The file brings a password and switches it on. Both are ignored, so the text set before
    // stays and passwdEnabled remains 0.
    ASSERT_TRUE(load(project("3.075", variable("password", "stranger") + variable("passwdEnabled", "1"))));
    EXPECT_EQ(map.getVariable("password")->getStringValue(), "my own");
    EXPECT_EQ(value("passwdEnabled"), 0);
}

TEST_F(ProjectReader, ARefusedProjectChangesNothing) {
    loadDelivered(map);
    // Values, a table cell, a user name and the file name are set apart from the defaults first.
    // Otherwise a load that resets the map and then fails would go unnoticed.
    map.setRawValueByName("numCylinders", 6);
    map.getTable("veTable")->setRawCell(1, 1, 99);
    map.userNames.setUserName(8, "Fuel pump");
    map.home.savedAs("open");
    const auto variables = map.variablesImage;
    const auto tables = map.tablesImage;
    const auto names = map.userNames.image;
    // A missing section and a version such as 1e9 give the general error, while 2.174 and a
    // version that is no number count as the old format. In the last case the Renix angle would
    // have to rise by 17, from 704 to 721, and is refused.
    const std::pair<wxString, Text> projects[] = {
        {"<project version='3.075'><variables/></project>", Text::projectNotLoaded},
        {"<project version='3.075'><tables/></project>", Text::projectNotLoaded},
        {project("1e9", ""), Text::projectNotLoaded},
        {project("2.174", variable("numCylinders", "4")), Text::v2ProjectUnsupported},
        {project("none", ""), Text::v2ProjectUnsupported},
        {project("3.073", variable("primTrigerType", "20") + variable("triggerAngle", "704")),
         Text::renixTriggerNotConverted},
    };
    for (const auto& [text, error] : projects) {
        const auto loaded = load(text);
        ASSERT_FALSE(loaded) << text;
        EXPECT_EQ(loaded.error(), localizedText(error));
        EXPECT_TRUE(map.variablesImage == variables && map.tablesImage == tables &&
                    map.userNames.image == names)
            << text;
        EXPECT_EQ(map.home.file(), "open");
    }
}

TEST_F(ProjectReader, CarriesOldProjectsToTheDefinition) {
    // A project of 3.016 must pass through every later change. The values are picked so that each
    // rule shows: an offset, a factor, a division, a renamed switch, a variable turned into a
    // table and an axis that is copied.
    const wxString old =
        project("3.016",
                variable("tcMinRPM", "3001") + variable("lambdaTrimKP", "80") +
                    variable("idleDBWBlendPoint", "30") + variable("dbwEnable", "1"),
                evenTable("warmupTbl", 10, 4, "78") + evenTable("boostTarget1", 8, 10, "64") +
                    evenTable("diffCtrlTPSBin", 8, 1, "14") + evenTable("rpmBins", 20, 1, "3E8"));
    // Both definitions lie beyond the changes tested here, so the expected numbers are the same.
    for (const int firmware : {3075, 3070}) {
        loadDelivered(map, firmware);
        const int untouched = cell("tcGearPercent", 0);
        ASSERT_TRUE(load(old));
        // 78 is 120, and the offset of 100 comes off.
        EXPECT_EQ(cell("warmupTbl", 9, 3), 20);
        // 64 is 100 and is doubled to 200, while 14 in the next table is 20 and becomes 100, five
        // times as much.
        EXPECT_EQ(cell("boostTarget1", 0), 200);
        EXPECT_EQ(cell("diffCtrlTPSBin", 7), 100);
        // 3001 is halved and the remainder dropped; lambdaTrimKP is divided by eight, 80 to 10.
        EXPECT_EQ(value("tcMinRPM"), 1500);
        EXPECT_EQ(value("lambdaTrimKP"), 10);
        EXPECT_EQ(cell("idleDBWBlendPointTbl", 1), 30);
        // The old project has only rpmBins. Its 1000 must show up in rpmBins2 as well, which the
        // file does not name.
        EXPECT_EQ(cell("rpmBins2", 5), 1000);
        EXPECT_EQ(value("dbwMode"), 1);
        EXPECT_EQ(cell("tcGearPercent", 0), untouched) << "a default suits the definition already";

        // What the project before has told of the throttle does not count.
        ASSERT_TRUE(load(project("3.044", variable("dbwMode", "2"))));
        EXPECT_EQ(value("dbwMode"), 0);
        // A project of 3.018 already has the new warmupTbl, so its 14 stays 20. boostCLTCorr
        // changed later, and its 78 still goes from 120 to 20.
        ASSERT_TRUE(load(project(
            "3.018", "", evenTable("warmupTbl", 10, 4, "14") + evenTable("boostCLTCorr", 8, 1, "78"))));
        EXPECT_EQ(cell("warmupTbl", 0), 20) << "the change of 3.017 is done";
        EXPECT_EQ(cell("boostCLTCorr", 0), 20);
    }

    // Old numbers that the present storage has no room for come over whole as well.
    loadDelivered(map);
    // The 100 must come off before the range is checked: 150 becomes 50, FA goes from 250 to 150
    // and FF from 255 to 155. Checked first, such numbers would be taken for damage.
    ASSERT_TRUE(load(project("3.016", variable("fuelTrim1", "150"),
                             evenTable("warmupTbl", 10, 4, "FA") + evenTable("accCLTFactor", 16, 1, "FF"))));
    EXPECT_EQ(value("fuelTrim1"), 50);
    EXPECT_EQ(cell("warmupTbl", 0), 150);
    EXPECT_EQ(cell("accCLTFactor", 3), 155) << "also in a table of another size";

    // Backwards only the offset of the percentages changes.
    ASSERT_TRUE(loadMap(map, R"(<tables><symbol name="warmupTbl" storage="ubyte" min="0" max="255"/>
        <symbol name="boostTarget1" storage="word"/></tables>)",
                        3016));
    ASSERT_TRUE(
        load(project("3.075", "", table("warmupTbl", 1, 1, "14") + table("boostTarget1", 1, 1, "C8"))));
    EXPECT_EQ(cell("warmupTbl", 0), 120);
    EXPECT_EQ(cell("boostTarget1", 0), 200);
}

TEST_F(ProjectReader, FitsTablesOfOtherDimensions) {
    wxString rpm, surface;
    for (int y = 1; y <= 16; ++y) {
        // Speeds rise by 500 per row and the cells by 10, so a cell is its speed divided by 50
        // plus its column. A surface this even lets the interpolated rows be predicted exactly.
        rpm += wxString::Format("%X ", 500 * y);
        for (int x = 0; x < 16; ++x)
            surface += wxString::Format("%X ", 10 * y + x);
    }
    for (const int firmware : {3075, 3070}) {
        loadDelivered(map, firmware);
        ASSERT_TRUE(
            load(project("3.050", "", table("veTable", 16, 16, surface) + table("rpmBins", 16, 1, rpm))));
        EXPECT_EQ(cell("rpmBins", 0), 500);
        EXPECT_EQ(cell("rpmBins", 3), 2000);
        // Four more breakpoints are needed to go from 16 to 20. One of them is put halfway between
        // 2000 and 2500, and both ends stay at 500 and 8000.
        EXPECT_EQ(cell("rpmBins", 4), 2250);
        EXPECT_EQ(cell("rpmBins", 5), 2500);
        EXPECT_EQ(cell("rpmBins", 19), 8000);
        // At 2250 the cell in column 3 must be 45 + 3 = 48, midway between 43 and 53 in the rows
        // of the file.
        for (int y = 0; y < 20; ++y)
            EXPECT_EQ(cell("veTable", 3, y), cell("rpmBins", y) / 50 + 3);
    }
}

TEST_F(ProjectReader, NoFileMovesTheThrottle) {
    loadDelivered(map, 3075);
    // These would drive the throttle as soon as the project is loaded, so they have to end at 0
    // whatever the file says. calToolState 3 stands for a calibration under way and also brings a
    // notice.
    const wxString run = variable("dbwOverrideDC", "1") + variable("dbwOverridedDC", "19");
    const auto loaded = load(project("3.075", run + variable("calToolState", "3")));
    ASSERT_TRUE(loaded) << loaded.error();
    EXPECT_FALSE(loaded->notice.empty()) << "its gains are those of a calibration that was under way";
    for (const char* name : {"dbwOverrideDC", "dbwOverridedDC", "calToolState"})
        EXPECT_EQ(value(name), 0) << name;
}

TEST_F(ProjectReader, ConvertsTheTriggerAngleOfTheRenixTriggers) {
    struct Case {
        int firmware;
        const char* version;
        const char* trigger;
        int angle;
        // Whether the result must carry a notice. It goes with a changed angle, so the user hears
        // of each conversion.
        bool isTold;
    };
    // The change lies between 3.073 and 3.074 and concerns triggers 20 and 15 but not 0. Crossing
    // it forwards adds 17, 40 to 57, and crossing it backwards takes 17 off, 40 to 23. Where
    // project and definition lie on the same side, the angle stays.
    const Case cases[] = {{3075, "3.073", "20", 57, true},  {3075, "3.073", "15", 57, true},
                          {3075, "3.073", "0", 40, false},  {3075, "3.074", "20", 40, false},
                          {3070, "3.060", "20", 40, false}, {3070, "3.075", "20", 23, true}};
    for (const Case& one : cases) {
        loadDelivered(map, one.firmware);
        const auto loaded = load(
            project(one.version, variable("primTrigerType", one.trigger) + variable("triggerAngle", "40")));
        ASSERT_TRUE(loaded) << loaded.error();
        EXPECT_EQ(!loaded->notice.empty(), one.isTold) << one.version;
        EXPECT_EQ(value("triggerAngle"), one.angle) << one.version << " " << one.trigger;
    }
    // The sum is formed before the text, as + binds tighter than <<. Going back to 3070 takes 17
    // off, so an angle 16 above the minimum would end one below it and the project is refused.
    const wxString lowest = wxString() << map.getVariable("triggerAngle")->min + 16;
    EXPECT_EQ(
        load(project("3.075", variable("primTrigerType", "20") + variable("triggerAngle", lowest))).error(),
        localizedText(Text::renixTriggerNotLowered));
}

TEST_F(ProjectReader, TellsBeforehandWhetherAnotherDefinitionTakesTheProject) {
    const auto errorUnder = [](int firmwareVersion) {
        wxStringInputStream text(
            project("3.073", variable("primTrigerType", "20") + variable("triggerAngle", "704")));
        // The trial fills a scratch map of its own, so the question can be asked without touching
        // the project that is open.
        eMemoryMap trial(eMemoryMap::Use::scratch);
        const auto tried = tryProjectValues(wxXmlDocument(text), firmwareVersion, trial);
        return tried ? wxString() : tried.error();
    };
    // Definition 3070 lies before the change of the angle, so 704 is taken as it is. Under 3075 it
    // would become 721 and is refused.
    EXPECT_EQ(errorUnder(3070), "");
    EXPECT_EQ(errorUnder(3075), localizedText(Text::renixTriggerNotConverted));
    EXPECT_EQ(errorUnder(3060), localizedText(Text::definitionUnavailable)) << "there is no such definition";
}

TEST_F(ProjectReader, NamesWhatTheDefinitionLacks) {
    loadDelivered(map, 3070);
    // numCylinders 99 is a choice the definition does not offer, and protFuelEnable is a setting
    // it lacks. protFuelDelay is lacking too but has its default, so the user loses nothing and it
    // is not named.
    const auto loaded = load(project("3.075",
                                     variable("numCylinders", "99") + variable("rpmLimit", "7000") +
                                         variable("protFuelEnable", "1") + variable("protFuelDelay", "5"),
                                     ""));
    ASSERT_TRUE(loaded);
    EXPECT_EQ(loaded->lacking, (std::set<wxString>{"numCylinders", "protFuelEnable"}))
        << "a setting with its default is no loss";
}

TEST_F(ProjectReader, SwitchesOffWhatHasLostItsInput) {
    runMode().edition = Edition::vetrano;
    loadDelivered(map);
    // The missing input draws in what depends on it: the pedal function and the throttle mode are
    // named along with the input itself.
    const auto loaded =
        load(project("3.075", variable("dbwMode", "1") + variable("ppsFunction", "1") +
                                  variable("ppsInputMain", "11") + // analog input 5
                                  variable("idleValveType", "6") + variable("lcEnableInput", "7")));
    // Set back before the assertion, because a failing ASSERT leaves the test at once and the
    // edition would carry over into later tests.
    runMode().edition = Edition::nerox;
    ASSERT_TRUE(loaded);
    EXPECT_EQ(loaded->lacking, (std::set<wxString>{"dbwMode", "idleValveType", "lcEnableInput", "ppsFunction",
                                                   "ppsInputMain"}));
    // Naming them is not enough: the functions must also be off, as they would otherwise run
    // without their input.
    for (const char* name : {"dbwMode", "idleValveType", "ppsFunction"})
        EXPECT_EQ(value(name), 0) << name;
}

TEST_F(ProjectReader, TakesNothingThatOnlyTheOtherEditionShows) {
    // One document holds settings of both editions. an1Pullup and secTrigSensSwitch are in neither
    // set below, so they may not be reported under either edition.
    const wxString document = project(
        "3.075", variable("vetranoCLTAlternativeInput", "4") + variable("primTrigSensSwitch", "2000") +
                     variable("an5Pullup", "1") + variable("muxSwitchInput", "4") +
                     variable("secTrigSensSwitch", "1000") + variable("an1Pullup", "1"));
    const std::set<wxString> ofVetrano{"vetranoCLTAlternativeInput", "primTrigSensSwitch"},
        ofNerox{"an5Pullup", "muxSwitchInput"};
    // Two rounds with the roles swapped: what the edition shows is taken, and what only the other
    // shows is named and keeps its default.
    for (const auto& [edition, own, others] :
         {std::tuple(Edition::nerox, ofNerox, ofVetrano), std::tuple(Edition::vetrano, ofVetrano, ofNerox)}) {
        runMode().edition = edition;
        loadDelivered(map);
        const auto loaded = load(document);
        ASSERT_TRUE(loaded);
        EXPECT_EQ(loaded->lacking, others);
        for (const wxString& name : others)
            EXPECT_EQ(value(name), map.getVariable(name)->defaultValue) << name;
        // Guards the test itself: a value equal to its default would not show whether it was
        // taken.
        for (const wxString& name : own)
            EXPECT_NE(value(name), map.getVariable(name)->defaultValue) << name;
        EXPECT_EQ(value("an1Pullup"), 1);
    }
    runMode().edition = Edition::nerox;
}

TEST_F(ProjectReader, NamesFunctionsAndMessagesWhoseChannelTheFirmwareLacks) {
    eMemoryMap newer;
    loadDelivered(newer);
    // The channel numbers as the functions and messages store them. CAN switch 1 exists in both
    // definitions, CAN switch 17 only in the newer one.
    constexpr int canSwitch17 = 499, canSwitch1 = 182, toggle = static_cast<int>(UserOperation::toggle);
    eUserFunctions functions(newer);
    functions.setFunctionName(2, "KILL");
    ASSERT_TRUE(functions.insertOperator(2, 0, {.channel = canSwitch1}));
    // The channel stands in the value here, since toggle takes a channel as its second operand.
    // The search must look there too and not only in the channel field.
    ASSERT_TRUE(
        functions.insertOperator(2, 0, {.value = canSwitch17, .channel = canSwitch1, .operation = toggle}));
    // A view into the bytes of the table, so the message added through it is part of the map when
    // the project is written.
    auto& stream = *eUserCANStreamTable::in(newer.getTable("userCANStream")->bytes());
    stream.appendMessage({});
    eUserCANItem item;
    item.setChannel(canSwitch17);
    ASSERT_TRUE(stream.insertItem(0, item));

    // Writes the project and reads it back, so the names are looked for in a real document and not
    // in the map that made it.
    wxMemoryOutputStream file;
    ASSERT_TRUE(writeProjectXml(newer, file));
    wxMemoryInputStream text(file);
    const wxXmlDocument document(text);
    eMemoryMap trial(eMemoryMap::Use::scratch);
    // Names count from 1 for the user: function index 2 is Fn 3 and message index 0 is message 1.
    // The function's own name follows in brackets.
    EXPECT_EQ(tryProjectValues(document, 3070, trial)->lacking,
              (std::set<wxString>{"Fn 3 (KILL): CAN switch 17", "CAN message 1: CAN switch 17"}));
    EXPECT_TRUE(tryProjectValues(document, 3075, trial)->lacking.empty());
}

TEST_F(ProjectReader, KeepsBreakpointsOfAxesThatTheUserPicks) {
    loadDelivered(map);
    // These axes can stand for different quantities, so no fixed range suits them. Negative
    // numbers, a row that falls from 2000 to -2000 and a last step up to 20000 (4E20) must all
    // come through unchanged and not be reported as damage or put in order.
    ASSERT_TRUE(
        load(project("3.075", variable("fuelTrimCustomAxes", "1") + variable("fuelTrimXAxisType", "24"),
                     table("fuelTrimLoad", 6, 1, "-7D0 -3E8 0 64 C8 7D0") +
                         table("dsgBlipXBins", 5, 1, "3E8 7D0 FA0 1770 1F40") +
                         table("lcLoadBins", 8, 1, "A 14 1E 32 64 96 C8 12C") +
                         table("nitrousS1Fuel", 8, 1, "7D0 0 0 0 0 0 0 -7D0") +
                         table("pwmXAxis", 8, 1, "-64 0 64 C8 12C 190 1F4 4E20"))));
    EXPECT_EQ(cell("fuelTrimLoad", 0), -2000);
    EXPECT_EQ(cell("dsgBlipXBins", 4), 8000);
    EXPECT_EQ(cell("lcLoadBins", 7), 300);
    EXPECT_EQ(cell("nitrousS1Fuel", 7), -2000);
    EXPECT_EQ(cell("pwmXAxis", 7), 20000);
}

TEST_F(ProjectReader, MovesTheNamesOfOldFirmware) {
    loadDelivered(map);
    // Names are stored by channel number, and these numbers moved: 36 in a project of 3.020 is 40
    // in the present definition. Without the shift the name would sit on another channel.
    wxStringInputStream text("<project version='3.020'><variables/><tables/><userNames><userName id='36' "
                             "name='Brake'/></userNames></project>");
    ASSERT_TRUE(loadProjectValues(map, wxXmlDocument(text)));
    EXPECT_EQ(map.userNames.getUserName(40), "Brake");
}

TEST(VersionConversions, ChangeTheUpshiftSpeedsInBothDirections) {
    // Built from the name and the versions from and to. Backwards the number doubles, 100 to 200,
    // and forwards it is halved and rounded up, 7 to 4. From 3074 on nothing changes, so the step
    // lies between 3073 and 3074.
    EXPECT_EQ(NumberConversion("dsgVSSAutoUpshift", 3075, 3073)(100), 200);
    EXPECT_EQ(NumberConversion("dsgVSSAutoUpshift", 3073, 3075)(7), 4);
    EXPECT_EQ(NumberConversion("dsgVSSAutoUpshift", 3074, 3075)(7), 7);
}

TEST(VersionConversions, TellOfTheCamWheelOnce) {
    // There is no fixture here, so the foundation is set up by hand and must come before the map.
    const TestFoundation foundation;
    eMemoryMap map;
    loadDelivered(map);
    map.setRawValueByName("primTrigerType", 30);
    // The warning needs both a cam wheel trigger, type 30 here, and a version up to 2123. Version
    // 2124 or trigger type 0 keeps it silent.
    EXPECT_TRUE(warnCamWheelPhase(map, 2123));
    EXPECT_FALSE(warnCamWheelPhase(map, 2124));
    map.setRawValueByName("primTrigerType", 0);
    EXPECT_FALSE(warnCamWheelPhase(map, 2123));
}

} // namespace
