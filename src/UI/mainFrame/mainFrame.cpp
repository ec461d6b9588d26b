/*
 * Builds the main window, wires its panels to the objects that serve them, and takes everything
 * down again in a fixed order. The link arrives after construction through attachLink and goes
 * before the windows do, so several methods test it for null. A close request passes a chain of
 * checks in onClose, each of which can veto it, while endSession saves and leaves without asking.
 * The focus methods move the keyboard between explorer, child windows and a question that the link
 * may have open.
 */
#include "UI/mainFrame/mainFrame.h"

#include "Application/configTree/configTree.h"
#include "Application/configTree/windowTitles.h"
#include "Application/help/helpDatabase.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "Core/link/communication.h"
#include "Core/link/deviceManager.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/optionsFile.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/childFrame.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/desktopCommands.h"
#include "UI/desktops/tabbedView.h"
#include "UI/explorer/explorerSearchBox.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/dragBar.h"
#include "UI/framework/emergencyKey.h"
#include "UI/framework/errorWindow.h"
#include "UI/framework/freeEscape.h"
#include "UI/framework/iconStore.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/programTitle.h"
#include "UI/framework/typedEntry.h"
#include "UI/help/helpSidePanel.h"
#include "UI/help/helpViewer.h"
#include "UI/mainFrame/definitionSwitch.h"
#include "UI/mainFrame/frameCommands.h"
#include "UI/mainFrame/frameLink.h"
#include "UI/mainFrame/globalShortcuts.h"
#include "UI/mainFrame/linkDisplay.h"
#include "UI/mainFrame/modelWatcher.h"
#include "UI/mainFrame/statusBar.h"
#include "UI/mainFrame/unsavedWork.h"

#include <wx/display.h>
#include <wx/log.h>
#include <wx/msgout.h>
#include <wx/progdlg.h>
#include <wx/statbmp.h>
#include <wx/textctrl.h>
#include <wx/toolbar.h>
#include <wx/wupdlock.h>

#include <algorithm>
#include <cstdlib>

namespace {

constexpr int edgeWidth = 8; ///< at the left, where a click brings a hidden explorer back

/// The desktops of a client that finds no layout file.
std::vector<DesktopTab> firstTabs() {
    // Gives 19 tabs in this order: five numbered desktops, Log, Dashboard and twelve extras.
    std::vector<DesktopTab> tabs;
    for (int i = 1; i <= 5; ++i)
        tabs.push_back({wxString::Format("Desktop %d", i)});
    tabs.push_back({"Log"});
    tabs.push_back({"Dashboard"});
    for (int i = 1; i <= 12; ++i)
        tabs.push_back({wxString::Format("Extra %d", i)});
    return tabs;
}

/// A text field selects its whole text when it gets the focus. Half a number or word would be replaced by the
/// next key.
void setFocusAsBefore(wxWindow& window) {
    // The selection is read before SetFocus can change it. A caret after the second digit of 1234
    // gives from = to = 2, and setting 2, 2 afterwards puts the caret back with nothing selected.
    // Windows that are not text entries just get the focus.
    auto* const text = dynamic_cast<wxTextEntryBase*>(&window);
    long from = 0, to = 0;
    if (text) text->GetSelection(&from, &to);
    window.SetFocus();
    if (text) text->SetSelection(from, to);
}

/// Where nothing is lost, only open windows are worth a question.
bool wantsToExit(bool hasWindows) {
    // The preset answer follows the risk: yes when only windows are open, no with a warning when
    // something would be lost.
    const wxString loss = lossAtExit();
    return (loss.empty() && !hasWindows) ||
           confirm(nullptr, {.text = loss + localizedText(Text::askExit),
                             .caption = Text::pleaseConfirm,
                             .preset = loss.empty() ? Answer::yes : Answer::no,
                             .isWarning = !loss.empty(),
                             .isHarmless = true});
}

/// A full disk takes no copy of the open values.
bool mayEnd(const Result<void>& kept) {
    // Asks only if keeping the work has failed; success lets the program end without a word.
    return kept || confirm(nullptr, {.text = kept.error() + "\n\n" + localizedText(Text::askExit),
                                     .caption = Text::pleaseConfirm,
                                     .isWarning = true,
                                     .isHarmless = true});
}

/// For a program that has to end now: nobody is there to close a box, and the event log goes with the frame.
void reportUnseen(const Result<void>& result) {
    if (!result) wxMessageOutputStderr().Output(result.error());
}

} // namespace

