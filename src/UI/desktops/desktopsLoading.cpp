// How the children manager reads and writes layout files.
#include "Application/desktops/sharedChannels.h"
#include "Application/desktops/windowKinds.h"
#include "Application/liveData/liveData.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/childFrame.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/childrenManager.h"
#include "UI/desktops/desktopsHost.h"
#include "UI/desktops/tabbedView.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/typedEntry.h"

#include <wx/filename.h>
#include <wx/log.h>
#include <wx/scopeguard.h>
#include <wx/utils.h>
#include <wx/wupdlock.h>

#include <algorithm>

// A call that comes during a running load only leaves its path and returns; the loop of the outer
// call serves it. There is room for one path, so when B and then C are asked for while A loads,
// only C follows.
void eChildrenManager::loadDesktops(const wxString& path) {
    if (m_stopped) return;
    m_waitingLoad = path;
    if (m_loadRunning) return;

    m_loadRunning = true;
    wxON_BLOCK_EXIT_SET(m_loadRunning, false);
    while (m_waitingLoad && !m_stopped) {
        const wxString next = *m_waitingLoad;
        // Emptied before the load starts, so that a path found here later on is a newer request.
        // `loadDesktopsNow` relies on this after its question.
        m_waitingLoad.reset();
        loadDesktopsNow(next);
    }
}

// What can refuse a layout comes first: the file is read and the question asked while the old
// windows are still open. Only then are they closed and the tabs, graph pages and channel groups
// replaced. A missing file is different: it closes the windows as well.
void eChildrenManager::loadDesktopsNow(const wxString& path) {
    if (!wxFileExists(path)) {
        closeAllChildren(false);
        wxLogInfo("Desktops file %s not found! ", path);
        return;
    }
    const std::unique_ptr<wxXmlDocument> document = loadXmlFile(path);
    std::optional<SavedDesktops> desktops;
    if (document)
        desktops = readDesktops(*document, [](int index) { return liveLogMap().getChannelId(index); });
    if (!desktops) {
        // Remembered for `saveDesktops`, which would otherwise write over the file that the user
        // may still want to rescue.
        m_unreadableFile = path;
        showWarning(
            wxGetTopLevelParent(m_area),
            wxString::Format("The desktops cannot be read from\n%s\n\nThe windows stay as they are.", path),
            Text::warningExclaimed);
        return;
    }

    const bool adjusts = shouldAdjust(desktops->screen, m_host.maximizedMdiArea());
    // While the question was on the screen, another load may have been asked for or the work
    // ended. This layout then gives way before it has closed anything.
    if (m_waitingLoad || m_stopped) return;
    closeAllChildren(false);
    if (!desktops->hasWindows) return;

    // The user stays on the tab with the same number if the file has it: with 3 tabs, an active 5
    // becomes 2. The clamp needs at least one tab.
    m_model.setActiveDesktop(std::clamp(getActiveDesktop(), 0, static_cast<int>(desktops->tabs.size()) - 1));
    m_bar->loadTabs(desktops->tabs, getActiveDesktop());
    graphPages() = desktops->pages;
    // A group that the file does not hold keeps its present channels.
    for (size_t i = 0; i < customLogGroups().size(); ++i)
        if (desktops->customLogGroups[i]) customLogGroups()[i] = *desktops->customLogGroups[i];

    const wxBusyCursor busy;
    const wxWindowUpdateLocker lock(m_area);
    m_loading = true;
    wxON_BLOCK_EXIT_SET(m_loading, false);
    openWindows(desktops->windows);
    // Needs the opened windows, which tell whether they keep their size, and must precede
    // `showDesktop`, which is to use the new places. The area is asked for again because
    // `makeRoomForDesktops` may have changed it since the question.
    if (adjusts) rescale(desktops->screen, m_host.maximizedMdiArea());
    showDesktop(getActiveDesktop(), false);
    m_model.findTopLeftWindows();
    reactivate();
    forgetTypedEntries(*m_area); // what is typed on was meant for other values
    updateAllChildren();
    wxLogMessage("Load desktops finished");
}

void eChildrenManager::openWindows(std::vector<SavedWindow>& windows) {
    std::vector<SavedWindow>& absent = m_model.absentWindows();
    absent.clear();
    for (SavedWindow& saved : windows) {
        // The number of children tells a new window from one that was found open, as the host
        // returns both alike. For a window named twice, the entries of the first mention stay.
        const size_t openBefore = m_area->children().size();
        eChildFrame* window = m_host.openWindowByName(saved.name, saved.key);
        if (!window)
            absent.push_back(std::move(saved));
        else if (m_area->children().size() > openBefore) // else the file names it twice
            m_model.replaceEntries(window, std::move(saved.entries));
    }
}

/// The keyboard stays where the user has it.
void eChildrenManager::reactivate() {
    // Names and keys are compared because the windows themselves are new objects. Taking the pair
    // out makes it serve for one load only; without a match nothing is activated here.
    const auto before = std::exchange(m_activeBefore, {});
    for (eChildFrame* child : m_area->shownChildren())
        if (savedNameOf(*child) == before) return m_area->activate(child);
}

