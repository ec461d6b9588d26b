/*
 * Keeps the tabs of a bar, their order and their momentary positions, and turns mouse input and
 * elapsed time into changes of these. Each tab has a resting place, index × tab width, and a
 * position `x` that `advance` lets slide there; scrolling likewise follows `m_scrollTarget` with
 * `m_scroll`. Mouse methods mostly set targets and press state, and `dragTab` ties the dragged tab
 * to the mouse. Changes to the list end a press or carry its index along, and the owner is told
 * after the list has changed.
 */
#include "Application/desktops/tabStrip.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int firstRepeat = 350, nextRepeat = 140; ///< milliseconds, of an arrow button held down
constexpr int edgeScrollTime = 200;                ///< milliseconds for one tab
constexpr double slideTime = 45;                   ///< milliseconds until a third of the way is left
constexpr double arrived = 0.5;                    ///< pixels

// Covers a share of the remaining way, which alone would never quite arrive. The snap at the end
// makes the values equal, and `isMoving` relies on that.
void slide(double& place, double target, double part) {
    place += part * (target - place);
    if (std::abs(target - place) < arrived) place = target;
}

} // namespace

// Starts without tabs. `loadTabs` or `addNewTab` has to come before calls that use the active tab,
// such as `renameActiveTab`, which does not check the index.
TabStrip::TabStrip(const wxString& newTabPrefix, double scale)
    : m_newTabPrefix(newTabPrefix), m_scale(scale), m_tabWidth(static_cast<int>(scale * 84)),
      m_tabHeight(static_cast<int>(scale * 18 + 0.5)) {}

std::vector<DesktopTab> TabStrip::tabs() const {
    std::vector<DesktopTab> result;
    for (const Tab& tab : m_tabs)
        result.push_back(tab.label);
    return result;
}

void TabStrip::addNewTab() {
    if (count() >= maxDesktops) return;
    endPress();
    wxString name;
    // Tries numbers from 1 up, so gaps are filled: beside "1" and "3" the new tab becomes "2".
    for (int number = 1; name.empty(); ++number) {
        const wxString candidate = wxString::Format("%s %d", m_newTabPrefix, number);
        if (std::ranges::none_of(m_tabs, [&](const Tab& tab) { return tab.label.name == candidate; }))
            name = candidate;
    }
    m_tabs.push_back({{name}, static_cast<double>(count()) * m_tabWidth});
    ++m_revision;
    // The owner hears of the insertion before the selection, so that it knows the index when
    // `setActiveTab` arrives. If it refuses to leave the active tab, the new one stays but is not
    // selected.
    if (m_owner) m_owner->onTabInserted(count() - 1);
    selectTab(count() - 1);
}

void TabStrip::deleteTab(int index) {
    if (count() < 2 || !isTab(index)) return;
    // The owner is asked only about the active tab, and before anything changes. The last
    // remaining tab is never deleted.
    if (index == m_active && m_owner && !m_owner->canLeaveTab()) return;
    endPress();
    m_tabs.erase(m_tabs.begin() + index);
    ++m_revision;
    // Tabs behind the deleted one move down: with 3 active, deleting 1 makes it 2. If the active
    // tab itself goes, its index now means the next tab, or after the clamp the new last one.
    if (index < m_active) --m_active;
    m_active = std::min(m_active, count() - 1);
    m_hoveredTab = -1;
    if (m_owner) m_owner->onTabRemoved(index);
    m_scroll = std::clamp<double>(m_scroll, 0, maxScroll());
    ensureTabVisible(m_active, true);
}

void TabStrip::moveTab(int from, int to) {
    if (from == to || !isTab(from) || !isTab(to)) return;
    // The position `x` travels with the tab, so nothing jumps here: the tabs keep their places on
    // the screen until `advance` slides them to their new slots.
    const Tab moved = m_tabs[from];
    m_tabs.erase(m_tabs.begin() + from);
    m_tabs.insert(m_tabs.begin() + to, moved);
    ++m_revision;
    // The active, hovered and pressed tab must stay the same tabs under new indexes. A drag
    // depends on it, as `dragTab` calls this in the middle of a press; -1 is left alone.
    for (int* index : {&m_active, &m_hoveredTab, &m_pressed})
        if (*index >= 0) *index = indexAfterMove(*index, from, to);
    if (m_owner) m_owner->onTabMoved(from, to);
    if (m_pressed < 0) ensureTabVisible(m_active, true);
}

void TabStrip::selectTab(int index) {
    if (!isTab(index)) return;
    if (index != m_active) {
        if (m_owner && !m_owner->canLeaveTab()) return;
        m_active = index;
        if (m_owner) m_owner->setActiveTab(index, true);
    }
    // During a press the strip is not scrolled, so the tab stays under the mouse.
    if (!isPressed()) ensureTabVisible(index, true);
}

