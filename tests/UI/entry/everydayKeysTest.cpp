#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/textNames.h"
#include "UI/entry/entryPlaces.h"
#include "UI/framework/typedEntry.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/mainFrame/statusBar.h"
#include "support/windows/keyboard.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>

/// What keys and clicks do to a value is the same wherever one is entered: each gesture is tried in each
/// place.
namespace {

using Values = EntryPlace::Values;
constexpr Values before{1400, 1600, 1800};

enum Where { cells = 1, breakpoints = 2, pageRows = 4, dialogRows = 8, everywhere = 15 };

constexpr char next = '>', nextToo = '}', first = '*', elsewhere = '!', everything = '^', copy = '\'',
               paste = '"', undo = '~', save = '$';

struct Gesture {
    const char* keys; ///< and the signs above
    Values after;
    const wchar_t* complaint = L"";
    int where = everywhere;
};
constexpr Gesture gestures[] = {
    {"1500\r", {1500, 1600, 1800}},
    {"1500\r1510\r", {1510, 1600, 1800}}, // Enter keeps the selection
    {"99~1500\r", {1500, 1600, 1800}},    // takes back what is half typed
    {"99999\r", before, L" … "},
    {"99999\r1500\r", {1500, 1600, 1800}}, // the refused text stays, and the next number replaces it
    {"99999\r\x1b", before},
    {"99999!", before, L" … "},
    {"99999>1500\r", {1400, 1500, 1800}}, // whoever goes on means the next one
    {"1500\r*1510\r", {1510, 1600, 1800}},
    {"1,500\r", before, L"1,500"}, // a thousand or a fraction?
    {"1.500\r", before, L"1.500"},
    {"1500x\r", before, L"12.5"},

    {"\r\r", before},
    {"\r$", before},
    {"^\r\r", before, L"", cells},
    {"^\r$", before, L"", cells},
    {"^\r\t", before, L"", cells},
    {"^\x1b"
     "1500\r",
     {1500, 1600, 1800},
     L"",
     cells}, // Escape selects the one cell again

    {"}1500\r", {1500, 1500, 1800}, L"", cells},
    {"}}>1500\r", {1400, 1500, 1800}, L"", cells}, // an arrow goes on from where the selection began
    {"^1500\r", {1500, 1500, 1500}, L"", cells},
    {">}'1500\r", {1400, 1500, 1500}, L"", cells},
    {">}'\"1500\r", before, L"Shift", cells}, // for one of the pasted cells, or for all?
    {"}1500\r~1510\r", {1510, 1510, 1800}, L"", cells},
    {">}'\"100+\r", {1400, 1700, 1900}, L"", cells},
    {"'1500\r", {1500, 1600, 1800}, L"", cells},
    {"}1500\r\r==>1700\r", {1600, 1700, 1800}, L"", cells}, // an open value that nobody has changed
    {"\r'>\"", {1400, 1400, 1800}, L"", cells},

    {"1500>", {1500, 1600, 1800}},
    {"1500>1700>1900\r", {1500, 1700, 1900}},
    {"1500\t1700\t1900\r", {1500, 1700, 1900}},
    {"1500!", {1500, 1600, 1800}},
    {"\r1500>1700\r", {1500, 1700, 1800}},
    {">1700\r", {1400, 1700, 1800}},
    {"\t1700\r", {1400, 1700, 1800}},
    {"\t\t1900\r", {1400, 1600, 1900}},

    {"100+\r", {1500, 1600, 1800}, L"", cells},
    {"100-\r", {1300, 1600, 1800}, L"", cells},
    {"110%\r", {1540, 1600, 1800}, L"", cells},
    {"+5%\r", {1470, 1600, 1800}, L"", cells},
    {"-5%\r", {1330, 1600, 1800}, L"", cells},
    {"5%\r", before, L"+5%", cells},
    {"^300+\r", before, L" … 2000", cells}, // one of them would pass its limit
    {"=", {1450, 1600, 1800}, L"", cells},
    {"-", {1350, 1600, 1800}, L"", cells},
};

struct Place {
    const char* name;
    Where where;
    std::unique_ptr<EntryPlace> (*open)();
};
constexpr Place places[] = {{"Cells", cells, openCells},
                            {"Breakpoints", breakpoints, openBreakpoints},
                            {"PageRows", pageRows, openPageRows},
                            {"DialogRows", dialogRows, openDialogRows}};

class EverydayKeys : public testing::TestWithParam<Place>, protected TestClient {
protected:
    EverydayKeys() { start(); }

    void strike(int key, int modifiers = 0) {
        wxWindow* const focused = wxWindow::FindFocus();
        strikeKey(focused ? *wxGetTopLevelParent(focused) : frame(), key, modifiers);
    }

    void work(EntryPlace& place, const char* keys) {
        for (const char* key = keys; *key; ++key)
            if (*key == next)
                strike(place.keyToNext());
            else if (*key == nextToo)
                strike(place.keyToNext(), wxMOD_SHIFT);
            else if (*key == elsewhere)
                place.clickElsewhere();
            else if (*key == everything)
                strike('A', wxMOD_CONTROL);
            else if (*key == copy)
                strike('C', wxMOD_CONTROL);
            else if (*key == paste)
                strike('V', wxMOD_CONTROL);
            else if (*key == undo)
                strike('Z', wxMOD_CONTROL), settle();
            else if (*key == first)
                place.clickFirst();
            else if (*key == save)
                (void)commitTypedEntries(frame()); // as do F2 and all that stores the project
            else
                strike(*key);
        settle();
    }
};

TEST_P(EverydayKeys, MeanTheSame) {
    const auto place = GetParam().open();
    for (const auto& [keys, after, complaint, where] : gestures) {
        if (!(where & GetParam().where)) continue;
        place->begin(before);
        ASSERT_EQ(place->values(), before) << keys;
        work(*place, keys);
        EXPECT_EQ(place->values(), after) << keys;
        EXPECT_EQ(place->complaint().empty(), !*complaint) << keys << place->complaint();
        EXPECT_TRUE(place->complaint().Contains(complaint)) << keys << place->complaint();
    }
}

TEST_P(EverydayKeys, AreNotMeantForOtherValues) {
    if (GetParam().where == dialogRows) return; // holds up the client's work
    const auto place = GetParam().open();
    place->begin(before);
    work(*place, "1");
    (void)replaceProject(mainMemoryMap(), ValuesHome::Origin::noFile(),
                         [] {}); // as when another car is plugged in
    settle();
    EXPECT_EQ(frame().statusBar().said(), localizedText(Text::typedNumberDropped));
    work(*place, "500");
    EXPECT_EQ(place->complaint(), localizedText(Text::nothingIsSelected));
    work(*place, "\r1700\r");
    EXPECT_EQ(place->values(), before);
    work(*place, ">1700\r");
    EXPECT_NE(place->values(), before) << "an arrow selects again";
}

INSTANTIATE_TEST_SUITE_P(In, EverydayKeys, testing::ValuesIn(places),
                         [](const auto& place) { return std::string(place.param.name); });

} // namespace
