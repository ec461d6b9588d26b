// The tools, the context menu and the keys of the log graph window.
#include "Application/desktops/sharedChannels.h"
#include "Application/liveData/channelReferences.h"
#include "Application/liveData/liveData.h"
#include "Application/logView/timeScale.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/textNames.h"
#include "UI/desktops/tabbedView.h"
#include "UI/dyno/dynoWindow.h"
#include "UI/framework/menuLabel.h"
#include "UI/framework/menuShortcuts.h"
#include "UI/gauges/conditionalLogWindow.h"
#include "UI/gauges/logChannelWindow.h"
#include "UI/help/showHelp.h"
#include "UI/logGraph/graphLog.h"
#include "UI/logGraph/graphLogWindow.h"
#include "UI/logGraph/logCommands.h"
#include "UI/logGraph/pageDialogs.h"
#include "UI/logGraph/presetsMenu.h"
#include "UI/math/mathManager.h"

#include <wx/weakref.h>

namespace {

// Steps in frames for one key; a positive step leads towards the end of the log.
struct ScrollKey {
    int keyCode;
    int frames;
    int framesWithShift;
};
// As many frames as the store can hold, so one step of this size spans the longest log from
// wherever the view stands.
constexpr int wholeLog = eFrameStore::maxFrames;
// Page Up leads 32 frames towards the end and Page Down 32 back, with Shift 128. Home and End do
// the same with and without Shift.
constexpr ScrollKey scrollKeys[] = {
    {WXK_LEFT, -2, -10},           {WXK_RIGHT, 2, 10},
    {WXK_PAGEUP, 32, 128},         {WXK_PAGEDOWN, -32, -128},
    {WXK_END, wholeLog, wholeLog}, {WXK_HOME, -wholeLog, -wholeLog},
};

/// A text of the table, without the tab that it may end in, and the keys of a function behind it.
wxString menuLabel(Text text, std::optional<KeyFunction> function = {}) {
    // The keys behind the tab in the text are dropped, and those of the shortcut table take their
    // place, so the menu shows the keys that runShortcut() answers to. A text without a tab stays
    // whole.
    const wxString label = localizedText(text).BeforeFirst('\t').Trim();
    return function ? label + "\t" + shortcutTable().get(*function).keys.text() : label;
}

/// A frame that is only shown is never written to a file.
bool hasRecording() {
    return frameStore().recordedFrameCount() > 0;
}

// The time comes in units of one frame; the division by logFrameRate turns it into seconds.
wxString timeText(const char* letter, double time) {
    return wxString(letter) + "= " + formatLogTime(time / logFrameRate, 2) + "s";
}

} // namespace

// Whether a tool is possible or switched on is asked through closures, so the list need not be
// built again when the log changes. Saving and exporting want a recorded frame, zooming and
// clearing are content with a shown one. The dialogs get the top-level frame as parent instead of
// this window, which may go away while they are open.
std::vector<ChildTool> eGraphLogWindow::tools() {
    const auto hasFrames = [] { return frameStore().hasFrames(); };
    wxWindow* const frame = wxGetTopLevelParent(this); // outlives every dialog
    return {
        {.label = "Save log", .icon = "save", .run = [=] { saveLog(frame); }, .isPossible = hasRecording},
        {.label = "Open log", .icon = "open", .run = [this] { openLog(false); }},
        {.label = "Append log", .icon = "append", .run = [this] { openLog(true); }},
        {.label = "Export to csv",
         .icon = "exportcsv",
         .run = [this] { exportLog(); },
         .isPossible = hasRecording},
        {},
        {.label = "Zoom In",
         .icon = "zoomIn",
         .run = [this] { m_graph->zoomBy(1); },
         .isPossible = hasFrames},
        {.label = "Zoom Out",
         .icon = "zoomOut",
         .run = [this] { m_graph->zoomBy(-1); },
         .isPossible = hasFrames},
        {.label = "Zoom full out",
         .icon = "zoomFullOut",
         .run = [this] { m_graph->zoomFullOut(); },
         .isPossible = hasFrames},
        {.label = "Zoom extent",
         .icon = "zoomExtent",
         .run = [this] { m_graph->zoomToSelection(); },
         .isPossible = hasFrames},
        {.label = "Clear log", .icon = "clearLog", .run = [=] { clearLog(frame); }, .isPossible = hasFrames},
        {.label = "Pause/Start log",
         .run = [this] { toggleLogging(); },
         .isPossible = hasFrames,
         .changingIcon = [] { return followsDrive() ? "stopLog" : "startLog"; }},
        {},
        {.label = "Logged parameters",
         .icon = "logList",
         .run = [this] { editPageChannels(m_graph->page()); }},
        {.label = "Log presets",
         .icon = "presetList",
         .run = [this] { showPopupMenu(*this, presetsMenu(m_graph->page())); }},
        {},
        {.label = "Channels config",
         .icon = "config",
         .run = [] { editChannelSettings(1, ChannelOffer::allChannels); }},
        {.label = localizedText(Text::mathChannels),
         .icon = "math",
         .run = [=] { showMathChannelManager(frame); }},
        {.label = "Log condition",
         .icon = "condition",
         .run = editConditionalLogging,
         .isOn = [] { return appSettings().getValue(Option::conditionalLoggingEnabled) != 0; }},
        {.label = localizedText(Text::conditionalMarking),
         .icon = "marking",
         .run = [this] { chooseMarking(); },
         .isOn = [this] { return m_graph->markingChannel() != noChannel; }},
        {.label = "Help", .icon = "help", .run = [] { showHelp(ToolHelp::graphLog); }},
        {},
        {.text = [this] { return cursorText() + lengthText(); }},
    };
}

