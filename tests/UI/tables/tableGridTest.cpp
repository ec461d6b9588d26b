#include "Application/configTree/configTree.h"
#include "Application/configTree/windowSubject.h"
#include "Application/memoryMap/memoryMap.h"
#include "UI/tables/tableWindows.h"
#include "support/windows/keyboard.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>

/// The VE table in its window, worked with real keys.
namespace {

class TableGridTest : public testing::Test, protected TestClient {
protected:
    TableGridTest() {
        start();
        window = openTable(frame().area(), {.kind = eChildKind::table,
                                            .node = configTree().findParamBlock("Fueling", "VE table 1")});
        settle();
    }

    void fill(int raw) {
        for (int y = 0; y < table().height; ++y)
            for (int x = 0; x < table().width; ++x)
                table().setRawCell(x, y, raw);
    }

    static eMemoryMapTblEntry& table() { return *mainMemoryMap().getTable("veTable"); }
    static int cell(int x, int y) { return table().getRawCell(x, y); }
    static void press(int key, int modifiers = 0) {
        wxUIActionSimulator().Char(key, modifiers);
        settle();
    }

    eChildFrame* window;
};

TEST_F(TableGridTest, TypedTextsChangeTheSelection) {
    struct Case {
        const char* text;
        int raw;
    };
    press(WXK_RIGHT, wxMOD_SHIFT);
    for (const Case& row :
         {Case{"10%", 50}, {"3-", 470}, {"2*", 1000}, {"4/", 125}, {"1.5", 15}, {"7x", 500}}) {
        fill(500);
        typeText(row.text);
        press(WXK_RETURN);
        EXPECT_EQ(cell(0, 0), row.raw) << row.text;
        EXPECT_EQ(cell(1, 0), row.raw) << row.text;
        EXPECT_EQ(cell(2, 0), 500) << row.text;
    }
    press(WXK_RETURN);
    press(WXK_RETURN);
    EXPECT_EQ(cell(0, 0), 500) << "an untouched cell stays";
}

TEST_F(TableGridTest, EveryShortcutReachesTheGrid) {
    struct Case {
        int key, modifiers, raw;
    };
    for (const Case& row : {Case{'=', 0, 505},
                            {'=', wxMOD_SHIFT, 520},
                            {'=', wxMOD_ALT, 501},
                            {'-', 0, 495},
                            {'-', wxMOD_SHIFT, 480},
                            {'-', wxMOD_ALT, 499}}) {
        fill(500);
        press(row.key, row.modifiers);
        EXPECT_EQ(cell(0, 0), row.raw) << char(row.key) << " " << row.modifiers;
    }
}

} // namespace