// The initialisers run in the order of the declarations in the class. The explorer therefore
// exists before its search box, while m_area is made after the drag bar, whose callbacks reach it
// through this and must not run before the area stands.
QorFrame::QorFrame(const WindowFactories& windows, std::span<const CommandHandler> handlers)
    : wxFrame(nullptr, wxID_ANY, programTitle(), wxDefaultPosition, scaled(wxSize(800, 600))),
      m_opener(windows, m_children),
      m_eventLog(new wxTextCtrl(this, wxID_ANY, "LOG\n", wxDefaultPosition, wxDefaultSize, wxTE_MULTILINE)),
      m_previousLog(wxLog::SetActiveTarget(new wxLogTextCtrl(m_eventLog))),
      m_searchIcon(new wxStaticBitmap(this, wxID_ANY, iconStore().getBitmap("search"))),
      m_explorer(new eMainTreeView(this, *this, m_opener)),
      m_searchBox(new ExplorerSearchBox(this, *m_explorer)),
      m_spacer(new DragBar(this,
                           {.side = DragBar::Side::left,
                            .width = [] { return appSettings().panelSize; },
                            .setWidth = [this](int width) { setExplorerWidth(width); },
                            .placed = [this] { m_area->Refresh(); }},
                           Colours::ground, Colours::selection)),
      m_desktopBar(new eTabbedView(this, eTabbedView::Mode::desktops)), m_area(new MdiArea(this, m_children)),
      m_helpPanel(new eHelpSidePanel(this, [this] { applyDpiLayout(); })), m_statusBar(new eStatusBar(this)) {
    SetIcon(iconStore().getIcon("qorIcon"));
    m_eventLog->Hide();
    m_desktopBar->loadTabs(firstTabs(), 0);
    // The desktops get their area and tab bar before the objects below, which work on them, are
    // made.
    m_children.attach(*m_area, *m_desktopBar);
    m_desktopCommands = std::make_unique<DesktopCommands>(*this, m_children, *m_desktopBar);
    m_definitions = std::make_unique<DefinitionSwitch>(*this);
    // Creates the menu bar and the toolbar. The menu() calls and GetToolBar() further down depend
    // on it.
    m_commands = std::make_unique<FrameCommands>(*this, handlers);
    m_shortcuts = std::make_unique<GlobalShortcuts>();
    // The key does nothing until the link knows an ECU's identity; after that it takes the same
    // way as the menu command.
    m_killKey = std::make_unique<EmergencyKey>(*this, WXK_F12, [this] {
        if (!communication().identity().empty()) ProcessCommand(Command::killEngine);
    });
    m_watcher = std::make_unique<ModelWatcher>(*this);
    m_linkDisplay = std::make_unique<LinkDisplay>(*m_statusBar);
    m_area->listWindowsIn(m_commands->menus().menu(Menu::window));
    m_desktopBar->setMenu(m_commands->menus().menu(Menu::desktopList));
    GetToolBar()->Show(appSettings().getValue(Option::enableToolbar) != 0);
    colourPanels();

    Bind(wxEVT_SIZE, &QorFrame::onSize, this);
    Bind(wxEVT_CLOSE_WINDOW, &QorFrame::onClose, this);
    // With an edge of 8 a click at x = 7 brings the explorer back, and one at x = 8 goes on to the
    // default handling.
    Bind(wxEVT_LEFT_DOWN, [this](wxMouseEvent& event) {
        if (event.GetX() < edgeWidth)
            focusExplorer();
        else
            event.Skip();
    });
    // While a window has captured the mouse, as during a drag, Escape does not end the full
    // screen.
    bindFreeEscape(*this, [this] {
        if (IsFullScreen() && !GetCapture()) toggleFullScreen();
    });
    m_fullScreenTimer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { m_children.showEnlarged(IsFullScreen()); });
    m_statusBar->Bind(wxEVT_LEFT_DOWN, [this](wxMouseEvent&) {
        if (m_link) m_link->askAgain();
    });
    m_children.attachTreeView(m_explorer);
}

QorFrame::~QorFrame() {
    // Set first, so that whoever asks isClosing() during the steps below already gets true.
    m_closing = true;
    m_link.reset();
    m_children.detachTreeView();
    m_watcher.reset();
    m_commands.reset();
    // SetActiveTarget hands back the target it replaces, which writes into the event log. It has
    // to be deleted before DestroyChildren takes that text control away.
    delete wxLog::SetActiveTarget(m_previousLog);
    // Left to the base class, the children would be destroyed only after members such as
    // m_children are gone.
    DestroyChildren(); // while those who keep the desktops still live
}

