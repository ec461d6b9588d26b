/*
 * Builds a small main frame around a real eChildrenManager, for tests of desktops. The fixture is
 * itself the manager's host: it answers where the focus is, whether the program is closing and how
 * a window named in a file is opened. Bar and area have to exist before they are attached, and the
 * explorer is detached before the frame deletes it.
 */
#pragma once

#include "Application/desktops/sharedChannels.h"
#include "Application/memoryMap/memoryMap.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/childWindows/sampleWindows.h"
#include "UI/desktops/childrenManager.h"
#include "UI/desktops/desktopsHost.h"
#include "UI/desktops/tabbedView.h"
#include "UI/framework/iconStore.h"
#include "support/common/foundation.h"
#include "support/windows/windowTest.h"

#include <gtest/gtest.h>
#include <wx/frame.h>
#include <wx/sizer.h>

#include <algorithm>

/// A main frame with nothing but an explorer, the desktop bar and the area of the child windows.
class DesktopsTest : public testing::Test, protected DesktopsHost {
protected:
    DesktopsTest() : manager(*this) {
        appSettings().darkModeActive = true;
        frame = new wxFrame(nullptr, wxID_ANY, "Desktops", wxPoint(0, 0), wxSize(1200, 800));
        explorer = new wxTextCtrl(frame, wxID_ANY);
        bar = new eTabbedView(frame, eTabbedView::Mode::desktops);
        area = new MdiArea(frame, manager);
        auto* sizer = new wxBoxSizer(wxVERTICAL);
        sizer->Add(explorer, 0, wxEXPAND);
        sizer->Add(bar, 0, wxEXPAND);
        sizer->Add(area, 1, wxEXPAND);
        frame->SetSizer(sizer);
        bar->loadTabs({{"Desktop 1"}, {"Desktop 2"}, {"Desktop 3"}, {"Desktop 4"}, {"Desktop 5"}}, 0);
        manager.attach(*area, *bar);
        manager.attachTreeView(explorer);
        frame->Layout();
        frame->Show();
        // Size and activation may come only after Show(), and tests with mouse or focus need both.
        waitFor([&] { return area->GetClientSize().y > 500 && frame->IsActive(); });
    }
    ~DesktopsTest() override {
        // Set before anything is taken down, so that the manager is told of the closing if it asks
        // while the windows go.
        closing = true;
        manager.detachTreeView();
        // Takes the explorer, bar and area with it, while the manager that the area refers to is
        // still alive.
        delete frame;
    }

    NotesWindow* openNotes(const wxString& title) {
        auto* window = openChild<NotesWindow>(*area, title);
        window->setSource({eChildKind::table, title, "Notes"});
        return window;
    }

    eChildFrame* findWindow(const wxString& title) const {
        const auto& windows = area->children();
        const auto found = std::ranges::find(windows, title, &eChildFrame::GetTitle);
        return found == windows.end() ? nullptr : *found;
    }

    bool isClosing() const override { return closing; }
    bool explorerHasFocus() const override { return explorer->HasFocus(); }
    void switchFocus() override {
        if (explorerHasFocus())
            area->activateNext();
        else
            explorer->SetFocus();
    }
    eScreenInfo maximizedMdiArea() const override { return screen; }
    void makeRoomForDesktops(bool) override {}
    eChildFrame* openWindowByName(const wxString& name, const wxString& key) override {
        // A window that is already open is used again, so a name does not get a second one.
        if (eChildFrame* open = findWindow(name)) return open;
        return key == "Notes" ? openNotes(name) : nullptr;
    }

    // The order matters: the objects down to the channels are made before the manager and
    // destroyed after it.
    TestFoundation foundation;
    eMemoryMap map;
    ProgramObject<eMemoryMap> installedMap{map};
    eIconStore icons;
    ProgramObject<eIconStore> installedIcons{icons};
    SharedChannels sharedChannels;
    ProgramObject<SharedChannels> installedChannels{sharedChannels};
    eChildrenManager manager;
    wxFrame* frame;
    wxTextCtrl* explorer;
    eTabbedView* bar;
    MdiArea* area;
    eScreenInfo screen{1600, 1000, 1500, 900};
    bool closing = false;
};