MenuRows eGraphLogWindow::contextMenu(int slot) {
    // A strip has two slots, an even one and the odd one behind it. Slots 4 and 5 both give left =
    // 4, so the menu covers the whole strip whichever half was clicked.
    const int page = m_graph->page(), left = slot / 2 * 2;
    // Settings are looked up in the live map, names in the map of the log that is drawn. The index
    // of a channel can differ between the two, so the results must not be exchanged.
    const auto channelIn = [=](int each) {
        return liveLogMap().getChannelIndex(graphPages().pages[page].channels[each]);
    };
    const eLogMap& log = liveData().logMap();
    // This lambda and nameIn hold references to locals and may be called only while the menu is
    // being built. What a row runs later captures its values by copy.
    const auto drawnIn = [&](int each) {
        return log.getChannelIndex(graphPages().pages[page].channels[each]);
    };
    const auto nameIn = [&](int each) { return menuLabelOf(getChannelName(log, drawnIn(each))); };
    const bool hasSelection = !m_graph->selection().isEmpty();

    // Gets a row for each of the strip's two channels that the live map knows. With neither of
    // them it stays empty, which disables the submenu below.
    MenuRows settings;
    for (const int each : {left, left + 1})
        if (const int channel = channelIn(each); channel != noChannel)
            settings.push_back(
                {nameIn(each), [=] { editChannelSettings(channel, ChannelOffer::allChannels); }});
    const MenuRows zooms{{.label = menuLabel(Text::menuZoomIn, KeyFunction::zoomIn),
                          .run = [this] { m_graph->zoomBy(1); },
                          .icon = "zoomIn"},
                         {.label = menuLabel(Text::menuZoomOut, KeyFunction::zoomOut),
                          .run = [this] { m_graph->zoomBy(-1); },
                          .icon = "zoomOut"},
                         {.label = menuLabel(Text::menuZoomFullOut),
                          .run = [this] { m_graph->zoomFullOut(); },
                          .icon = "zoomFullOut"},
                         {.label = menuLabel(Text::menuZoomExtent, KeyFunction::zoomExtent),
                          .run = [this] { m_graph->zoomToSelection(); },
                          .enabled = hasSelection,
                          .icon = "zoomExtent"}};
    // Both slots are emptied together. Page and slot are copied, so the entry acts on the strip
    // that was clicked. The entry is disabled for the last strip, which keeps the page from
    // becoming empty this way.
    const auto hideStrip = [=] { std::fill_n(&graphPages().pages[page].channels[left], 2, noChannel); };
    const wxString shown = drawnIn(slot) == noChannel ? localizedText(Text::noneInBrackets) : nameIn(slot);

    return {
        {localizedText(Text::setLogChannelPrefix) + shown + ")", [=] { chooseSlotChannel(page, slot); }},
        {.label = menuLabel(Text::setupChannel), .enabled = !settings.empty(), .submenu = settings},
        {.label = menuLabel(Text::changePreset), .submenu = presetsMenu(page)},
        {.label = menuLabel(Text::zoom), .submenu = zooms},
        {menuLabel(Text::restoreHeights), [this] { m_graph->resetStripWeights(); }},
        {menuLabel(Text::menuCropToSelection), [this] { cropLog(); }, hasSelection},
        {menuLabel(Text::menuChangeLineStyle, KeyFunction::toggleLineStyle),
         [this] { m_graph->cycleDrawMode(); }},
        {menuLabel(Text::hide), hideStrip, m_graph->strips().size() > 1},
        {.label = menuLabel(Text::menuCreateDynoGraph),
         .run =
             [this, frames = m_graph->selection()] {
                 // The selection was copied when the menu was built, so the dyno graph gets the
                 // frames marked then. Whether the log may be used is asked only when the entry
                 // runs.
                 if (mayUseLog(wxGetTopLevelParent(this)))
                     createDynoGraph(frames.firstFrame(), frames.endFrame());
             },
         .enabled = hasSelection,
         .icon = "dyno"},
        {localizedText(Text::mathChannels) + "...",
         [this] { showMathChannelManager(wxGetTopLevelParent(this)); }},
    };
}

