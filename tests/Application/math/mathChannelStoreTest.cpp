/*
 * Checks how math channels are stored: naming, saving, loading, references between channels and
 * the refusal of bad input. The tests add channels to the fixture's store and then look at the
 * object, the XML file or the error text, often at more than one of them, because memory and file
 * must agree after each change. A change is written to the file at once, so a second load() stands
 * for a restart. A refused change has to leave both sides as they were.
 */
#include "Application/math/mathReferences.h"
#include "mathTest.h"
#include "support/common/fullDisk.h"

#include <cmath>

using testing::ElementsAre;

class MathChannelStoreTest : public MathTest {
protected:
    // Gives the error text, or an empty one if the channel was stored.
    wxString refusal(int id, const MathChannelInput& input) {
        const auto stored = store.addOrUpdate(id, input);
        return stored ? "" : stored.error();
    }
    // Writes to a file of its own, so the one at path stays untouched; the store works on this new
    // file from here on.
    void load(const std::string& content) { store.load(foundation.folder.write("other.xml", content)); }
};

TEST_F(MathChannelStoreTest, ChannelsAreSavedAtOnceAndComeBack) {
    // The input is untidy on purpose: the name loses its outer blanks and its capitals, the unit
    // its control character, while the formula keeps its text and line break.
    ASSERT_TRUE(store.addOrUpdate(noChannel, {" MATH. rpm x2 ", "[RPM] * 2\n< [rpm - 3]", "r\bpm", 1}));
    // The line break and the < must be escaped, or they would not survive the next reading.
    // References are saved by guid beside the formula, one for each pair of brackets and in the
    // same order, with a lookback only where it is not 0.
    EXPECT_EQ(fileContent(path), R"(<?xml version="1.0" encoding="UTF-8"?>
<mathChannels version="1" nextId="8193">
  <channel id="8192" name="math.rpm x2" expression="[RPM] * 2&#xA;&lt; [rpm - 3]" unit="rpm" decimalPoints="1">
    <reference guid="5"/>
    <reference guid="5" lookback="3"/>
  </channel>
</mathChannels>
)");
    // A copy, since load() replaces the channels and a pointer into the old ones could not be used
    // after it.
    const MathChannel before = *store.findById(8192);
    store.load(path);
    const MathChannel* after = store.findById(store.findByName("Math.RPM x2"));
    ASSERT_TRUE(after);
    EXPECT_EQ(after->expression, before.expression);
    EXPECT_THAT(after->program.referenceLookbacks, ElementsAre(0, 3));

    // A removed id is not given out again, even after loading: nextId remains 8193 in the file.
    // Anything that still refers to 8192 thus shows a missing channel and not a strange new one.
    ASSERT_TRUE(store.remove(8192));
    store.load(path);
    EXPECT_EQ(store.displayName(8192), "math.(missing 8192)");
    EXPECT_EQ(add("next", "1"), 8193);
}

TEST_F(MathChannelStoreTest, KeepsWhatAnotherClientHasPutIntoTheFile) {
    const int a = add("a", "1");
    {
        // A second store with its own live data changes the same file behind the back of the
        // first.
        LiveData others;
        MathChannelStore other(others);
        other.load(path);
        ASSERT_TRUE(other.addOrUpdate(noChannel, {"b", "2"}));
    }
    // The first store does not know b yet. It has to take in the file before it adds c and saves,
    // or b would be lost and its id given out twice.
    const int c = add("c", "3");
    store.load(path);
    EXPECT_THAT(store.ids(), ElementsAre(a, a + 1, c));
}

// The dependence is passed on through references: isHigh names no such log channel itself but
// reads boost, which does.
TEST_F(MathChannelStoreTest, TellsWhichFormulasCountInTheUsersUnits) {
    add("boost", "[four] - 100");
    add("speed", "[RPM] * 2");
    add("isHigh", "[math.boost] > 50");
    EXPECT_THAT(channelsInUserUnits(store.definitions(), live.liveMap),
                ElementsAre("math.boost", "math.isHigh"));
}

