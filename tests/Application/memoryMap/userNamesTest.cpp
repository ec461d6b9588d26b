/*
 * Tests the store of user names, an image of 16-byte slots that setUserName writes and getUserName
 * reads. Changes are marked by page in dirtyPages, unless the object was made with false; the
 * fixture clears the marks so that a test sees its own. Around this core the tests check the
 * cleaning of slots, the move from the older slot order, labels built from slot names and loading
 * from a project.
 */
#include "Application/memoryMap/userNames.h"

#include <gtest/gtest.h>
#include <wx/sstream.h>
#include <wx/xml/xml.h>

#include <algorithm>

namespace {

using Style = eUserNames::LabelStyle;

struct UserNamesTest : testing::Test {
    UserNamesTest() { names.dirtyPages.reset(); }
    eUserNames names{true};
};

} // namespace

TEST_F(UserNamesTest, SlotsHoldSixteenCharacters) {
    names.setUserName(6, "Electric fan and water pump");
    EXPECT_EQ(names.getUserName(6), "Electric fan and");
    names.setUserName(7, L"Żółta €");
    names.clearInvalidNames();
    EXPECT_EQ(names.getUserName(7), L"?ó?ta €") << "the code page lacks two of the letters";
    // This name fills its slot to the last byte, which leaves no room for a terminator, and
    // clearInvalidNames must still accept it.
    EXPECT_EQ(names.getUserName(6), "Electric fan and");

    const auto before = names.image;
    for (const int slot : {-1, 87, 111, 100000}) {
        names.setUserName(slot, "outside");
        EXPECT_EQ(names.getUserName(slot), "");
    }
    EXPECT_EQ(names.image, before);
}

TEST_F(UserNamesTest, OnlyChangedPagesAreMarked) {
    names.setUserName(1, "Fuel pump");
    EXPECT_EQ(names.dirtyPages.to_ulong(), 1u);
    names.dirtyPages.reset();
    names.setUserName(1, "Fuel pump");
    EXPECT_TRUE(names.dirtyPages.none());
    // The shorter name begins like the old one, so the difference lies just in what follows it.
    names.setUserName(1, "Fuel");
    EXPECT_EQ(names.dirtyPages.to_ulong(), 1u) << "the end moved";
    names.setUserName(2, "Fan");
    // Slot 2 starts at byte 32, and changing it reaches the second page: 1 | 2 = 3.
    EXPECT_EQ(names.dirtyPages.to_ulong(), 3u);

    eUserNames scratch(false);
    scratch.setUserName(1, "Fuel");
    EXPECT_TRUE(scratch.dirtyPages.none());
}

TEST_F(UserNamesTest, OnlyGarbageIsCleanedAway) {
    // Sixteen characters with umlauts pass, so bytes above 127 are not garbage as such. A tab
    // within a name or a slot full of 0xFF is, and it empties the whole slot.
    names.setUserName(0, L"Zündkerze kühler");
    names.setUserName(1, "a\tb");
    std::fill_n(names.image.begin() + 2 * 16, 16, 0xFF);
    names.clearInvalidNames();
    EXPECT_EQ(names.getUserName(0), L"Zündkerze kühler");
    EXPECT_EQ(names.getUserName(1), "");
    EXPECT_EQ(names.getUserName(2), "");
}

TEST_F(UserNamesTest, OlderNamesMoveToTheirPresentSlots) {
    names.setUserName(35, "last before");
    names.setUserName(36, "first switch");
    names.setUserName(74, "last CAN switch");
    names.setUserName(75, "rotary CAN 1");
    // Slot 36 moves to 40 and 74 to 78, but 75 to 83. Old and new ranges overlap: copying from the
    // lowest slot upwards would overwrite 74 before its name had moved.
    names.convertLayout();
    EXPECT_EQ(names.getUserName(35), "last before");
    EXPECT_EQ(names.getUserName(36), "");
    EXPECT_EQ(names.getUserName(40), "first switch");
    EXPECT_EQ(names.getUserName(78), "last CAN switch");
    EXPECT_EQ(names.getUserName(79), "");
    EXPECT_EQ(names.getUserName(83), "rotary CAN 1");
    EXPECT_TRUE(names.dirtyPages.all());
}

TEST_F(UserNamesTest, LabelsCarryTheNameOfTheirSlot) {
    // CAN switch 3 and 12 have the slots 65 and 74, that is 62 plus the number, and Analog input
    // CAN 12 has 27 + 12 = 39. The names "wrong" lie in 63 and 28, where 12 would lead if just its
    // first digit were read.
    for (const auto& [slot, name] : std::initializer_list<std::pair<int, const char*>>{
             {8, "Horn"}, {39, "Oil"}, {28, "wrong"}, {65, "Brake"}, {74, "Clutch"}, {63, "wrong"}})
        names.setUserName(slot, name);
    EXPECT_EQ(names.labelWithUserName("CAN switch 3 inverted", Style::nameInBrackets),
              "CAN switch 3 inverted (Brake)");
    EXPECT_EQ(names.labelWithUserName("CAN switch 3 inverted", Style::nameFirst),
              "Brake, CAN switch 3 inverted");
    EXPECT_EQ(names.labelWithUserName("CAN switch 12 inverted", Style::nameFirst),
              "Clutch, CAN switch 12 inverted");
    EXPECT_EQ(names.labelWithUserName("Analog input CAN 12", Style::nameFirst), "Oil, Analog input CAN 12");
    EXPECT_EQ(names.labelWithUserName("Aux 3 (5A, G5)", Style::nameInBrackets), "Aux 3 (5A, G5) (Horn)");
    EXPECT_EQ(names.labelWithUserName("Aux 4", Style::nameInBrackets), "Aux 4");
    EXPECT_EQ(names.labelWithUserName("Virtual", Style::nameInBrackets), "Virtual");
}

TEST_F(UserNamesTest, ProjectsBringTheirNames) {
    names.setUserName(3, "before");
    wxStringInputStream text(
        "<project><userNames><userName id=\"5\" name=\"Pump\"/><userName id=\"x\" name=\"a\"/>"
        "<userName id=\"-1\" name=\"b\"/><userName id=\"4294967299\" name=\"c\"/></userNames></project>");
    const wxXmlDocument project(text);
    names.load(*project.GetRoot());
    EXPECT_EQ(names.getUserName(5), "Pump");
    // The four bytes are the letters of "Pump". So the earlier name in slot 3 is gone and the bad
    // ids wrote nothing; 4294967299 is 2^32 + 3 and would reach slot 3 if cut to 32 bits.
    EXPECT_EQ(std::ranges::count_if(names.image, [](int byte) { return byte != 0; }), 4);
}