void eGraphLogWindow::onKey(wxKeyEvent& event) {
    // The shortcut table goes first: a fixed key is tried only when no shortcut has taken the
    // event. A key that neither wants is skipped, so that wxWidgets passes it on.
    event.Skip(!runShortcut(event) && !runFixedKey(event));
}

// True when the key was used. Zooming to the extent without a selection counts as unused, so the
// key still gets its chance in runFixedKey().
bool eGraphLogWindow::runShortcut(const wxKeyEvent& event) {
    const auto is = [keys = keysOf(event)](KeyFunction function) {
        return shortcutTable().matches(function, keys);
    };
    if (is(KeyFunction::toggleLog))
        toggleLogging();
    else if (is(KeyFunction::zoomIn))
        m_graph->zoomBy(1);
    else if (is(KeyFunction::zoomOut))
        m_graph->zoomBy(-1);
    else if (is(KeyFunction::zoomExtent) && !m_graph->selection().isEmpty())
        m_graph->zoomToSelection();
    else if (is(KeyFunction::toggleLineStyle))
        m_graph->cycleDrawMode();
    else
        return false;
    return true;
}

// The order of the branches matters, since several of them look at the same key with different
// modifiers. True means that the key was used.
bool eGraphLogWindow::runFixedKey(const wxKeyEvent& event) {
    const int key = event.GetKeyCode(), pages = m_tabs->tabCount();
    const auto isPlain = [&](int wanted) { return key == wanted && !event.HasAnyModifiers(); };
    const auto* scroll = std::ranges::find(scrollKeys, key, &ScrollKey::keyCode);
    // Has to stand before the scroll keys, whose table holds both arrows and does not ask for
    // Ctrl.
    if (event.ControlDown() && (key == WXK_LEFT || key == WXK_RIGHT)) {
        // Adding pages - 1 steps back without a negative remainder. With 10 tabs, left from tab 0
        // gives (0 + 9) % 10 = 9, and right from tab 9 gives 10 % 10 = 0.
        m_tabs->selectTab((m_graph->page() + (key == WXK_LEFT ? pages - 1 : 1)) % pages);
    } else if (scroll != std::end(scrollKeys)) {
        m_graph->scrollBy(event.ShiftDown() ? scroll->framesWithShift : scroll->frames);
    } else if (key == WXK_DOWN && event.AltDown()) {
        // Has to precede the next branch, which takes the down key with whatever modifier.
        m_graph->zoomFullOut();
    } else if (key == WXK_UP || key == WXK_DOWN) {
        m_graph->zoomBy(key == WXK_UP ? 1 : -1);
    } else if (key >= '0' && key <= '9' && isPlain(key)) {
        // The keys follow their order on the keyboard: 1 gives tab 0, 9 gives tab 8 and 0 gives
        // tab 9.
        m_tabs->selectTab(key == '0' ? 9 : key - '1');
    } else if (isPlain('C')) {
        frameRecorder().clearLog();
        // C leaves a fresh log running. The check is needed because toggling a log that runs would
        // stop it.
        if (!frameRecorder().isLogRunning()) toggleLogging();
    } else if (key == 'X' && event.GetModifiers() == wxMOD_CONTROL) {
        // Unlike C, this does not start a log that stands still.
        frameRecorder().clearLog();
    } else if (isPlain('O')) {
        openLog(false);
    } else if (isPlain('S')) {
        // Without a recording nothing happens, but the key still counts as used.
        if (hasRecording()) saveLog(wxGetTopLevelParent(this));
    } else if (isPlain(WXK_F4)) {
        editPageChannels(m_graph->page());
    } else {
        return false;
    }
    return true;
}

