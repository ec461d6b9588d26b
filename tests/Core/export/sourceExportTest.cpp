/*
 * Checks the C headers, sources, TypeScript and help texts that are generated from a memory map
 * and a log map. The fixture holds both maps; a test fills one of them from XML, builds all files
 * from the pair and looks for exact pieces of text in the file with a given name. Apart from one
 * test, nothing reaches the disk. That one goes through the writer, whose target folders come from
 * the registry and whose messages are caught by a log target of its own. Columns and blanks count,
 * because the texts are compared letter by letter.
 */
#include "Core/export/sourceExport.h"
#include "Application/liveData/logMap.h"
#include "Core/export/sourceText.h"
#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"

#include <gmock/gmock.h>
#include <wx/dir.h>
#include <wx/log.h>

namespace {

using testing::HasSubstr;
using testing::Not;

class SourceExport : public testing::Test {
protected:
    // The symbols land inside the variables element, so a test may pass paramlist elements along
    // with them. The helper returns void because ASSERT_TRUE needs that.
    void loadChannels(const std::string& symbols) {
        ASSERT_TRUE(channels.parseXMLFile(foundation.folder.write(
            "channels.xml", "<log><frameData><variables>" + symbols + "</variables></frameData></log>")));
    }

    GeneratedFiles allFiles() {
        GeneratedFiles files = buildCMemoryMap(memory);
        append(files, buildCMemoryMap(channels, foundation.registry));
        return files;
    }

    // Builds the files anew on each call, so a map loaded before the call is what counts. An
    // unknown name gives an empty text, which lets the matcher fail with a message instead of
    // reading past the end.
    std::string text(const wxString& name) {
        const GeneratedFiles files = allFiles();
        const auto file = std::ranges::find(files, name, &GeneratedFile::name);
        return file == files.end() ? "" : file->text.utf8_string();
    }

    /// Writes all files, and returns what the status log was told.
    std::string write(bool succeeds) {
        // Keeps the reporting function beside each line, so a test can tell which part of the
        // export spoke.
        struct Recorder : wxLog {
            void DoLogRecord(wxLogLevel, const wxString& line, const wxLogRecordInfo& origin) override {
                lines << origin.func << ": " << line << '\n';
            }
            wxString lines;
        } log;
        // The recorder lives on this stack frame, so the former target must be back before the
        // return. EXPECT_EQ goes on after a failure and so cannot skip that.
        wxLog* const before = wxLog::SetActiveTarget(&log);
        const bool wasEnabled = wxLog::EnableLogging();
        EXPECT_EQ(writeGeneratedFiles(allFiles(), foundation.registry), succeeds);
        wxLog::EnableLogging(wasEnabled);
        wxLog::SetActiveTarget(before);
        return log.lines.utf8_string();
    }

