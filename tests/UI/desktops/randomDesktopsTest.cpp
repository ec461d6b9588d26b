/*
 * Plays a thousand random changes on windows and desktops and compares the program with a simple
 * model. step() makes each change both on the real objects and in `expected`, then checkWindows()
 * looks for differences; checkFile() follows after every twentieth step and checkPicture() after
 * every fiftieth. Model and program meet in the window titles, which therefore have to be unique.
 */
#include "UI/desktops/testDesktops.h"

#include <wx/dcclient.h>

#include <algorithm>
#include <map>
#include <random>

namespace {

/// A window that is seen on a picture of the screen.
class ColouredWindow : public eChildFrame {
public:
    // Each part of the colour lies between 60 and 249, so no window looks like the empty ground of
    // 32, 32, 32. Window 1 gets 113, 157, 91. Numbers less than 190 apart give different colours,
    // because 53 shares no divisor with 190.
    ColouredWindow(MdiArea& area, int number)
        : eChildFrame(area, {.title = wxString::Format("window %d", number)}),
          colour(60 + number * 53 % 190, 60 + number * 97 % 190, 60 + number * 31 % 190) {
        auto* content = new wxPanel(this);
        content->SetBackgroundStyle(wxBG_STYLE_PAINT);
        content->Bind(wxEVT_PAINT, [this, content](wxPaintEvent&) {
            wxPaintDC dc(content);
            dc.SetBackground(colour);
            dc.Clear();
        });
        setSource({eChildKind::table, GetTitle(), "Coloured"});
    }
    // Slot 17 is what the file calls ed17, so the view travels through the manager and the file.
    void getState(eChildState& state) override { state[17] = view; }
    void setState(const eChildState& state) override { view = state[17]; }

    wxColour colour;
    int view = 0;
};

struct Look {
    PixelRect place;
    int view = 0;
    bool operator==(const Look&) const = default;
};

/// What a user would expect: desktops are things, not numbers, and every window has a look on some of them.
struct Expectation {
    std::vector<int> desktops; ///< in the order of their tabs
    int active = 0;            ///< index of the tab
    // Title, then number of the desktop, then look. A missing number means that the window is not
    // on that desktop.
    std::map<wxString, std::map<int, Look>> windows;

    int shown() const { return desktops[active]; }
};

} // namespace

class RandomDesktopsTest : public DesktopsTest {
protected:
    // Nothing named in a file is opened here, so "of tomorrow" has to survive as a mere entry.
    eChildFrame* openWindowByName(const wxString&, const wxString&) override { return nullptr; }

    int random(int count) { return static_cast<int>(generator() % count); }

    ColouredWindow* randomWindow(bool shown) {
        std::vector<eChildFrame*> windows = area->children();
        std::erase_if(windows, [&](const eChildFrame* window) { return window->IsShown() != shown; });
        return windows.empty() ? nullptr : static_cast<ColouredWindow*>(windows[random(windows.size())]);
    }

    /// Never a few pixels beyond the area: such a window is fitted when its desktop is shown again.
    PixelRect randomPlace() {
        PixelRect place{random(900), random(500), 120 + random(300), 90 + random(200)};
        // An edge less than 20 pixels from that of the area ends up 21 to 59 pixels inside it: in
        // an area 1200 wide, a right edge at 1210 moves to 1170.
        if (std::abs(place.right() - area->GetSize().x) < 20) place.x -= 40;
        if (std::abs(place.bottom() - area->GetSize().y) < 20) place.y -= 40;
        return place;
    }

    Look& lookOf(const ColouredWindow* window) {
        return expected.windows[window->GetTitle()][expected.shown()];
    }

    // Reads back what the window really got, so the model also learns places that the program
    // chose itself.
    void takeLook(ColouredWindow* window) { lookOf(window) = {window->place(), window->view}; }

