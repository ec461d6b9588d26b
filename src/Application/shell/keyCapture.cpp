/*
 * Handles key presses while the user picks a new shortcut for one table entry. True ends the
 * capture, by escape, unchanged keys or a stored combination; false keeps it waiting.
 */
#include "Application/shell/keyCapture.h"

#include "Application/shell/systemKeys.h"

#include <wx/defs.h>

#include <algorithm>

namespace {

constexpr int ignoredKeys[] = {WXK_NONE, WXK_BACK, WXK_PAUSE, WXK_CAPITAL, WXK_EXECUTE, WXK_NUMLOCK};
constexpr int modifierKeys[] = {WXK_SHIFT, WXK_ALT, WXK_CONTROL};

} // namespace

bool KeyCapture::press(KeyCombination keys) {
    if (keys.keyCode == WXK_ESCAPE) return true;
    if (std::ranges::count(ignoredKeys, keys.keyCode)) return false;
    if (std::ranges::count(modifierKeys, keys.keyCode)) {
        // Without the key code, the prompt shows the modifiers held so far.
        keys.keyCode = 0;
        m_prompt = keys.text();
        return false;
    }
    const eShortcut& function = m_table.entries()[m_entry];
    // Comes before the search for an owner, which could otherwise find this very function.
    if (keys == function.keys) return true;
    const std::optional<std::size_t> owner = m_table.findByKey(keys);
    const bool isSystem = isSystemKey(keys, m_table, m_entry);
    if (isSystem || owner) {
        // The owner is read only when no system key matched, and then it is set.
        m_prompt = "Already used for " +
                   (isSystem ? wxString("system function") : m_table.entries()[*owner].functionName);
        return false;
    }
    m_table.set(function.functionName, keys);
    return true;
}
