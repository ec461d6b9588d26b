#pragma once

#include "Application/desktops/desktopsFile.h"
#include "Application/desktops/tabStrip.h"
#include "Application/desktops/windowPlaces.h"
#include "Foundation/helpers/programObject.h"
#include "Foundation/helpers/result.h"
#include "UI/childWindows/childDesktops.h"
#include "UI/desktops/refreshTimer.h"
#include "UI/desktops/tabKeySwitch.h"

class DesktopsHost;
class MdiArea;
class eTabbedView;

/// The one registry of the child windows, and the owner of the desktops.
///
/// A desktop is a tab of the main frame's bar with a set of windows, each at its place and with its view. The
/// manager shows them, refreshes the shown ones every 47 ms, and reads and writes layout files.
///
/// Built before the main frame; `attach` gives it the frame's parts, and `detachTreeView` ends its work
/// before they go.
class eChildrenManager final : public ChildDesktops, public eTabChanged {
public:
    explicit eChildrenManager(DesktopsHost& host);

    void attach(MdiArea& area, eTabbedView& bar);
    /// Starts the refresh and lets Tab lead from the explorer to the windows.
    void attachTreeView(wxWindow* explorer);
    void detachTreeView();

    MdiArea& area() const { return *m_area; }

    /// Brings a window that is open on whatever desktop to the front of the one that is shown.
    void bringToFront(eChildFrame* child);
    /// `now`: their data goes away at once, so the windows must not outlive this call. Never from within one
    /// of them.
    void closeAllChildren(bool now);
    /// To the next shown window in a direction.
    bool switchChild(Direction direction);

    int getActiveDesktop() const { return m_model.activeDesktop(); }
    /// Asked before a window is opened on, or put on, a desktop that may be locked. `child` is the window
    /// when it exists. False: the user wants to leave everything as it is.
    bool confirmDesktopUnlocked(const eChildFrame* child);

    /// The one refresh: marks every window on every desktop as stale. Edits of the memory map call it by
    /// themselves; it is for what else windows show, such as options and channel settings.
    void updateAllChildren();
    /// The half of the time in which channels in alarm stand out, so that all windows blink together.
    bool areAlarmsLit() const { return m_timer.beat() % 16 >= 7; }
    /// Live frames came from the ECU.
    void showLiveFrame();
    /// While an ECU is connected, the windows have to look at their full pace.
    void stayAwake() { m_timer.wake(); }

    /// Changes the view that each window of a kind has on every desktop, also of those that are not open.
    void changeStates(eChildKind kind, const std::function<void(eChildState&)>& change);

    /// In full screen all desktops are shown larger than they are kept.
    void showEnlarged(bool isFullScreen);

    /// Opens a layout file in place of all windows. A request that comes while one is being served, from a
    /// question on the screen, waits for its end. A file that is no layout changes nothing, and the user
    /// hears of it.
    void loadDesktops(const wxString& path);
    Result<void> saveDesktops(const wxString& path);

    void registerChild(eChildFrame* child) override;
    void unregisterChild(eChildFrame* child) override;
    int desktopCountOf(const eChildFrame* child) const override;
    bool isChildOnActiveDesktop(const eChildFrame* child) const override;
    void removeFromActiveDesktop(eChildFrame* child) override;
    bool isActiveDesktopLocked() const override;
    bool desktopsLoading() const override { return m_loading; }
    bool isClosing() const override;

    bool canLeaveTab() override;
    void setActiveTab(int index, bool store) override;
    void onTabMoved(int from, int to) override { m_model.moveDesktop(from, to); }
    void onTabInserted(int index) override { m_model.insertDesktop(index); }
    void onTabRemoved(int index) override;

private:
    void showDesktop(int desktop, bool rebuild);
    void placeWindows(int desktop, bool rebuild);
    void tick();
    void loadDesktopsNow(const wxString& path);
    bool shouldAdjust(const eScreenInfo& saved, const eScreenInfo& current);
    void rescale(const eScreenInfo& before, const eScreenInfo& now);
    void openWindows(std::vector<SavedWindow>& windows);
    SavedDesktops currentDesktops() const;
    static std::pair<wxString, wxString> savedNameOf(const eChildFrame& child);
    void reactivate();

    DesktopsHost& m_host;
    MdiArea* m_area = nullptr;
    eTabbedView* m_bar = nullptr;
    DesktopModel m_model;

    RefreshTimer m_timer{[this] { tick(); }};
    bool m_stopped = false;
    TabKeySwitch m_tabKey;

    bool m_loading = false; ///< windows of a layout file are being opened
    bool m_closingAll = false;
    std::pair<wxString, wxString> m_activeBefore; ///< the window that was active when all were closed
    wxString m_screenQuestion;                    ///< names both screens, and comes once for them
    bool m_adjustsToScreen = false;
    bool m_loadRunning = false;
    std::optional<wxString> m_waitingLoad;
    wxString m_unreadableFile; ///< set aside before it is written again
};

inline eChildrenManager& childrenManager() {
    return ProgramObject<eChildrenManager>::get();
}