void TabStrip::renameActiveTab(const wxString& name) {
    m_tabs[m_active].label.name = name;
    ++m_revision;
    if (m_owner) m_owner->onTabRenamed(m_active, name);
}

void TabStrip::setLocked(int index, bool locked) {
    if (!isTab(index)) return;
    m_tabs[index].label.locked = locked;
    ++m_revision;
}

void TabStrip::loadTabs(const std::vector<DesktopTab>& tabs, int active) {
    endPress();
    m_tabs.clear();
    for (const DesktopTab& tab : tabs)
        if (count() < maxDesktops) m_tabs.push_back({tab, static_cast<double>(count()) * m_tabWidth});
    // The strip must not be empty, since the clamp below needs at least one index.
    if (m_tabs.empty()) m_tabs.push_back({{m_newTabPrefix + " 1"}, 0});
    ++m_revision;
    m_active = std::clamp(active, 0, count() - 1);
    m_hoveredTab = -1;
    m_scroll = m_scrollTarget = 0;
    ensureTabVisible(m_active, false);
}

void TabStrip::resize(int width, int height) {
    m_width = std::max(width, 0);
    m_height = std::max(height, 0);
    m_scroll = std::clamp<double>(m_scroll, 0, maxScroll());
    m_scrollTarget = std::clamp<double>(m_scrollTarget, 0, maxScroll());
    // Shows the active tab at once, without sliding. During a drag the tab is placed anew instead,
    // because the width of the arrows and the scroll range may have changed.
    if (!isPressed())
        ensureTabVisible(m_active, false);
    else if (m_dragging)
        dragTab();
}

int TabStrip::arrowWidth() const {
    // Zero also means that there are no arrows. Four tabs of 84 need 336 pixels; in a bar of 300
    // at scale 1 two arrows of 22 appear, which leaves 256 for the strip and 80 to scroll.
    if (m_tabWidth * count() <= m_width) return 0;
    return std::min(std::max(static_cast<int>(m_scale * 22 + 0.5), 1), m_width / 3);
}

int TabStrip::maxScroll() const {
    return std::max(m_tabWidth * count() - stripWidth(), 0);
}

int TabStrip::scrolled(double x) const {
    // The scroll is rounded on its own, so all tabs shift by the same whole number of pixels and
    // their gaps do not flicker.
    return arrowWidth() + static_cast<int>(std::lround(x)) - static_cast<int>(std::lround(m_scroll));
}

bool TabStrip::canScroll(int direction) const {
    // Asks the target, whereas `showsArrow` asks what is visible now. While the strip slides to
    // its end, the arrow can still show although there is nothing more to scroll.
    return direction < 0 ? m_scrollTarget > 0 : m_scrollTarget < maxScroll();
}

bool TabStrip::showsArrow(int direction) const {
    if (arrowWidth() == 0) return false;
    return direction < 0 ? std::lround(m_scroll) > 0 : std::lround(m_scroll) < maxScroll();
}

int TabStrip::arrowAt(int x, int y) const {
    if (!isInside(x, y) || arrowWidth() == 0) return 0;
    if (x < arrowWidth()) return showsArrow(-1) ? -1 : 0;
    return x >= m_width - arrowWidth() && showsArrow(1) ? 1 : 0;
}

int TabStrip::tabAt(int x, int y) const {
    if (!isInside(x, y) || x < arrowWidth() || x >= m_width - arrowWidth()) return -1;
    const double place = x - arrowWidth() + m_scroll;
    const auto covers = [&](int index) {
        return m_tabs[index].x <= place && place < m_tabs[index].x + m_tabWidth;
    };
    if (covers(m_active)) return m_active; // it is painted above the others while they slide
    for (int i = count() - 1; i >= 0; --i)
        if (covers(i)) return i;
    return -1;
}

void TabStrip::scrollBy(double distance) {
    m_scrollTarget = std::clamp<double>(m_scrollTarget + distance, 0, maxScroll());
    // Other tabs will pass under the mouse, so the old hover no longer holds.
    m_hoveredTab = -1;
}

void TabStrip::ensureTabVisible(int index, bool animate) {
    // Reckons with the resting place, not with `x`, which may still be sliding. With a strip of
    // 256, tab 3 spans 252 to 336, so a target of 0 becomes 80.
    const double left = index * m_tabWidth;
    if (m_scrollTarget > left || stripWidth() < m_tabWidth)
        m_scrollTarget = left;
    else if (left + m_tabWidth > m_scrollTarget + stripWidth())
        m_scrollTarget = left + m_tabWidth - stripWidth();
    m_scrollTarget = std::clamp<double>(m_scrollTarget, 0, maxScroll());
    if (!animate) m_scroll = m_scrollTarget;
}

