/*
 * Checks the tables that list a log group's channels: values, column widths and the groups users
 * put together themselves. Tests open a window on a group by name, feed it through record or
 * change customLogGroups, and compare the table as one line of text. Menus and row moves are
 * worked with simulated mouse and keys.
 */
#include "UI/gauges/logGroupWindow.h"
#include "Foundation/texts/localizedTexts.h"
#include "UI/gauges/channelTable.h"
#include "UI/gauges/liveWindows.h"
#include "support/windows/keyboard.h"

/// A list's rows as text, such as "Engine speed=3000 rpm".
class LogGroupWindowTest : public LiveWindowsTest {
protected:
    eLogGroupWindow* open(const wxString& group) {
        auto* window = openChild<eLogGroupWindow>(*area, group);
        window->setSource({eChildKind::logGroup, "", group});
        return window;
    }
    static ChannelTable& tableOf(eChildFrame& window) {
        // Relies on the table being the window's first child. The cast to a reference throws if it
        // is something else.
        return dynamic_cast<ChannelTable&>(*window.GetChildren().front());
    }
    static wxString rowsOf(eChildFrame& window) {
        const ChannelTable& table = tableOf(window);
        wxString rows;
        // Rows are joined by "|". A channel without a unit leaves a space at the end, as in
        // "Engine state=--- ".
        for (int row = 0; row < table.GetItemCount(); ++row)
            rows += wxString::Format(row ? "|%s=%s %s" : "%s=%s %s", table.GetItemText(row, 0),
                                     table.GetItemText(row, 1), table.GetItemText(row, 2));
        return rows;
    }
    /// Opens the menu of a row and chooses with the keyboard.
    void chooseInMenu(eChildFrame& window, int row, std::vector<int> keys) {
        ChannelTable& table = tableOf(window);
        table.selectRow(row);
        settle();
        wxRect place;
        table.GetItemRect(row, place);
        wxTimer hand;
        hand.Bind(wxEVT_TIMER, [&](wxTimerEvent&) {
            for (const int key : keys)
                wxUIActionSimulator().Char(key);
        });
        // Started before the click, since the open menu takes over the input.
        hand.StartOnce(300);
        wxUIActionSimulator mouse;
        mouse.MouseMove(table.ClientToScreen(place.GetPosition() + wxPoint(20, place.height / 2)));
        mouse.MouseClick(wxMOUSE_BTN_RIGHT);
        // The timer's handler refers to the local keys, so the function must not return before it
        // has fired.
        waitFor([&] { return !hand.IsRunning(); });
        settle();
    }
};

TEST_F(LogGroupWindowTest, ShowsTheNewestValues) {
    auto* window = open("Engine");
    EXPECT_EQ(rowsOf(*window), "Engine speed=--- rpm|Battery=--- V");
    record(3000, 123);
    EXPECT_TRUE(waitFor([&] { return rowsOf(*window) == "Engine speed=3000 rpm|Battery=12.30 V"; }));
    record(900, 119);
    // Frame 0 is the older of the two, so 3000 is shown and not the newer 900.
    live.cursorFrame = 0;
    settle();
    EXPECT_EQ(rowsOf(*window), "Engine speed=3000 rpm|Battery=12.30 V");
    live.cursorFrame = LiveData::noCursor;
    live.history.clear(); // the engine has gone out of sight
    EXPECT_TRUE(waitFor([&] { return rowsOf(*window) == "Engine speed=--- rpm|Battery=--- V"; }));
}

TEST_F(LogGroupWindowTest, TheColumnsShareWhateverWidthThereIs) {
    auto* window = open("Engine");
    for (const int width : {120, 300, 500}) {
        window->SetClientSize(width, 200);
        settle();
        int sum = 0;
        // The three widths together must match the window within two pixels, whether it is narrow
        // or wide.
        for (int column = 0; column < 3; ++column)
            sum += tableOf(*window).GetColumnWidth(column);
        EXPECT_NEAR(sum, width, 2);
    }
}

TEST_F(LogGroupWindowTest, UsersPutTheirOwnGroupsTogether) {
    // Index 1 is "Custom 2". Id 2 is the state and 3 the speed; 500 gets no row but stays in the
    // stored list.
    customLogGroups()[1] = {2, 500, 3}; // by id; this firmware has no channel 500
    auto* custom = open("Custom 2");
    auto* engine = open("Engine");
    EXPECT_EQ(rowsOf(*custom), "Engine state=--- |Engine speed=--- rpm");

    // Row 1 is the battery, with id 1. The submenu's second line is the second custom group, which
    // gets the id at its end.
    chooseInMenu(*engine, 1, {WXK_DOWN, WXK_RIGHT, WXK_DOWN, WXK_RETURN});
    EXPECT_EQ(customLogGroups()[1], (std::vector<int>{2, 500, 3, 1}));
    EXPECT_EQ(rowsOf(*custom), "Engine state=--- |Engine speed=--- rpm|Battery=--- V");

    area->activate(custom);
    tableOf(*custom).selectRow(1);
    tableOf(*custom).SetFocus();
    settle();
    // Moves the speed above the state. Their ids change places around the hidden 500: {2, 500, 3,
    // 1} becomes {3, 500, 2, 1}.
    wxUIActionSimulator().Char(WXK_UP, wxMOD_ALT);
    settle();
    wxUIActionSimulator().Char(WXK_UP, wxMOD_ALT); // is the first already
    settle();
    EXPECT_EQ(customLogGroups()[1], (std::vector<int>{3, 500, 2, 1}));
    // The selection moves along with its row.
    EXPECT_EQ(tableOf(*custom).selectedRow(), 0);

    // Row 2 is the battery, and the menu's second line takes it out of the group.
    chooseInMenu(*custom, 2, {WXK_DOWN, WXK_DOWN, WXK_RETURN});
    EXPECT_EQ(customLogGroups()[1], (std::vector<int>{3, 500, 2}));
}

TEST_F(LogGroupWindowTest, SavedColumnWidthsHoldUntilTheSizeChanges) {
    auto* window = open("Engine");
    settle();
    eChildState state{};
    window->getState(state);
    const int computed = state[0];
    // Twenty pixels go from the first column to the second, so the sum stays the same and still
    // fits the window.
    state[0] -= 20;
    state[1] += 20;
    window->setState(state);
    // Rebuilding the rows must not compute the widths anew.
    window->rebuild();
    EXPECT_EQ(tableOf(*window).columnWidth(0), computed - 20);

    window->SetSize(window->GetSize() + wxSize(200, 0));
    // The wider window shares out its width again, so the first column is no longer the narrowed
    // one.
    EXPECT_TRUE(waitFor([&] { return tableOf(*window).columnWidth(0) >= computed; }));
}
