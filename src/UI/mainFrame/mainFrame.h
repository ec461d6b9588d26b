#pragma once

#include "Application/shell/frameLayout.h"
#include "Foundation/helpers/programObject.h"
#include "Foundation/helpers/result.h"
#include "UI/childWindows/childFrame.h"
#include "UI/desktops/childrenManager.h"
#include "UI/desktops/desktopsHost.h"
#include "UI/explorer/mainTreeView.h"
#include "UI/explorer/windowOpener.h"

#include <wx/frame.h>
#include <wx/weakref.h>

#include <memory>
#include <span>

class DefinitionSwitch;
class DesktopCommands;
class DragBar;
class FrameCommands;
class FrameLink;
class EmergencyKey;
class GlobalShortcuts;
class LinkDisplay;
class MdiArea;
class ModelWatcher;
class eHelpSidePanel;
class eStatusBar;
class eTabbedView;
class wxLog;
class wxStaticBitmap;
class wxTextCtrl;
struct CommandHandler;
struct WindowFactories;

/// What explorer and help take of this screen at a first start.
struct PanelWidths {
    int explorer = 0;
    int help = 0;
};
PanelWidths firstPanelWidths();

/// The client's one main window: the explorer on the left, the child windows on their desktops in the middle,
/// the help on the right, event log and status bar below.
///
/// It owns the windows and what keeps them in order. What its commands do stands in files of their own, see
/// UI/commands/commandHandlers.h.
class QorFrame : public wxFrame, private DesktopsHost, private ExplorerHost {
public:
    QorFrame(const WindowFactories& windows, std::span<const CommandHandler> handlers);
    ~QorFrame() override;

    /// The frame lets go of the link when it closes.
    void attachLink(std::unique_ptr<FrameLink> link);
    FrameLink& link() const { return *m_link; }

    /// The system ends the program, as at a logout: saves options, desktops and unsaved work, and goes
    /// without a question.
    void endSession();
    /// Writes the options and the desktops.
    Result<void> saveSettings();

    // The panels

    MdiArea& area() const { return *m_area; }
    eMainTreeView& explorer() const { return *m_explorer; }
    eTabbedView& desktopBar() const { return *m_desktopBar; }
    eHelpSidePanel& helpPanel() const { return *m_helpPanel; }
    eStatusBar& statusBar() const { return *m_statusBar; }
    LinkDisplay& linkDisplay() const { return *m_linkDisplay; }

    // What keeps the windows in order

    eChildrenManager& desktops() { return m_children; }
    DesktopCommands& desktopCommands() const { return *m_desktopCommands; }
    FrameCommands& commands() const { return *m_commands; }
    DefinitionSwitch& definitions() const { return *m_definitions; }

    /// Other definitions were loaded, or a feature of the ECU shows or hides parts of them.
    void definitionsChanged();

    /// Product, then the device or the project's and the log's file, and why edits do not reach the engine in
    /// sight. After each of them changed.
    void updateTitle();

    bool isClosing() const override { return m_closing; }

    // Layout and looks

    /// The user has changed his preferences: toolbar, panels and all windows follow.
    void settingsChanged();
    /// Places all panels anew.
    void applyDpiLayout();
    /// As far as the other panels leave room.
    void setExplorerWidth(int width);
    void toggleExplorer();
    void toggleEventLog();
    bool isEventLogShown() const { return m_eventLogShown; }
    void toggleFullScreen();
    /// Brings a hidden explorer back, or hides it, when it hides itself.
    void showExplorerPanel(bool show) override;
    void focusSearchBox(const wxString& typed = {}) override;
    void showHelpOfSelection() override;
    void switchFocus() override;
    /// Every progress dialog switches the frame off for a while. The focus then comes back to where it was,
    /// and what the user types on goes to no other window.
    bool Enable(bool enable = true) override;
    /// Answers what the user has just done.
    void SetStatusText(const wxString& text, int field = 0) override;
    /// Gives the keyboard to the explorer when nobody has it.
    void repairFocus();

    /// Asks every window of the shown desktop to close.
    void closeWindowsOfDesktop();

    // For those who keep the desktops

    bool explorerHasFocus() const override;
    void focusExplorer();
    void focusLastChild();
    eScreenInfo maximizedMdiArea() const override;
    void makeRoomForDesktops(bool ofLargerScreen) override;

private:
    eChildFrame* openWindowByName(const wxString& name, const wxString& key) override;

    void onClose(wxCloseEvent& event);
    void onSize(wxSizeEvent& event);
    FrameMeasures measure() const;
    wxSize maximizedClientSize() const;
    void showExplorer(bool show);
    void colourPanels();

    eChildrenManager m_children{*this};
    ProgramObject<eChildrenManager> m_installedChildren{m_children};
    WindowOpener m_opener;
    ProgramObject<WindowOpener> m_installedOpener{m_opener};

    wxTextCtrl* m_eventLog;
    wxLog* m_previousLog; ///< takes the messages again after the frame has gone
    wxStaticBitmap* m_searchIcon;
    eMainTreeView* m_explorer;
    wxTextCtrl* m_searchBox;
    DragBar* m_spacer;
    eTabbedView* m_desktopBar;
    MdiArea* m_area;
    eHelpSidePanel* m_helpPanel;
    eStatusBar* m_statusBar;

    std::unique_ptr<DesktopCommands> m_desktopCommands;
    std::unique_ptr<FrameCommands> m_commands;
    std::unique_ptr<GlobalShortcuts> m_shortcuts;
    std::unique_ptr<EmergencyKey> m_killKey;
    std::unique_ptr<DefinitionSwitch> m_definitions;
    std::unique_ptr<ModelWatcher> m_watcher;
    std::unique_ptr<LinkDisplay> m_linkDisplay;
    std::unique_ptr<FrameLink> m_link;

    bool m_leavesExplorer = false;     ///< when the way leads on from a question
    wxWeakRef<wxWindow> m_focusBefore; ///< the frame was switched off
    wxTimer m_fullScreenTimer;
    wxSize m_maximized; ///< the client area that the frame has when it is so, while the full screen is not
    bool m_explorerShown = true;
    bool m_eventLogShown = false;
    bool m_closing = false;
};
