/*
 * Times the switch between two desktops of 20 windows each, and the moving or sizing of one window
 * among them. A frame holds the tab bar and the area for the windows, a manager connects the two,
 * and the class that owns them also plays the manager's host. Each step changes a tab or a place
 * and then waits until the frame is painted, so real time is what counts.
 */
#include "Application/desktops/sharedChannels.h"
#include "Foundation/settings/appSettings.h"
#include "UI/childWindows/childFrame.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/childrenManager.h"
#include "UI/desktops/desktopsHost.h"
#include "UI/desktops/tabbedView.h"
#include "UI/framework/iconStore.h"
#include "toolkit.h"

#include <wx/dcclient.h>
#include <wx/frame.h>
#include <wx/grid.h>
#include <wx/sizer.h>
#include <wx/toolbar.h>

/// A switch to a desktop with 20 windows is painted within 100 ms. A window that is dragged or sized keeps up
/// with 50 pictures a second, so a step has 20 ms. Every time includes the wait for the next picture, of
/// which the toolkit makes 60 a second.

namespace {

/// Half of the windows are tables, the others paint themselves.
class BenchWindow : public eChildFrame {
public:
    BenchWindow(MdiArea& area, int number)
        : eChildFrame(area, {.title = wxString::Format("Window %d", number)}) {
        if (number % 2 == 0) {
            setTools({{.label = "Save", .icon = "save", .run = [] {}}});
            (new wxGrid(this, wxID_ANY))->CreateGrid(16, 16);
            return;
        }
        auto* content = new wxPanel(this);
        content->Bind(wxEVT_PAINT, [content](wxPaintEvent&) {
            wxPaintDC dc(content);
            dc.Clear();
            const wxSize size = content->GetClientSize();
            for (int i = 0; i < 40; ++i)
                dc.DrawLine(0, i * size.y / 40, size.x, size.y - i * size.y / 40);
        });
    }
};

class Desktops final : private DesktopsHost {
public:
    Desktops() : manager(*this) {
        settings.windowsSnap = true;
        frame = new wxFrame(nullptr, wxID_ANY, "Desktops", wxPoint(0, 0), wxSize(1600, 1000));
        bar = new eTabbedView(frame, eTabbedView::Mode::desktops);
        area = new MdiArea(frame, manager);
        auto* sizer = new wxBoxSizer(wxVERTICAL);
        sizer->Add(bar, 0, wxEXPAND);
        sizer->Add(area, 1, wxEXPAND);
        frame->SetSizer(sizer);
        bar->loadTabs(std::vector<DesktopTab>(2), 0);
        manager.attach(*area, *bar);
        frame->Show();
        for (int desktop = 0; desktop < 2; ++desktop) {
            bar->selectTab(desktop);
            // Five columns and four rows: window 7 stands at x 600, y 220, and 10 lower on the
            // second desktop. Windows are 20 pixels larger than the step both ways, so neighbours
            // overlap.
            for (int i = 0; i < 20; ++i)
                openChild<BenchWindow>(*area, i)->setPlace(
                    {i % 5 * 300, i / 5 * 220 + 10 * desktop, 320, 240});
            // Both desktops are painted once here, so that the benchmarks do not time a first
            // picture.
            untilPainted(*frame);
        }
    }
    // detachTreeView comes first, while the bar and the area still exist; deleting the frame takes
    // both with it. The manager is a member and goes only afterwards.
    ~Desktops() {
        manager.detachTreeView();
        delete frame;
    }

    eAppSettings settings;
    ProgramObject<eAppSettings> installed{settings};
    eIconStore icons;
    ProgramObject<eIconStore> installedIcons{icons};
    SharedChannels sharedChannels;
    ProgramObject<SharedChannels> installedChannels{sharedChannels};
    eChildrenManager manager;
    wxFrame* frame;
    eTabbedView* bar;
    MdiArea* area;

private:
    bool isClosing() const override { return false; }
    bool explorerHasFocus() const override { return false; }
    void switchFocus() override {}
    eScreenInfo maximizedMdiArea() const override { return {}; }
    void makeRoomForDesktops(bool) override {}
    eChildFrame* openWindowByName(const wxString&, const wxString&) override { return nullptr; }
};

void DesktopSwitchWith20Windows(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    Desktops desktops;
    for (auto _ : state) {
        // Of the tabs 0 and 1 this picks the one that is not active, so every turn is a real
        // switch.
        desktops.bar->selectTab(1 - desktops.bar->activeTab());
        untilPainted(*desktops.frame);
    }
}

/// The argument tells whether the window is sized, and so laid out and painted anew, or only moved.
void DesktopWindowDragged(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    Desktops desktops;
    // A window of the second desktop, which the constructor selected last.
    eChildFrame* window = desktops.area->activeChild();
    int step = 0;
    for (auto _ : state) {
        // Runs from 201 to 499, then from 200 up again, so no step repeats the place or size
        // before it.
        const int way = 200 + ++step % 300;
        window->setPlace(state.range(0) ? PixelRect{200, 200, way, way} : PixelRect{way, way, 320, 240});
        untilPainted(*desktops.frame);
    }
}

BENCHMARK(DesktopSwitchWith20Windows)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(DesktopWindowDragged)
    ->ArgName("sized")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

} // namespace