bool eChildrenManager::shouldAdjust(const eScreenInfo& saved, const eScreenInfo& current) {
    if (!DesktopLayout::needsRescale(saved, current)) return false;
    const wxString question = localizedText(Text::askAdjustDesktops, saved.screenWidth, saved.screenHeight,
                                            current.screenWidth, current.screenHeight);
    // The text holds both screen sizes and so serves as the key to the last answer. The same pair
    // again in a row gets that answer without a question; a different pair replaces it, and the
    // first would then be asked about anew.
    if (std::exchange(m_screenQuestion, question) == question) return m_adjustsToScreen;
    m_adjustsToScreen = confirm(wxGetTopLevelParent(m_area), {.text = question,
                                                              .caption = Text::desktopResolution,
                                                              .preset = Answer::yes,
                                                              .yesLabel = Text::adjustDesktops,
                                                              .noLabel = Text::loadDesktopsAsTheyAre,
                                                              .isHarmless = true});
    if (m_adjustsToScreen) m_host.makeRoomForDesktops(saved.screenWidth > current.screenWidth);
    return m_adjustsToScreen;
}

// Puts absent and open windows into one list, so that all are fitted in one go, and then hands the
// results back by position. With 2 absent windows, record 0 is at index 2. The records must
// therefore keep their order and number in between.
void eChildrenManager::rescale(const eScreenInfo& before, const eScreenInfo& now) {
    std::vector<SavedWindow> windows = m_model.absentWindows();
    const std::size_t absent = windows.size();
    const auto frameOf = [](const DesktopModel::Record& record) {
        return static_cast<const eChildFrame*>(record.window);
    };
    for (const DesktopModel::Record& record : m_model.records())
        windows.push_back({.entries = record.entries, .keepsSize = frameOf(record)->keepsSize()});
    DesktopLayout::rescale(windows, before, now);
    for (std::size_t i = 0; i < m_model.records().size(); ++i) {
        DesktopModel::Record& record = m_model.records()[i];
        std::vector<eDesktopEntry>& entries = windows[absent + i].entries;
        // Each view is fitted while the record still has the old place, as `fitState` takes both
        // the old and the new one.
        for (std::size_t j = 0; j < entries.size(); ++j)
            frameOf(record)->fitState(entries[j].state, record.entries[j].place, entries[j].place);
        record.entries = std::move(entries);
    }
    // Cuts off the open windows, whose entries have been moved away, and leaves the absent ones
    // with their new places.
    windows.resize(absent);
    m_model.absentWindows() = std::move(windows);
}

/// Name and key.
std::pair<wxString, wxString> eChildrenManager::savedNameOf(const eChildFrame& child) {
    // A window without an item name goes by the word for its kind. Saving and `reactivate` both
    // use this pair, so it has to come out the same for a window opened again.
    const ChildSource& source = child.source();
    return {source.itemName.empty() ? wxString(windowKind(source.kind).word) : source.itemName, source.key};
}

SavedDesktops eChildrenManager::currentDesktops() const {
    SavedDesktops desktops{.screen = m_host.maximizedMdiArea(),
                           .windows = {},
                           .tabs = m_bar->tabs(),
                           .pages = graphPages(),
                           .customLogGroups = {}};
    // Windows are opened in the order of the file, so they overlap again as they do now.
    for (const eChildFrame* child : m_area->stack()) {
        const auto [name, key] = savedNameOf(*child);
        const std::vector<eDesktopEntry>& entries = m_model.entriesOf(child);
        if (!name.empty() && !entries.empty()) desktops.windows.push_back({name, key, entries});
    }
    // Windows that could not be opened are written back, so that saving does not lose them. One
    // opened since then under the same name and key counts instead. As the list grows on the way,
    // an absent window that is there twice is written once.
    for (const SavedWindow& absent : m_model.absentWindows()) {
        const bool openedSince = std::ranges::any_of(desktops.windows, [&](const SavedWindow& open) {
            return open.name == absent.name && open.key == absent.key;
        });
        if (!openedSince && !absent.entries.empty()) desktops.windows.push_back(absent);
    }
    std::ranges::copy(customLogGroups(), desktops.customLogGroups.begin());
    return desktops;
}

Result<void> eChildrenManager::saveDesktops(const wxString& path) {
    // Comes first because `currentDesktops` takes the entries from the model.
    m_model.store();
    ensureFolder(wxFileName(path).GetPath()); // when it fails, so does the file
    // Only saving to the very path that could not be read sets the old file aside, and only once;
    // saving elsewhere leaves it alone.
    if (path == m_unreadableFile) {
        setAsideUnreadableFile(path);
        m_unreadableFile.clear();
    }
    return writeXmlFile(path, writeDesktops(currentDesktops()));
}
