/*
 * Tries the desktop bar as a user meets it: the menu that mirrors its tabs, the renaming of a tab
 * and the dragging of one. The menu is handed over once and has to follow each later change of the
 * tabs.
 */
#include "Application/shell/commandTable.h"
#include "UI/desktops/testDesktops.h"

#include <wx/textdlg.h>
#include <wx/uiaction.h>

TEST_F(DesktopsTest, TheMenuShowsTheDesktopsWithTheirKeys) {
    wxMenu menu;
    for (int i = 0; i < maxDesktops; ++i)
        menu.Append(Command::selectDesktop + i, "old");
    menu.Append(wxID_ABOUT);
    bar->setMenu(&menu);
    // Five desktops and the About entry; the surplus old entries are gone.
    ASSERT_EQ(menu.GetMenuItemCount(), 6u);
    EXPECT_EQ(menu.FindItem(Command::selectDesktop)->GetItemLabel(), "Desktop 1\tCtrl+1");

    while (bar->tabCount() < 11)
        bar->addNewTab();
    EXPECT_EQ(menu.GetMenuItemCount(), 12u);
    EXPECT_EQ(menu.FindItem(Command::selectDesktop + 9)->GetItemLabel(), "Desktop 10\tCtrl+0");
    EXPECT_EQ(menu.FindItem(Command::selectDesktop + 10)->GetItemLabel(), "Desktop 11");
    bar->deleteTab(0);
    EXPECT_EQ(menu.FindItemByPosition(0)->GetItemLabel(), "Desktop 2\tCtrl+1");
    EXPECT_EQ(menu.FindItemByPosition(10)->GetId(), wxID_ABOUT);

    bar->selectTab(0);
    TestUser user;
    // A name must not bring a key of its own: the tab and the control sign are dropped and the &
    // is doubled. An empty name shows as a blank.
    for (const wxString name : {"R&D\tCtrl+Q\x01", ""}) {
        user.works([name](wxDialog& dialog) {
            static_cast<wxTextEntryDialog&>(dialog).SetValue(name);
            dialog.EndModal(wxID_OK);
        });
    }
    bar->renameTab();
    EXPECT_EQ(menu.FindItemByPosition(0)->GetItemLabel(), "R&&DCtrl+Q\tCtrl+1");
    bar->renameTab();
    EXPECT_EQ(menu.FindItemByPosition(0)->GetItemLabel(), " \tCtrl+1");
}

TEST_F(DesktopsTest, ADesktopIsDraggedToAnotherPlace) {
    NotesWindow* notes = openNotes("notes");
    wxUIActionSimulator mouse;
    const auto moveTo = [&](int x) {
        mouse.MouseMove(bar->ClientToScreen(wxPoint(x, 8)));
        settle();
    };
    moveTo(30);
    mouse.MouseDown();
    // Goes in small steps, as a hand does, past two tabs, so the first desktop lands at index 2.
    for (int x = 50; x <= 210; x += 40)
        moveTo(x);
    mouse.MouseUp();
    settle();
    EXPECT_EQ(bar->tab(2).name, "Desktop 1");
    EXPECT_EQ(manager.getActiveDesktop(), 2);
    EXPECT_TRUE(notes->IsShown());
    // Desktop 2 is the first tab now, and the notes are not on it.
    bar->selectTab(0);
    EXPECT_FALSE(notes->IsShown());
}
