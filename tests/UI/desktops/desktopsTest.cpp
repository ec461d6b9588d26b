#include "UI/desktops/testDesktops.h"

#include "support/common/tempFolder.h"

TEST_F(DesktopsTest, EachDesktopShowsItsOwnWindowsAtTheirOldPlaces) {
    NotesWindow* first = openNotes("first");
    first->setPlace({40, 50, 300, 200});
    first->line = 7;
    bar->selectTab(2);
    EXPECT_FALSE(first->IsShown());
    NotesWindow* second = openNotes("second");
    EXPECT_EQ(second->place().x, 0) << "the first window does not lie here";

    manager.addToActiveDesktop(first);
    first->Show();
    first->setPlace({500, 300, 250, 150});
    first->line = 9;
    bar->selectTab(0);
    EXPECT_EQ(first->place(), (PixelRect{40, 50, 300, 200}));
    EXPECT_EQ(first->line, 7);
    EXPECT_EQ(area->activeChild(), first);
    EXPECT_FALSE(second->IsShown());

    first->Close();
    EXPECT_FALSE(first->IsShown());
    EXPECT_EQ(manager.desktopCountOf(first), 1) << "it stays on the other desktop";
    bar->selectTab(2);
    EXPECT_EQ(first->place(), (PixelRect{500, 300, 250, 150}));
    first->Close();
    EXPECT_EQ(manager.findChildByName("first", true), nullptr);
    settle();
    EXPECT_EQ(area->activeChild(), second);
}
