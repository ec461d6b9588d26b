/*
 * Loads the variables and tables of a preset document into a small memory map and checks both the
 * values and the bytes sent to the ECU. A recorder plays the ECU and the watcher at once: it logs
 * each write as an offset and a length and can refuse it or be offline. Unlike a whole project, a
 * preset touches only what it names. Some tests use the delivered definition instead, where real
 * axis choices and password settings exist.
 */
#include "Project/values/presetDocument.h"

#include "Application/memoryMap/ecuWriter.h"
#include "Application/memoryMap/memoryMapWatcher.h"
#include "Foundation/texts/textNames.h"
#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <wx/sstream.h>
#include <wx/xml/xml.h>

namespace {

class Recorder : public EcuWriter, public MemoryMapWatcher {
public:
    // Tells the loader whether an ECU is there that has to follow. When false, refused writes no
    // longer matter.
    bool runsProject() const override { return connected; }
    bool writeVariables(int offset, int count) override { return note("variables", offset, count); }
    bool writeTables(int offset, int count) override { return note("tables", offset, count); }
    bool writeInitMask(std::uint32_t) override { return true; }

    void undoHistoryChanged() override {}
    void valuesChanged() override {}

    bool connected = true;
    bool accepts = true;
    wxString calls;

private:
    // Logs the call before giving the answer, so refused writes show up in calls as well.
    bool note(const char* image, int offset, int count) {
        calls += wxString::Format("%s %d+%d; ", image, offset, count);
        return accepts;
    }
};

class PresetDocument : public testing::Test {
protected:
    void SetUp() override {
        // The expected offsets follow from this layout. The word a takes bytes 0 and 1 and note
        // the eight from 2. The twelve 12-bit cells of veTable fill 18 bytes, so axis starts at 18
        // and takes 8.
        ASSERT_TRUE(loadMap(map, R"(<variables><symbol name="a" storage="word" default="5"/>
                <symbol name="note" storage="string8"/></variables>
            <tables><symbol name="veTable" storage="u12" width="4" height="3" default="1"/>
                <symbol name="axis" storage="word" width="4" bins="1"/></tables>)"));
        // Attached only after loading, so that calls holds nothing from the set-up.
        map.ecu = &recorder;
        map.watcher = &recorder;
    }
    static wxXmlDocument document(const wxString& text) {
        wxStringInputStream stream(text);
        return wxXmlDocument(stream);
    }
    // Raw cells row by row: with a width of 4, index 5 is column 1 of row 1.
    std::vector<int> cells(const char* name) {
        const eMemoryMapTblEntry& table = *map.getTable(name);
        std::vector<int> all;
        for (int i = 0; i < table.cellCount(); ++i)
            all.push_back(table.getRawCell(i % table.width, i / table.width));
        return all;
    }

    TestFoundation foundation;
    Recorder recorder;
    eMemoryMap map;
};

TEST_F(PresetDocument, ChangesAndSendsOnlyWhatItNames) {
    // The name A finds the variable a, while comment and unknown have no counterpart and are
    // passed over without an error.
    const auto preset = document(R"(<preset><variables><symbol name="comment" value="60-2"/>
        <symbol name="A" value="77"/><symbol name="note" value="12"/><symbol name="unknown" value="1"/></variables></preset>)");
    EXPECT_TRUE(loadXmlVariables(map, preset));
    EXPECT_EQ(map.getRawValueByName("a"), 77);
    EXPECT_EQ(map.getVariable("note")->getStringValue(), "12");
    EXPECT_EQ(recorder.calls, "variables 0+2; variables 2+8; ");
    // The document has no tables element, which is an error and not an empty list.
    EXPECT_EQ(loadXmlTables(map, preset).error(), localizedText(Text::projectNotLoaded));

    // Text that is no number leaves the present 77 and does not bring back the default of 5.
    EXPECT_TRUE(loadXmlVariables(
        map, document("<preset><variables><symbol name='a' value='abc'/></variables></preset>")));
    EXPECT_EQ(map.getRawValueByName("a"), 77);

    // A copy of the map is not tied to the ECU: its value changes, but nothing is sent and the
    // original keeps 77.
    eMemoryMap copy(map);
    recorder.calls.clear();
    EXPECT_TRUE(loadXmlVariables(
        copy, document("<preset><variables><symbol name='a' value='1'/></variables></preset>")));
    EXPECT_EQ(copy.getRawValueByName("a"), 1);
    EXPECT_EQ(map.getRawValueByName("a"), 77);
    EXPECT_EQ(recorder.calls, "");
}

TEST_F(PresetDocument, ContinuesSmallerTables) {
    EXPECT_TRUE(loadXmlTables(map, document(R"(<preset><tables>
        <symbol name="veTable" width="2" height="2" data="A B C D"/>
        <symbol name="axis" width="2" height="1" data="64 C8"/></tables></preset>)")));
    // The last column and the last row are repeated into the missing cells, so row A B becomes 10
    // 11 11 11 and row C D also fills the third row.
    EXPECT_EQ(cells("veTable"), (std::vector{10, 11, 11, 11, 12, 13, 13, 13, 12, 13, 13, 13}));
    // Breakpoints must keep rising, so an axis is not filled with its last value but goes on by
    // one: 200, 201, 202.
    EXPECT_EQ(cells("axis"), (std::vector{100, 200, 201, 202}));
    EXPECT_EQ(recorder.calls, "tables 0+18; tables 18+8; ");
    EXPECT_EQ(map.undo.stepCount(), 0);

    const auto before = map.tablesImage;
    EXPECT_TRUE(loadXmlTables(map, document(R"(<preset><tables><symbol name="veTable" data="1"/>
        <symbol name="axis" width="4" data="1"/><symbol name="axis" height="1" data="1"/></tables></preset>)")));
    EXPECT_EQ(map.tablesImage, before) << "tables without a size are passed over";

    // Six columns come in and four are kept. The zeros in columns 5 and 6 must be skipped in each
    // row and not slide into the next one.
    EXPECT_TRUE(loadXmlTables(map, document("<p><tables><symbol name='veTable' width='6' height='3' "
                                            "data='1 2 3 4 0 0 5 6 7 8 0 0 9 A B C 0 0'/></tables></p>")));
    EXPECT_EQ(cells("veTable"), (std::vector{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}))
        << "wider than the map's";
}

TEST_F(PresetDocument, BringsTheBreakpointsOfAnotherAxisChoice) {
    eMemoryMap delivered;
    loadDelivered(delivered);
    // The axis choice is loaded before the table, so the breakpoints meet the axis they were made
    // for. The last one, 1B58, is 7000 and must arrive uncut.
    EXPECT_TRUE(loadXmlVariables(
        delivered, document("<p><variables><symbol name='pwmTableXAxisType' value='10'/></variables></p>")));
    EXPECT_TRUE(
        loadXmlTables(delivered, document("<p><tables><symbol name='pwmXAxis' width='8' height='1' "
                                          "data='1F4 3E8 7D0 BB8 FA0 1388 1770 1B58'/></tables></p>")));
    EXPECT_EQ(delivered.getTable("pwmXAxis")->getRawCell(7, 0), 7000);
}

TEST_F(PresetDocument, TellsWhenTheEcuDidNotFollow) {
    const auto preset = document("<p><variables><symbol name='a' value='1'/></variables>"
                                 "<tables><symbol name='axis' width='1' height='1' data='1'/></tables></p>");
    recorder.accepts = false;
    EXPECT_EQ(loadXmlVariables(map, preset).error(), localizedText(Text::ecuDidNotConfirm));
    EXPECT_EQ(loadXmlTables(map, preset).error(), localizedText(Text::ecuDidNotConfirm));
    // Writes are still refused here, but without a connected ECU there is nothing to confirm and
    // loading succeeds.
    recorder.connected = false;
    EXPECT_TRUE(loadXmlVariables(map, preset));
    EXPECT_TRUE(loadXmlTables(map, preset));
}

TEST_F(PresetDocument, BringsNeitherDamageNorAPassword) {
    // The axis entry is fine and stands first, yet nothing may be sent: all tables have to be
    // checked before the first is written. veTable announces four cells and gives one.
    EXPECT_FALSE(
        loadXmlTables(map, document("<p><tables><symbol name='axis' width='1' height='1' data='1'/>"
                                    "<symbol name='veTable' width='2' height='2' data='1'/></tables></p>")));
    EXPECT_EQ(recorder.calls, "");

    eMemoryMap delivered;
    loadDelivered(delivered);
    // Compares the password settings as a whole, so neither the text nor the switch that enables
    // it may come from the file.
    const ePasswordSettings password = delivered.getPasswordSettings();
    EXPECT_TRUE(
        loadXmlVariables(delivered, document("<p><variables><symbol name='password' value='x'/>"
                                             "<symbol name='passwdEnabled' value='1'/></variables></p>")));
    EXPECT_EQ(delivered.getPasswordSettings(), password);
}

} // namespace