wxString eGraphLogWindow::cursorText() const {
    LogTimes& times = liveData().times;
    // A selection takes precedence over the mouse: S is the time of its earlier edge, C that of
    // the cursor. Without either, dashes take the place of the time.
    if (!m_graph->selection().isEmpty()) return timeText("S", times.at(m_graph->selection().earlier()));
    const std::optional<double> cursor = m_graph->cursorPosition();
    return cursor ? timeText("C", times.at(*cursor)) : wxString("C= --");
}

// The length is the difference of the times at both edges, not a count of frames. It brings its
// own line feed, because the tool puts it directly behind cursorText().
wxString eGraphLogWindow::lengthText() const {
    const LogSelection& selection = m_graph->selection();
    LogTimes& times = liveData().times;
    return selection.isEmpty()
               ? wxString()
               : "\n" + timeText("L", times.at(selection.later()) - times.at(selection.earlier()));
}

// An opened log hides the drive even while the recorder runs, so both conditions are needed. The
// icon of the pause tool depends on this.
bool eGraphLogWindow::followsDrive() {
    return frameRecorder().isLogRunning() && !liveData().isLogOpened();
}

/// Beside an opened log the drive goes on, and starting means to see it again.
void eGraphLogWindow::toggleLogging() {
    // Both conditions are needed: an opened log without frames set aside leaves nothing to return
    // to, and then the recorder is simply toggled.
    if (liveData().isLogOpened() && liveData().aside.hasFrames()) {
        liveData().closeLog();
        frameRecorder().restartLogging();
    } else {
        frameRecorder().toggleLogging();
    }
    update();
}

void eGraphLogWindow::openLog(bool append) {
    const wxWeakRef<eGraphLog> graph = m_graph; // another layout may be loaded behind a dialog
    // The weak reference is null once the graph has been destroyed, so it is asked after the
    // dialog has closed. The view jumps to the newest frames only if the log was really opened.
    if (::openLog(wxGetTopLevelParent(this), append) && graph) graph->follow(true);
}

void eGraphLogWindow::exportLog() {
    // The channels of the page on show are copied in the order of their slots. The selection goes
    // along even when it is empty.
    const GraphPages::Channels& channels = graphPages().pages[m_graph->page()].channels;
    const LogSelection& selection = m_graph->selection();
    ::exportLog(wxGetTopLevelParent(this), {.channels = std::vector(channels.begin(), channels.end()),
                                            .selectionStart = selection.firstFrame(),
                                            .selectionEnd = selection.endFrame()});
}

void eGraphLogWindow::cropLog() {
    const int first = m_graph->selection().firstFrame();
    // The end is held one below the stored count. Of 1000 frames, a selection from 100 to 1000
    // gives min(1000, 999) - 100 = 899 frames, one from 100 to 200 gives 100.
    const int count = std::min(m_graph->selection().endFrame(), frameStore().storedFrameCount() - 1) - first;
    if (count <= 0) return;
    // Start and count had to be read before this call. Afterwards the cut piece is the log, and
    // its frames count from 0.
    liveData().openLog(first, count);
    // Goes before select(): it tells the viewport the new frame count and drops the selection of a
    // replaced log, which would otherwise wipe out the new one.
    m_graph->follow(true);
    m_graph->select({0, double(count)});
    m_graph->zoomToSelection();
}

void eGraphLogWindow::chooseMarking() {
    const wxWeakRef<eGraphLog> graph = m_graph;
    const auto id = chooseChannelId(graph->markingChannel(), ChannelOffer::frameAndMathChannels);
    // No id means that nothing was chosen, and the marking stays as it was. The graph may have
    // gone while the dialog was open.
    if (id && graph) graph->setMarkingChannel(*id);
}
