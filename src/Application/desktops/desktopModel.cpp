/*
 * Keeps, for each window, a list of entries that say where it lies on which desktop, and passes
 * them to the windows when a desktop is shown. On a change of desktop `store` has to run before
 * `show`, because `show` gives the windows other places and does not save the present ones.
 * Desktops are known by their index alone, so moving or removing one renumbers the entries of open
 * and absent windows, the list of last active windows and the active index together. The windows
 * are referred to, not owned.
 */
#include "Application/desktops/desktopModel.h"

#include <algorithm>
#include <cstdint>
#include <limits>

namespace {

// A template so that const and changeable entry lists share it; the result is the list's end when
// the window is not on that desktop.
template <typename Entries>
auto entryOn(Entries& entries, int desktop) {
    return std::ranges::find(entries, desktop, &eDesktopEntry::desktop);
}

} // namespace

int indexAfterMove(int index, int from, int to) {
    if (index == from) return to;
    // Moving 1 to 3 turns 2 into 1 and 3 into 2; moving 3 to 1 turns 1 into 2 and 2 into 3.
    if (from < index && index <= to) return index - 1;
    if (to <= index && index < from) return index + 1;
    return index;
}

// The pointer holds only until a record is added or removed, since the records lie in a vector.
DesktopModel::Record* DesktopModel::find(const DesktopWindow* window) {
    const auto found = std::ranges::find(m_records, window, &Record::window);
    return found == m_records.end() ? nullptr : &*found;
}

const DesktopModel::Record* DesktopModel::find(const DesktopWindow* window) const {
    return const_cast<DesktopModel*>(this)->find(window);
}

void DesktopModel::add(DesktopWindow* window) {
    if (find(window)) return;
    m_records.push_back({window, {}});
    addToActiveDesktop(window);
}

void DesktopModel::remove(const DesktopWindow* window) {
    // The window may be the last active one on several desktops, so all its places in the list are
    // cleared; otherwise `lastActive` would return a pointer to a window that is gone.
    std::ranges::replace(m_lastActive, const_cast<DesktopWindow*>(window), nullptr);
    std::erase_if(m_records, [&](const Record& record) { return record.window == window; });
}

int DesktopModel::desktopCountOf(const DesktopWindow* window) const {
    const Record* record = find(window);
    return record ? static_cast<int>(record->entries.size()) : 0;
}

bool DesktopModel::isOnActiveDesktop(const DesktopWindow* window) const {
    const Record* record = find(window);
    return record && entryOn(record->entries, m_active) != record->entries.end();
}

void DesktopModel::addToActiveDesktop(const DesktopWindow* window) {
    Record* record = find(window);
    // The new entry has an empty place until `store` fills it. The check keeps it to one entry for
    // each desktop.
    if (record && !isOnActiveDesktop(window)) record->entries.push_back({.desktop = m_active});
}

void DesktopModel::removeFromActiveDesktop(DesktopWindow* window) {
    if (m_lastActive[m_active] == window) m_lastActive[m_active] = nullptr;
    if (!isOnActiveDesktop(window)) return;
    auto& entries = find(window)->entries;
    // The record stays even when this was its last entry; `desktopCountOf` then gives 0. The entry
    // goes first, so the model is up to date when the window is told to hide.
    entries.erase(entryOn(entries, m_active));
    window->hideFromDesktop();
}

void DesktopModel::replaceEntries(const DesktopWindow* window, std::vector<eDesktopEntry> entries) {
    if (Record* record = find(window)) record->entries = std::move(entries);
}

void DesktopModel::store() {
    for (Record& record : m_records) {
        const auto entry = entryOn(record.entries, m_active);
        if (entry == record.entries.end()) continue;
        // If none of the windows here is active, the one noted earlier stays.
        if (record.window->isActive()) m_lastActive[m_active] = record.window;
        *entry = record.window->viewNow();
        // `viewNow` does not know the desktop, so the assignment above has overwritten the number.
        entry->desktop = m_active;
    }
}

void DesktopModel::show(int desktop, bool rebuild) {
    m_active = desktop;
    for (Record& record : m_records) {
        const auto entry = entryOn(record.entries, desktop);
        if (entry == record.entries.end())
            record.window->hideFromDesktop();
        else
            record.window->showAs(*entry, rebuild);
    }
}

template <typename Change>
void DesktopModel::changeAllEntries(const Change& change) {
    for (Record& record : m_records)
        change(record.entries);
    for (SavedWindow& window : m_absent)
        change(window.entries);
}

void DesktopModel::moveDesktop(int from, int to) {
    changeAllEntries([&](std::vector<eDesktopEntry>& entries) {
        for (eDesktopEntry& entry : entries)
            entry.desktop = indexAfterMove(entry.desktop, from, to);
    });
    // `to` is the index in the finished row, as in `indexAfterMove`: moving 1 to 3 makes a b c d
    // into a c d b.
    DesktopWindow* moved = m_lastActive[from];
    m_lastActive.erase(m_lastActive.begin() + from);
    m_lastActive.insert(m_lastActive.begin() + to, moved);
    m_active = indexAfterMove(m_active, from, to);
}

void DesktopModel::removeDesktop(int index, int left) {
    changeAllEntries([&](std::vector<eDesktopEntry>& entries) {
        std::erase_if(entries, [&](const eDesktopEntry& entry) { return entry.desktop == index; });
        for (eDesktopEntry& entry : entries)
            if (entry.desktop > index) --entry.desktop;
    });
    m_lastActive.erase(m_lastActive.begin() + index);
    // Keeps the list at `maxDesktops` members, which the indexing elsewhere relies on.
    m_lastActive.push_back(nullptr);
    // When the active desktop itself goes, the index stays and now means the next one. If it was
    // the last, the line below steps back: removing 4 with 4 left gives 3. `left` must be at least
    // 1.
    if (index < m_active) --m_active;
    m_active = std::min(m_active, left - 1);
}

DesktopWindow* DesktopModel::lastActive(int desktop) const {
    return m_lastActive[desktop];
}

void DesktopModel::findTopLeftWindows() {
    std::ranges::fill(m_lastActive, nullptr);
    std::vector<std::int64_t> nearest(maxDesktops, std::numeric_limits<std::int64_t>::max());
    for (const Record& record : m_records) {
        for (const eDesktopEntry& entry : record.entries) {
            const std::int64_t x = entry.place.x, y = entry.place.y;
            // Squared distance from the origin, in 64 bits so that large coordinates do not
            // overflow. It counts negative places too, so a window at (-300, 0) is further off
            // than one at (100, 100).
            const std::int64_t distance = x * x + y * y;
            // With equal distances the window added first wins.
            if (distance >= nearest[entry.desktop]) continue;
            nearest[entry.desktop] = distance;
            m_lastActive[entry.desktop] = record.window;
        }
    }
}