    TestFoundation foundation;
    eMemoryMap memory;
    eLogMap channels;
};

TEST(IdentifierForName, SplitsWordsAndDropsSigns) {
    // The prefixes VAR and ABS get a leading underscore, and a digit in front gives way to one:
    // 8hp becomes _HP. A capital inside a word starts a new word, a plus is spelled out, and a run
    // of other signs makes a single underscore. Text from a dollar sign on is dropped, and that
    // entry gets no _BM although it is flagged as a bit mask.
    const std::tuple<const char*, const char*, bool, const char*> cases[] = {
        {"ignMode", "Off", false, "IGN_MODE_OFF"},        {"VAR", "rpmBins", false, "_VAR_RPM_BINS"},
        {"VAR", "ign+adv", false, "_VAR_IGN_PLUS_ADV"},   {"ABS", "Off $x", true, "_ABS_OFF"},
        {"cel", "EGT 1 (hot)", true, "CEL_EGT_1_HOT_BM"}, {"8hp", "a\n#b", false, "_HP_A_B"},
    };
    for (const auto& [prefix, name, isBitMask, identifier] : cases)
        EXPECT_EQ(identifierForName(prefix, name, isBitMask), identifier);
}

TEST_F(SourceExport, TheMemoryHeadersKeepTheirColumns) {
    ASSERT_TRUE(loadMap(memory, R"(
        <variables>
            <symbol name="mode" type="paramList" storage="ubyte:3" min="0" max="2"/>
            <symbol name="idle" storage="word" divider="2" default="7" min="1" max="900"/>
            <paramlist name="mode"><list name="Wasted spark" value="2"/><list name="Off" value="0"/></paramlist>
        </variables>
        <tables><symbol name="ve" storage="sword" width="8" height="5" xBins="x" yBins="y" min="0" max="99"/></tables>)"));

    // The order is not that of the XML: list entries are sorted by value, so Off (0) precedes
    // Wasted spark (2), and the word idle comes before the bit field mode. The 3 bits of mode are
    // filled up to a byte by 5 unnamed ones.
    EXPECT_THAT(
        text("variablesStructs.h"),
        HasSubstr("#define EXPORTED_FILE_VERSION  3075\n\n"
                  "#define MODE_OFF           0    \n"
                  "#define MODE_WASTED_SPARK  2    \n\n"
                  "\ntypedef struct\n{\n"
                  "\t word            idle;           // div=2    default=7      min=1      max=900    \n"
                  "\t ubyte           mode : 3;       // div=1    default=0      min=0      max=2      mode\n"
                  "\t ubyte        : 5; \n"));
    // The two dimensions become one array of 8 * 5 = 40 elements, and the comment keeps them
    // apart.
    EXPECT_THAT(
        text("tablesStructs.h"),
        HasSubstr(
            "\t sword      \t ve[40];           //[08]x[05]\t min=0        max=99      logDep =    "
            "                    xBins = x                check if there is a need for OPT  yBins = y "));
}

TEST_F(SourceExport, LoggerAndDashboardGetTheirTables) {
    loadChannels(R"(
        <symbol guid="0" name="RPM" type="value" storage="word" channel="1" gaugeMax="9000" unit="RPM"/>
        <symbol guid="1" name="IAT" type="value" storage="sbyte" channel="4" divider="10" gaugeMin="-4" gaugeMax="12"
                userName="Intake air temperature" unit="°"/>
        <symbol guid="2" name="idleState" type="bool" storage="ubyte:1" channel="7"/>
        <symbol guid="3" name="unplaced" type="value" storage="word" channel="300"/>)");

    // The symbols lie one after another: RPM at byte 0, IAT at 2, idleState at 3, unplaced at 4.
    // Entry 4 therefore holds offset 2 and channel 4 for IAT.
    EXPECT_THAT(text("btDataStructure.h"),
                HasSubstr("PS = {\n {0,1,2},{0,0,0},{0,0,0},{0,0,0},{2,4,255},{0,0,0},{0,0,0},{0,0,0}\n"
                          ",{0,0,0},{0,0,0},{0,0,0},{0,0,0},{0,1,2},"));
    // Entry n is 65536 / n rounded up, such as 65536 / 3 = 21845.3, which gives 21846. Entry 0 is
    // 0, and entry 1 is 65535 because 65536 does not fit into 16 bits.
    EXPECT_THAT(text("fastBinDiv.c"), HasSubstr("{\n0, 65535, 32768, 21846, 16384, 13108, 10923, 9363, 8192, "
                                                "7282, 6554, 5958, 5462, 5042, 4682, 4370, \n4096, "));
    // The first number is the commented one times 4096 plus a low part: 2 * 4096 + 2 = 8194 for
    // RPM, 3 * 4096 + 2 = 12290 for IAT. MAP is not in this log map and gets 0 for both the low
    // part and the channel.
    EXPECT_THAT(text("btDataStructureV3.h"),
                HasSubstr("btDataV3_0[5] = {\n {8194/*2*/, 1/*RPM*/},{8192/*2*/, 0/*MAP*/}"));
    EXPECT_THAT(text("btDataStructureV3.h"), HasSubstr("{12290/*3*/, 4/*IAT*/}"));
    // A divider of 10 appears as its reciprocal 6554, and a divider of 1 as 0. The symbol with
    // channel 300 has its row here, too.
    EXPECT_THAT(text("canLogMapData.c"), HasSubstr("{\n{0,0,0,2},{6554,2,0,1},{0,3,16,4},{0,4,0,2}\n};"));
    // This table is indexed by channel: 2 bytes at 1, 1 byte at 4 and at 7.
    EXPECT_THAT(importTablesHeader(channels).utf8_string(),
                HasSubstr("Size[256] = {\n 0,2,0,0,1,0,0,1\n,0,"));

    EXPECT_THAT(
        text("channels.ts"),
        HasSubstr(",\n  4: { name: \"Intake air temperature\", divider: 10, unit: \"deg\", min: -4.0, max: "
                  "12.0, decimalPoint: 1, groupName: \"Temperature\", gaugeMultiplier: 1, mainTick: 9 },\n"
                  "  99: { name: \"Round trip time\""));
    const std::string gatt = text("gattFile.h");
    // Names are cut to 11 characters here, and channels without a symbol keep an empty entry so
    // that the later ones stay in place. The two counts below pin the size of the table.
    EXPECT_THAT(gatt, HasSubstr("{1, 10,\"Intake air \"},{1, 0,\"\"},{1, 0,\"\"},\n{1, 1,\"idleState\"},"));
    EXPECT_EQ(std::ranges::count(gatt, '}'), 255);
    EXPECT_EQ(std::ranges::count(gatt, '\n'), 43);
}

TEST_F(SourceExport, BitNumbersBecomeMasks) {
    loadChannels(R"(
        <symbol guid="0" name="a" type="paramList:cel" storage="ubyte"/>
        <symbol guid="1" name="b" type="paramList:cel" storage="ubyte"/>
        <paramlist name="cel" bitfield="1"><list name="OK" value="0"/><list name="Knock" value="3"/></paramlist>)");

    // Bits are numbered from 1, so value 3 becomes 1 << 2 = 4, while 0 stays 0 and is left out of
    // the help text. Both channels refer to one list and share its entry.
    EXPECT_EQ(text("logChannels.txt"), "\n<br>**Channel(s):** a , b\n** Bitfield **\n* Knock **4** \n");
    EXPECT_THAT(text("logStructure.h"),
                HasSubstr("\n\n#define CEL_OK_BM     0\n#define CEL_KNOCK_BM  4\n\n#define COMM"));
}

TEST_F(SourceExport, ADefinitionsTextsStayTextsAndNames) {
    loadChannels(
        R"(<symbol guid="0" name="RPM" type="value" storage="word" channel="1" userName="&quot;+evil()&#10;\"/>
                    <symbol guid="1" name="x;int evil" type="value" storage="word"/>)");

    // In TypeScript the quote and the backslash are escaped and the line break becomes a blank, or
    // the literal would end early.
    EXPECT_THAT(text("channels.ts"), HasSubstr(R"({ name: "\"+evil() \\", divider)"));
    // Here the text stands in a C comment, where a line break would end it and a trailing
    // backslash would draw the next line into it. Both are gone.
    EXPECT_THAT(text("logStructure.h"), HasSubstr("userName = \"+evil()   "));
    EXPECT_THAT(text("logStructure.h"), HasSubstr(" x_int_evil;"));
}

TEST_F(SourceExport, WritesOnlyIntoFoldersThatAreSetAndTellsOfTheRest) {
    loadChannels(R"(<symbol guid="0" name="RPM" type="value" storage="word"/>)");
    const TempFolder target;
    const auto set = [&](const wxString& folder, const wxString& path) {
        ASSERT_TRUE(foundation.registry.setText("export" + folder + "Folder", path));
    };
    const auto written = [&] {
        // GetAllFiles also descends into subfolders, so the files of the editions count.
        wxArrayString files;
        return wxDir::GetAllFiles(target.path(), &files);
    };

    set("Dashboard", target.path());
    set("HelpSource", ".");
    // Only the dashboard has a usable folder now, since a single dot is not a full path. The run
    // must fail and leave that folder empty as well.
    const std::string said = write(false);
    EXPECT_THAT(said, HasSubstr("Cannot open file variables.h for writting"));
    EXPECT_THAT(said, HasSubstr("exportHelpSourceFolder is not set to a full path"));
    EXPECT_THAT(said, Not(HasSubstr("tables.h")));
    EXPECT_EQ(written(), 0u) << "the dashboard's files wait for logStructure.h";

    for (const char* folder :
         {"HelpSource", "FirmwareInclude", "FirmwareSource", "FirmwareBuild", "LoggerInclude"})
        set(folder, target.path());
    // The batch file goes into one subfolder per edition, which the export does not create itself.
    // They are made below, and then the same call succeeds.
    EXPECT_THAT(write(false),
                HasSubstr("eLogMap::buildBatFile: Cannot open file postbuild.bat for writting"));
    for (const char* edition : {"Release Nerox", "Release Vetrano", "Release V3"})
        wxMkdir(target.path(edition));
    EXPECT_THAT(write(true), HasSubstr("File logStructure.h created sucessfully !"));
    EXPECT_EQ(written(), 14u);
    EXPECT_EQ(fileContent(target.path("Release Nerox/postbuild.bat")), "buildFirmware.bat 3_075 3075 \n\r");
}

} // namespace