void QorFrame::attachLink(std::unique_ptr<FrameLink> link) {
    m_link = std::move(link);
}

void QorFrame::definitionsChanged() {
    wxString problems;
    for (const auto* list : {&mainMemoryMap().definitionWarnings(), &configTree().definitionProblems()})
        for (const wxString& problem : *list)
            problems += problem + "\n";
    // CallAfter puts the window off until the current event is done, so the explorer and the
    // status bar are renewed before it opens. The lambda holds its own copy of the text.
    if (!problems.empty()) CallAfter([=, this] { showErrorWindow(this, programTitle(), problems); });
    m_explorer->build();
    m_linkDisplay->refresh();
    for (const wxString& warning : helpDatabase().reload())
        CallAfter([=, this] { showWarning(this, warning); });
}

void QorFrame::showHelpOfSelection() {
    const ExplorerRecord* const entry = m_explorer->selectedEntry();
    if (!entry) return;
    // An entry without a help item still gets a page, made from its label.
    if (entry->help.itemId.empty())
        m_helpPanel->viewer().showMarkup("##" + entry->label);
    else
        m_helpPanel->viewer().showHelp(entry->help);
}

void QorFrame::updateTitle() {
    const wxString project = mainMemoryMap().home.title();
    wxString title = programTitle();
    // While the link runs the project, the device name replaces both the project's title and the
    // log's.
    if (communication().runsProject()) {
        title += ". Device name = " + deviceManager().getCurrentDeviceName();
    } else {
        title += " - [" + (project.empty() ? localizedText(Text::untitled) : project) + "]";
        if (liveData().isLogOpened()) title += "    - [" + liveData().logTitle() + "]";
    }
    if (const wxString reason = m_link ? m_link->reasonToWatch() : wxString(); !reason.empty())
        title += "    - " + reason;
    // An unchanged title is not set again, so frequent calls cost no redraw.
    if (title != GetTitle()) SetTitle(title);
}

void QorFrame::onClose(wxCloseEvent& event) {
    // The checks run from the cheapest to the final one: a busy link, half-typed entries, the
    // question to the user, and then keeping the work. A veto at one of them leaves the link and
    // the settings files as they were. A close that cannot be vetoed skips them all.
    if (event.CanVeto() && m_link && m_link->isInTick()) return event.Veto(); // other windows are coming
    if (event.CanVeto() && !commitTypedEntries(*m_area)) return event.Veto();
    if (event.CanVeto() && !appSettings().getValue(Option::dontAskOnExit) &&
        !wantsToExit(!m_area->children().empty()))
        return event.Veto();
    if (event.CanVeto() && !mayEnd(keepWork())) return event.Veto(); // the end of a session has done it
    // The settings are saved in both cases, since the call stands in the initialiser; only the way
    // to report a failure depends on CanVeto.
    if (const auto saved = saveSettings(); event.CanVeto())
        showFailure(this, saved);
    else
        reportUnseen(saved);
    m_closing = true;
    m_link.reset();
    // Skipping passes the event to the default handler, which destroys the frame.
    event.Skip();
}

Result<void> QorFrame::saveSettings() {
    Result<void> saved = saveConfig();
    // The desktops are written even when saving the options has failed.
    saved &= m_desktopCommands->saveDefaultDesktops();
    return saved;
}

void QorFrame::endSession() {
    // Once onClose has got as far as setting the flag, the settings are saved and there is nothing
    // left to do.
    if (m_closing) return;
    if (!m_link) std::_Exit(0); // the desktops are not loaded yet
    // What a dialog's tool is moving comes to rest, and what it has tried out leaves the project.
    if (eILogProcessor* const tool = frameRecorder().processor()) tool->linkEnds();
    reportUnseen(keepWork());
    // Close(true) cannot be vetoed and saves the settings in onClose. The other way never gets
    // there, so it saves them itself and ends the process without running destructors.
    if (!m_link->isInTick() && !m_link->isInputTaken()) {
        Close(true);
        return;
    }
    // A dialog or a menu is up, and whoever waits for it needs the frame. Journals are mended at the next
    // start.
    reportUnseen(saveSettings());
    std::_Exit(0);
}

void QorFrame::closeWindowsOfDesktop() {
    if (!commitTypedEntries(*m_area)) return;
    // Holds back repainting until all windows have been asked to close.
    const wxWindowUpdateLocker lock(m_area);
    for (eChildFrame* child : m_area->shownChildren())
        child->Close();
}