void TabStrip::press(int x, int y) {
    endPress();
    m_mouseX = x;
    m_mouseY = y;
    if (const int arrow = arrowAt(x, y)) {
        if (!canScroll(arrow)) return;
        m_repeatDirection = arrow;
        m_untilRepeat = firstRepeat;
        scrollBy(arrow * m_tabWidth);
    } else if (const int tab = tabAt(x, y); tab >= 0) {
        // Set before `selectTab`, so that the press is already known there and the strip does not
        // scroll away.
        m_pressed = tab;
        m_pressX = x;
        m_grabOffset = x - arrowWidth() + m_scroll - m_tabs[tab].x;
        selectTab(tab);
    }
}

void TabStrip::moveMouse(int x, int y, bool buttonDown, int dragThreshold) {
    m_mouseX = x;
    m_mouseY = y;
    // A button that came up unnoticed, for example outside the window, ends the press here.
    if (!buttonDown) endPress();
    // At least one pixel, or a threshold of 0 would turn each click into a drag.
    if (m_pressed >= 0 && std::abs(x - m_pressX) >= std::max(dragThreshold, 1)) m_dragging = true;
    if (m_dragging) dragTab();
    m_hoveredTab = m_dragging ? -1 : tabAt(x, y);
    m_hoveredArrow = arrowAt(x, y);
}

void TabStrip::endPress() {
    m_repeatDirection = 0;
    m_pressed = -1;
    // With `m_dragging` cleared, `draggedTab` answers -1 and `advance` slides the released tab
    // into its slot.
    if (std::exchange(m_dragging, false)) ensureTabVisible(m_active, true);
}

void TabStrip::leave() {
    m_hoveredTab = -1;
    m_hoveredArrow = 0;
}

void TabStrip::wheel(int rotation) {
    if (rotation != 0) scrollBy(rotation > 0 ? -m_tabWidth : m_tabWidth);
}

// Needs a pressed tab. Its place follows the mouse within the strip, and it changes slots once its
// middle passes a border: at width 84, x 41 is still slot 0 and x 42 is slot 1.
void TabStrip::dragTab() {
    const double last = (count() - 1) * m_tabWidth;
    const double x = std::clamp(m_mouseX - arrowWidth() + m_scroll - m_grabOffset, 0.0, last);
    m_tabs[m_pressed].x = x;
    const int slot = std::min(static_cast<int>((x + m_tabWidth / 2) / m_tabWidth), count() - 1);
    if (slot != m_pressed) moveTab(m_pressed, slot);
}

int TabStrip::edgeDirection() const {
    if (!m_dragging || maxScroll() == 0 || !isInside(m_mouseX, m_mouseY)) return 0;
    // At most a quarter of the strip, so that the zones at both ends leave room between them in a
    // narrow bar.
    const int zone = std::min(std::max(static_cast<int>(m_scale * 16), 1), stripWidth() / 4);
    if (m_mouseX < arrowWidth() + zone && canScroll(-1)) return -1;
    return m_mouseX >= m_width - arrowWidth() - zone && canScroll(1) ? 1 : 0;
}

void TabStrip::advance(int milliseconds) {
    // A long pause counts as 64 ms, so nothing leaps after it.
    milliseconds = std::clamp(milliseconds, 1, 64);
    if (m_repeatDirection != 0 && (m_untilRepeat -= milliseconds) <= 0) {
        m_untilRepeat = nextRepeat;
        // The timer runs on while the mouse is off the arrow; scrolling resumes when it returns.
        if (arrowAt(m_mouseX, m_mouseY) == m_repeatDirection && canScroll(m_repeatDirection))
            scrollBy(m_repeatDirection * m_tabWidth);
    }
    if (const int edge = edgeDirection())
        scrollBy(static_cast<double>(edge) * m_tabWidth * milliseconds / edgeScrollTime);

    // The exponential makes the movement independent of how time is cut up: two steps of 10 ms
    // lead as far as one of 20. After 45 ms about 63 % of the way is done.
    const double part = 1 - std::exp(-milliseconds / slideTime);
    slide(m_scroll, m_scrollTarget, part);
    // Comes after the scroll has moved, so that the dragged tab stays under the mouse, and before
    // the loop, as it may give other tabs new slots.
    if (m_dragging) dragTab();
    for (int i = 0; i < count(); ++i)
        if (i != draggedTab()) slide(m_tabs[i].x, i * m_tabWidth, part);
}

bool TabStrip::isMoving() const {
    if (m_scroll != m_scrollTarget || m_repeatDirection != 0 || edgeDirection() != 0) return true;
    for (int i = 0; i < count(); ++i)
        if (i != draggedTab() && m_tabs[i].x != i * m_tabWidth) return true;
    return false;
}