// Runs bad inputs against three stored channels. Names are compared without regard to case, beyond
// ASCII too. A lookback too large for a number is taken as part of the name, so the channel is
// unknown. A formula may not read its own channel, not even an earlier sample of it, nor close a
// circle through another one. Id 5 is outside the math channels' numbers.
TEST_F(MathChannelStoreTest, WhatIsRefusedChangesNothing) {
    const int a = add("a", "1");
    add("b", "[math.a]");
    add(L"Öl", "1");
    const wxString saved = fileContent(path);
    const char* badName = "Enter a name of 1-64 characters, without brackets or line breaks.";
    const std::tuple<int, MathChannelInput, const char*> cases[] = {
        {noChannel, {"math.", "1"}, badName},
        {noChannel, {wxString('x', 65), "1"}, badName},
        {noChannel, {"x]", "1"}, badName},
        {noChannel, {"x\x01y", "1"}, badName},
        {noChannel, {"A", "1"}, "A channel with this name already exists."},
        {noChannel, {L"öL", "1"}, "A channel with this name already exists."},
        {noChannel, {"x", "1", "", 7}, "Decimal points must be an integer from 0 to 6."},
        {noChannel, {"x", "1 1"}, "Unexpected token (position 3)"},
        {noChannel, {"x", "[deleted]"}, "Unknown channel: [deleted]."},
        {noChannel, {"x", "[RPM-2a]"}, "Unknown channel: [RPM-2a]."},
        {noChannel, {"x", "[RPM-99999999999]"}, "Unknown channel: [RPM-99999999999]."},
        {noChannel, {"x", "[math.X-1]"}, "Circular reference involving math.x."},
        {a, {"a", "[math.b]"}, "Circular reference involving math.a."},
        {5, {"x", "1"}, "Invalid math channel ID."}};
    for (const auto& [id, input, message] : cases)
        EXPECT_EQ(refusal(id, input), message) << input.name << " = " << input.expression;
    EXPECT_EQ(store.remove(a).error(), "This channel is used by math.b.");
    {
        // Makes the save fail after the input has passed its checks. The new name and formula must
        // then not stay in memory either; the scope ends the full disk before the file is read
        // again.
        const FullDisk full(10);
        EXPECT_EQ(refusal(a, {"c", "2"}), "Cannot save math channels XML: " + path);
    }
    EXPECT_EQ(store.displayName(a), "math.a");
    EXPECT_EQ(store.ids().size(), 3u);
    EXPECT_EQ(fileContent(path), saved);
}

TEST_F(MathChannelStoreTest, ANewNameIsCarriedIntoOtherFormulas) {
    const int a = add("a", "1");
    // Three kinds of reference: to the renamed channel with a lookback and blanks, to another
    // channel, and to the renamed one in capitals.
    const int c = add("c", "[ math.a - 3 ] *[ RPM ]+[MATH.A]");
    ASSERT_TRUE(store.addOrUpdate(a, {"b", "1"}));
    // Only brackets that name the renamed channel are written anew, in tidy form. The text around
    // them and the blanks in [ RPM ] stay.
    EXPECT_EQ(store.findById(c)->expression, "[math.b-3] *[ RPM ]+[math.b]");
    EXPECT_THAT(store.findById(c)->program.referenceLookbacks, ElementsAre(3, 0, 0));
}

TEST_F(MathChannelStoreTest, ReferencesFindNamesBeforeDisplayNamesAndLookbacks) {
    // "RPM-8" is the name of a channel, so [RPM-8] means that one and not RPM eight samples ago;
    // only the further -1 is a lookback.
    const MathChannel* channel = store.findById(add("x", "[RPM] + [engine speed] + [RPM-8] + [RPM-8-1]"));
    EXPECT_THAT(channel->referenceIds, ElementsAre(rpmId, rpmId, 4, 4));
    EXPECT_THAT(channel->program.referenceLookbacks, ElementsAre(0, 0, 0, 1));

    // The display name is used for new references unless it would lead to another channel; then
    // the name proper stands in.
    EXPECT_EQ(referenceText(live.liveMap, 1), "[Engine speed]");
    EXPECT_EQ(referenceText(live.liveMap, 2), "[four]") << "its display name is another one's name";
    EXPECT_EQ(referenceText(live.liveMap, 3), "[five]");
    EXPECT_EQ(referenceText(live.liveMap, channel->id), "[math.x]");
}