    void step() {
        switch (random(11)) {
        case 0:
            if (area->children().size() < 14) takeLook(openChild<ColouredWindow>(*area, ++windowsOpened));
            break;
        case 1:
            if (ColouredWindow* window = randomWindow(true)) {
                // Closing takes the window off the shown desktop only; if it lies on others it is
                // expected to live on, hidden. The model comes first, as the window may be gone
                // after Close().
                auto& looks = expected.windows[window->GetTitle()];
                looks.erase(expected.shown());
                if (looks.empty()) expected.windows.erase(window->GetTitle());
                window->Close();
            }
            break;
        case 2:
        case 3: // as the explorer does with a window that lies elsewhere
            if (ColouredWindow* window = randomWindow(false)) {
                manager.bringToFront(window);
                takeLook(window);
            }
            break;
        case 4:
        case 5:
            if (ColouredWindow* window = randomWindow(true)) {
                window->setPlace(randomPlace());
                window->view = random(1000) - 500;
                takeLook(window);
            }
            break;
        case 6:
        case 7:
            expected.active = random(bar->tabCount());
            bar->selectTab(expected.active);
            break;
        case 8:
            if (bar->tabCount() < maxDesktops) {
                bar->addNewTab();
                // The new tab comes last and is selected at once: after five desktops its index is
                // 5.
                expected.active = static_cast<int>(expected.desktops.size());
                expected.desktops.push_back(++desktopsMade);
            }
            break;
        case 9:
            removeDesktop(random(bar->tabCount()));
            break;
        case 10:
            moveDesktop(random(bar->tabCount()), random(bar->tabCount()));
            break;
        }
    }

    void removeDesktop(int index) {
        if (bar->tabCount() < 2) return;
        const int desktop = expected.desktops[index];
        // Titles stay even when no look is left: an open window may end up hidden and on no
        // desktop, until case 2 or 3 fetches it back.
        for (auto& [title, looks] : expected.windows)
            looks.erase(desktop);
        expected.desktops.erase(expected.desktops.begin() + index);
        // The index follows the active desktop: with 3 active, removing 1 leaves 2. If the active
        // one itself goes, its right neighbour takes over, or the left one when it was the last: 4
        // of five becomes 3.
        if (index < expected.active) --expected.active;
        expected.active = std::min(expected.active, static_cast<int>(expected.desktops.size()) - 1);
        bar->deleteTab(index);
    }

    void moveDesktop(int from, int to) {
        const int desktop = expected.desktops[from], shown = expected.shown();
        // `to` counts after the removal: moving 0 to 2 turns 1 2 3 4 5 into 2 3 1 4 5. The shown
        // number is noted beforehand and looked up again, so the same desktop stays active.
        expected.desktops.erase(expected.desktops.begin() + from);
        expected.desktops.insert(expected.desktops.begin() + to, desktop);
        expected.active =
            static_cast<int>(std::ranges::find(expected.desktops, shown) - expected.desktops.begin());
        bar->moveTab(from, to);
    }

    void checkWindows() {
        ASSERT_EQ(manager.getActiveDesktop(), expected.active);
        ASSERT_EQ(bar->activeTab(), expected.active);
        for (const eChildFrame* child : area->children()) {
            const auto* window = static_cast<const ColouredWindow*>(child);
            const auto& looks = expected.windows[window->GetTitle()];
            const auto look = looks.find(expected.shown());
            ASSERT_EQ(manager.desktopCountOf(window), static_cast<int>(looks.size())) << window->GetTitle();
            ASSERT_EQ(window->IsShown(), look != looks.end()) << window->GetTitle();
            if (look != looks.end()) {
                // The extra brackets keep the macro from splitting its arguments at the comma.
                ASSERT_EQ((Look{window->place(), window->view}), look->second);
            }
        }
    }

    void checkFile() {
        const wxString path = foundation.folder.path("random.qornlayout");
        ASSERT_TRUE(manager.saveDesktops(path));
        const wxXmlDocument document(path);
        const auto file = readDesktops(document, {});
        ASSERT_TRUE(file);
        ASSERT_EQ(file->tabs.size(), expected.desktops.size());
        std::map<wxString, std::map<int, Look>> saved;
        // The file names desktops by tab index, the model by number; expected.desktops translates.
        for (const SavedWindow& window : file->windows)
            for (const eDesktopEntry& entry : window.entries)
                saved[window.name][expected.desktops[entry.desktop]] = {entry.place, entry.state[17]};
        auto placed = expected.windows;
        std::erase_if(placed, [](const auto& window) { return window.second.empty(); });
        ASSERT_EQ(saved, placed);
        // The window that was never opened has to come after those that are open.
        if (placed.contains("of tomorrow")) {
            ASSERT_EQ(file->windows.back().name, "of tomorrow");
        }
    }