void QorFrame::toggleFullScreen() {
    constexpr int settlingTime = 400; // milliseconds: the desktop gives the frame its new size in steps
    // Taken before the switch, because the size is wanted for the frame outside full screen.
    m_maximized = maximizedClientSize();
    // A second switch within this time starts the wait anew. The handler asks IsFullScreen() when
    // it fires, so it acts on the final state.
    m_fullScreenTimer.StartOnce(settlingTime);
    m_statusBar->setFullScreen(!IsFullScreen());
    ShowFullScreen(!IsFullScreen(), wxFULLSCREEN_NOMENUBAR | wxFULLSCREEN_NOBORDER | wxFULLSCREEN_NOCAPTION);
    GetMenuBar()->Check(Command::showFullScreen, IsFullScreen()); // Escape does not go through the menu
    applyDpiLayout();
    if (IsFullScreen()) m_statusBar->say(localizedText(Text::fullScreenEndsWith));
}

bool QorFrame::explorerHasFocus() const {
    return m_explorer->IsDescendant(FindFocus());
}

void QorFrame::focusExplorer() {
    showExplorerPanel(true);
    // The panel may stay hidden in spite of the request; the focus and the active child are then
    // left alone.
    if (!m_explorerShown) return;
    m_area->activate(nullptr);
    m_explorer->SetFocus();
}

void QorFrame::focusLastChild() {
    eChildFrame* const target = m_area->lastActiveChild();
    m_area->activate(target);
    // Without a child window to go to, the explorer panel stays as it is.
    if (target) showExplorerPanel(false);
    const int isFound = target != nullptr;
    wxLogStatus("Was active child debug %i %i", isFound, isFound);
}

void QorFrame::switchFocus() {
    // Remembers across a question where the user came from. From the explorer, the first call
    // moves to the question and stores true; the second finds the question already focused, takes
    // the stored true and goes on to the last child. From a child the stored value is false, and
    // the second call leads to the explorer.
    const bool leavesExplorer = std::exchange(m_leavesExplorer, false) || explorerHasFocus();
    if (m_link && m_link->focusQuestion())
        m_leavesExplorer = leavesExplorer; // the question lies on the way
    else if (leavesExplorer)
        focusLastChild();
    else
        focusExplorer();
}

bool QorFrame::Enable(bool enable) {
    // Noted before the base class disables the frame, which can move the focus. A second call on a
    // disabled frame does not overwrite the note.
    if (!enable && IsThisEnabled()) m_focusBefore = IsDescendant(FindFocus()) ? FindFocus() : nullptr;
    const bool changed = wxFrame::Enable(enable);
    if (!changed || !enable) return changed;
    const wxWindow* const focused = wxGetTopLevelParent(FindFocus());
    const bool isGoing = dynamic_cast<const wxGenericProgressDialog*>(focused); // with its Cancel button
    // Focus in another top-level window stays there. A progress dialog is the exception, as it is
    // about to go.
    if (focused && focused != this && !isGoing) return changed; // a dialog outlives the connection
    // The weak reference turns null if the window was destroyed in the meantime, and a hidden
    // window cannot take the focus; the active child then gets it.
    if (m_focusBefore && m_focusBefore->IsShownOnScreen())
        setFocusAsBefore(*m_focusBefore);
    else if (eChildFrame* child = m_area->activeChild()) // has replaced the control that had it
        child->SetFocus();
    return changed;
}

void QorFrame::SetStatusText(const wxString& text, int) {
    // The text goes to the frame's own status bar, and the field number is ignored.
    m_statusBar->say(text);
}

void QorFrame::repairFocus() {
    const wxWindow* const panels[] = {m_explorer, m_searchBox, &m_helpPanel->viewer(), m_eventLog};
    // A hidden panel does not count as having the keyboard, even if the focus is still inside it.
    const bool isTaken = std::ranges::any_of(
        panels, [](const wxWindow* panel) { return panel->IsShown() && panel->IsDescendant(FindFocus()); });
    if (!IsActive() || m_area->activeChild() || isTaken) return;
    showExplorerPanel(true);
    if (m_explorerShown) m_explorer->SetFocus();
}

eChildFrame* QorFrame::openWindowByName(const wxString& name, const wxString& key) {
    // Gives null when neither the configuration tree nor the maps lead to a subject for the saved
    // name and key.
    const auto subject = findSavedWindow({name, key}, configTree(), mainMemoryMap(), liveLogMap());
    return subject ? m_opener.findOrCreate(*subject) : nullptr;
}