TEST_F(MathChannelStoreTest, AReferenceStaysBoundWhileTheFirmwareLacksItsChannel) {
    // No symbol has guid 900, and the file gives no nextId.
    load(R"(<mathChannels version="1"><channel id="9000" name="math.a" expression="[gone]">
        <reference guid="900"/></channel></mathChannels>)");
    // [gone] cannot be looked up by name, so the edit keeps the guid that the old formula had for
    // the same text. Until the channel returns there are samples, but without values.
    ASSERT_TRUE(store.addOrUpdate(9000, {"a", "[gone] * 2"}));
    EXPECT_THAT(store.findById(9000)->referenceIds, ElementsAre(900));
    record({1});
    EXPECT_TRUE(std::isnan(store.samples(9000, 0).front()));
    // Without a nextId, numbering goes on above the highest id in the file.
    EXPECT_EQ(add("b", "1"), 9001);
}

TEST_F(MathChannelStoreTest, AFaultyFileIsNamedAndNeverWrittenOver) {
    // Puts a sound channel 8192 in front of the faulty part, so the empty list below shows that
    // one fault refuses the whole file.
    const auto file = [](const std::string& channels) {
        return R"(<mathChannels version="1"><channel id="8192" name="math.a" expression="1"/>)" + channels +
               "</mathChannels>";
    };
    const auto referring = [&](const std::string& references) {
        return file(R"(<channel id="8193" name="math.b" expression="[x]">)" + references + "</channel>");
    };
    std::string chain;
    // Each channel reads the next, and the last reads a log channel: 66 levels, more than the 64
    // allowed.
    for (int id = 9000; id <= 9065; ++id)
        chain += wxString::Format(R"(<channel id="%d" name="math.%d" expression="[x]"><reference guid="%d"/>
            </channel>)",
                                  id, id, id < 9065 ? id + 1 : 1)
                     .ToStdString();
    const wxString other = foundation.folder.path("other.xml");
    const std::pair<std::string, wxString> cases[] = {
        {R"(<mathChannels version="2"/>)", "Cannot read math channels XML: " + other},
        {"<mathChannels", "Cannot read math channels XML: " + other},
        {R"(<mathChannels version="1" nextId="12289"/>)", "Invalid next math channel ID."},
        {file(R"(<channel id="8192"/>)"), "Invalid or duplicate math channel ID."},
        {file(R"(<channel id="8193" decimalPoints="2.0"/>)"), "Invalid math channel decimal points."},
        {file(R"(<channel id="8193" name="math.A" expression="1"/>)"), "Invalid math channel: math.A"},
        {file(R"(<channel id="8193" name="math.b"/>)"), "Invalid math channel: math.b"},
        {referring(R"(<reference guid="4096"/>)"), "Invalid channel reference."},
        {referring(R"(<reference guid="1" lookback="-1"/>)"), "Invalid sample offset."},
        {referring(R"(<reference guid="1"/><reference guid="1"/>)"), "Too many channel references."},
        {referring(""), "Incomplete references in math.b"},
        {referring(R"(<reference guid="9000"/>)"), "Missing math channel dependency."},
        {file(chain), "Too many nested math channels (maximum 64)."}};
    for (const auto& [content, message] : cases) {
        // The load error sticks: later edits are refused with the same message. If they were
        // accepted, the save would replace a file that the user may still want to repair.
        load(content);
        EXPECT_EQ(store.loadError(), message) << content;
        EXPECT_TRUE(store.ids().empty());
        EXPECT_EQ(refusal(noChannel, {"x", "1"}), message);
        EXPECT_EQ(fileContent(other), content);
    }
    // 12288 can be loaded, but it means that all ids from 8192 to 12287 are used up; 12289, above,
    // is already a faulty file.
    load(R"(<mathChannels version="1" nextId="12288"/>)");
    EXPECT_EQ(refusal(noChannel, {"x", "1"}), "No more math channel IDs are available.");
}

// Two decimals are the default. A condition gives only 0 or 1, so it is written without any.
TEST_F(MathChannelStoreTest, ValuesAreWrittenWithTheChannelsDecimals) {
    EXPECT_EQ(store.findById(add("a", "1"))->formatValue(12.3456), "12.35");
    const MathChannel* condition = store.findById(add("b", "[RPM] > 1"));
    EXPECT_EQ(condition->formatValue(1), "1");
    EXPECT_EQ(condition->formatValue(NAN), "n/a");
}
