/*
 * Keeps the child windows in step with a model that knows which window is on which desktop and
 * where. Windows register themselves with the model; switching tabs lets it show another desktop,
 * after which the area restacks the windows and activates the one last used there. A timer drives
 * the updates between attachTreeView and detachTreeView. attach has to come first, as the other
 * methods use the area and the tab bar without testing them.
 */
#include "UI/desktops/childrenManager.h"

#include "Application/desktops/windowKinds.h"
#include "Foundation/helpers/trace.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/childFrame.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/desktopsHost.h"
#include "UI/desktops/tabbedView.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/typedEntry.h"

#include <wx/scopeguard.h>
#include <wx/wupdlock.h>

#include <algorithm>

namespace {

constexpr int beatsOfSlowWindows = 3;

eChildFrame* frameOf(DesktopWindow* window) {
    // The cast holds because registerChild puts eChildFrame objects into the model. A null pointer
    // stays null.
    return static_cast<eChildFrame*>(window);
}

} // namespace

eChildrenManager::eChildrenManager(DesktopsHost& host) : m_host(host), m_tabKey(*this, host) {}

void eChildrenManager::attach(MdiArea& area, eTabbedView& bar) {
    m_area = &area;
    m_bar = &bar;
    bar.setOwner(this);
}

void eChildrenManager::attachTreeView(wxWindow* explorer) {
    explorer->Bind(wxEVT_CHAR_HOOK, &TabKeySwitch::onCharHookTreeView, &m_tabKey);
    m_stopped = false;
    m_timer.start();
}

void eChildrenManager::detachTreeView() {
    // From here on isClosing is true, until attachTreeView is called again.
    m_stopped = true;
    m_timer.stop();
}

void eChildrenManager::registerChild(eChildFrame* child) {
    child->Bind(wxEVT_CHAR_HOOK, &TabKeySwitch::onCharHookChild, &m_tabKey);
    m_model.add(child);
}

void eChildrenManager::unregisterChild(eChildFrame* child) {
    m_model.remove(child);
}

int eChildrenManager::desktopCountOf(const eChildFrame* child) const {
    return m_model.desktopCountOf(child);
}

bool eChildrenManager::isChildOnActiveDesktop(const eChildFrame* child) const {
    return m_model.isOnActiveDesktop(child);
}

void eChildrenManager::bringToFront(eChildFrame* child) {
    if (child->IsShown()) {
        m_area->activate(child);
    } else {
        // A hidden window joins the active desktop before it appears, so that the model already
        // counts it there.
        m_model.addToActiveDesktop(child);
        child->appear();
    }
    child->offerFirstValue();
}

void eChildrenManager::removeFromActiveDesktop(eChildFrame* child) {
    // If a typed entry holds the user back, the window stays where it is.
    if (!leaveTypedEntries(*child)) return;
    m_model.removeFromActiveDesktop(child);
    m_area->onHidden(child);
    m_area->fitScrollBars();
}

bool eChildrenManager::isClosing() const {
    return m_stopped || m_closingAll || m_host.isClosing();
}

void eChildrenManager::closeAllChildren(bool now) {
    forgetTypedEntries(*m_area);
    wxWindow* const focus = wxWindow::FindFocus();
    const bool isInPanel =
        focus && !m_area->IsDescendant(focus) && wxGetTopLevelParent(focus) == wxGetTopLevelParent(m_area);
    // The name is left as it was when the keyboard is in a panel of the same top-level window but
    // outside the area, or when no window is active.
    if (const eChildFrame* active = m_area->activeChild(); active && !isInPanel)
        m_activeBefore = savedNameOf(*active);
    m_closingAll = true;
    // Resets the flag on every way out. While it is set, isClosing is true, so no close handler
    // can bring up the question about a locked desktop.
    wxON_BLOCK_EXIT_SET(m_closingAll, false);
    const wxWindowUpdateLocker lock(m_area);
    // Works on a copy, since the area's own list may change as windows go.
    for (eChildFrame* child : std::vector(m_area->children())) {
        if (now) {
            delete child;
        } else {
            child->Close();
            child->Destroy(); // whatever its close handler thinks of it
        }
    }
}

bool eChildrenManager::switchChild(Direction direction) {
    const eChildFrame* current = m_area->activeChild();
    if (!current) {
        traceText("no activeChild\n");
        return false;
    }
    std::vector<eChildFrame*> others = m_area->shownChildren();
    std::erase(others, current);
    std::vector<PixelRect> places;
    for (const eChildFrame* other : others)
        places.push_back(other->place());
    // places has the same order as others, so the index found fits both. A negative one means that
    // no window lies in that direction.
    const int next = neighbourWindow(current->place(), places, direction);
    if (next < 0) return false;
    m_area->activate(others[next]);
    return true;
}

bool eChildrenManager::canLeaveTab() {
    return leaveTypedEntries(*m_area);
}