    /// The colours that may be seen at a point of the area: those of the windows that cover it, only that of
    /// the active one if it does, else the empty ground. None on a caption or border.
    std::vector<wxColour> coloursAt(int x, int y) const {
        std::vector<wxColour> colours;
        for (const eChildFrame* window : area->shownChildren()) {
            const PixelRect place = window->place();
            const wxRect whole(place.x, place.y, place.width, place.height);
            if (!whole.Contains(x, y)) continue;
            if (!wxRect(whole.GetPosition() + window->GetClientAreaOrigin(), window->GetClientSize())
                     .Contains(x, y))
                return {};
            const wxColour colour = static_cast<const ColouredWindow*>(window)->colour;
            if (window->isActive()) return {colour};
            // The order of the inactive windows is not in the model, so each one that covers the
            // point may be the one seen.
            colours.push_back(colour);
        }
        if (colours.empty()) colours.emplace_back(32, 32, 32);
        return colours;
    }

    /// What is wrong on the screen, or nothing.
    wxString faultOnScreen() {
        const wxString path = foundation.folder.path("screen.bmp");
        if (wxExecute("import -window root bmp3:" + path, wxEXEC_SYNC) != 0) return "no picture";
        const wxImage screen(path);
        const wxPoint origin = area->ClientToScreen(wxPoint(0, 0));
        const PixelRect view = area->view();
        for (int x = 7; x < view.width; x += 23) {
            for (int y = 5; y < view.height; y += 19) {
                const std::vector<wxColour> expectedColours = coloursAt(x + view.x, y + view.y);
                const wxPoint at = origin + wxPoint(x, y);
                const wxColour seen(screen.GetRed(at.x, at.y), screen.GetGreen(at.x, at.y),
                                    screen.GetBlue(at.x, at.y));
                if (!expectedColours.empty() &&
                    std::ranges::find(expectedColours, seen) == expectedColours.end())
                    return wxString::Format("%s at %d, %d", seen.GetAsString(), x, y);
            }
        }
        return {};
    }

    void checkPicture() {
        wxString fault;
        // Painting may lag behind the changes, so new pictures are taken until one is right; if
        // none is, the last fault is reported.
        waitFor([&] { return (fault = faultOnScreen()).empty(); });
        ASSERT_EQ(fault, "");
    }

    // The fixed seed gives the same draws in each run, so a step that failed can be played again.
    std::mt19937 generator{20240};
    Expectation expected;
    int windowsOpened = 0;
    int desktopsMade = 5;
};

TEST_F(RandomDesktopsTest, WindowsManagerFileAndScreenAgreeAfterAThousandChanges) {
    expected.desktops = {1, 2, 3, 4, 5};
    // The file counts desktops from 0 and the model from 1: id 1 becomes desktop 2, id 4 becomes
    // 5. Absent attributes count as 0, such as posY here.
    manager.loadDesktops(foundation.folder.write(
        "start.qornlayout", "<desktops><tabs count='5'/><windows><window name='of tomorrow' pname='Coloured'>"
                            "<desktop id='1' posX='5' w='200' h='100' ed17='3'/>"
                            "<desktop id='4' posX='9' w='300' h='100'/></window></windows></desktops>"));
    expected.windows["of tomorrow"] = {{2, {{5, 0, 200, 100}, 3}}, {5, {{9, 0, 300, 100}, 0}}};

    for (int i = 1; i <= 1000; ++i) {
        SCOPED_TRACE(i);
        step();
        checkWindows();
        if (i % 20 == 0) checkFile();
        if (i % 50 == 0) checkPicture();
        // A failed ASSERT leaves only its helper, so the loop has to be ended here.
        if (HasFatalFailure()) return;
    }
}