void eChildrenManager::setActiveTab(int desktop, bool store) {
    // With store the arrangement on the screen is saved before the switch, and the desktop is
    // shown without a rebuild. Without it nothing is saved and the desktop is rebuilt.
    if (store) m_model.store();
    showDesktop(desktop, !store);
}

void eChildrenManager::showDesktop(int desktop, bool rebuild) {
    placeWindows(desktop, rebuild);
    m_area->activate(frameOf(m_model.lastActive(desktop)));
}

void eChildrenManager::placeWindows(int desktop, bool rebuild) {
    const wxWindowUpdateLocker lock(m_area);
    // Scrolled back first, so that the windows are placed from the area's origin and not from a
    // shifted one.
    m_area->Scroll(0, 0);
    m_model.show(desktop, rebuild);
    m_area->restack();
    m_area->fitScrollBars();
}

void eChildrenManager::showEnlarged(bool isFullScreen) {
    const eScreenInfo normal = m_host.maximizedMdiArea();
    const wxSize area = m_area->GetSize();
    DesktopLayout::Enlargement enlargement;
    // A normal area of 1200 by 800 shown on 1920 by 1080 gives these two sizes as kept and shown.
    // Outside full screen, or with invalid sizes, the enlargement stays empty.
    if (isFullScreen && DesktopLayout::screenInfoValid(normal))
        enlargement = {.kept = {0, 0, normal.workspaceWidth, normal.workspaceHeight},
                       .shown = {0, 0, area.x, area.y}};
    if (enlargement == m_area->enlargement) return;
    // The places are stored while the old enlargement still applies to them, and only then is the
    // new one set.
    m_model.store();
    m_area->enlargement = enlargement;
    placeWindows(getActiveDesktop(), false);
}

void eChildrenManager::onTabRemoved(int index) {
    // Compared before removeDesktop, which may change the number of the active desktop. A desktop
    // that is gone must not be stored, hence the false below.
    const bool wasShown = index == getActiveDesktop();
    m_model.removeDesktop(index, m_bar->tabCount());
    if (wasShown) setActiveTab(getActiveDesktop(), false);
}

bool eChildrenManager::isActiveDesktopLocked() const {
    const int desktop = getActiveDesktop();
    // The number is checked against the tabs before one is read. While windows are closing or a
    // layout loads, no desktop counts as locked.
    return !isClosing() && !m_loading && desktop < m_bar->tabCount() && m_bar->tab(desktop).locked;
}

bool eChildrenManager::confirmDesktopUnlocked(const eChildFrame* child) {
    if (isClosing()) return false;
    // A window that is already on the desktop needs no permission. Without a window the question
    // concerns the desktop itself and is asked if it is locked.
    if (!isActiveDesktopLocked() || (child && isChildOnActiveDesktop(child))) return true;
    const int desktop = getActiveDesktop();
    const bool unlocks =
        confirm(wxGetTopLevelParent(m_area),
                {.text = Text::askUnlockDesktop, .caption = Text::desktopLocked, .isHarmless = true});
    // While the question stood there, another layout may have been opened.
    if (!unlocks || desktop != getActiveDesktop() || !isActiveDesktopLocked()) return false;
    m_bar->setLocked(desktop, false);
    return true;
}

void eChildrenManager::updateAllChildren() {
    for (eChildFrame* child : m_area->children())
        child->markStale();
}

void eChildrenManager::tick() {
    // Slow windows take part in beats 0, 3, 6 and so on, and in each beat while the timer is
    // resting.
    const bool slowToo = m_timer.beat() % beatsOfSlowWindows == 0 || m_timer.isResting();
    for (eChildFrame* child : m_area->shownChildren()) {
        const auto& children = m_area->children(); // an update may close windows
        // Only the pointer is compared, so a window destroyed by an earlier update in this loop is
        // passed over without being touched.
        if (std::ranges::find(children, child) == children.end()) continue;
        if (slowToo || child->needsFastUpdate()) child->update();
    }
}

void eChildrenManager::showLiveFrame() {
    for (eChildFrame* child : m_area->shownChildren())
        child->showLiveFrame();
}

void eChildrenManager::changeStates(eChildKind kind, const std::function<void(eChildState&)>& change) {
    const auto changeAll = [&](std::vector<eDesktopEntry>& entries) {
        for (eDesktopEntry& entry : entries)
            change(entry.state);
    };
    for (DesktopModel::Record& record : m_model.records()) {
        eChildFrame* const child = frameOf(record.window);
        if (child->kind() != kind) continue;
        changeAll(record.entries);
        eChildState shown;
        // The open window has a state of its own besides the entries of its desktops, so it is
        // read, changed and set back as well.
        child->getState(shown);
        change(shown);
        child->setState(shown);
    }
    // Saved windows that are not open have no frame to ask for its kind, so they are matched by
    // the kind's word.
    for (SavedWindow& window : m_model.absentWindows())
        if (window.name == windowKind(kind).word) changeAll(window.entries);
}
