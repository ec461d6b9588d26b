#include "Foundation/shortcuts/shortcutTable.h"

#include <wx/defs.h>

#include <algorithm>

namespace {

constexpr int previousDesktopCommand = 8359;
constexpr int nextDesktopCommand = 8358;

struct KeyName {
    int keyCode;
    const char* name;
};
constexpr KeyName keyNames[] = {
    {WXK_END, "End"},
    {WXK_HOME, "Home"},
    {WXK_PAGEUP, "PgUp"},
    {WXK_PAGEDOWN, "PgDn"},
    {WXK_DELETE, "Delete"},
    {WXK_INSERT, "Insert"},
    {WXK_LEFT, "Left"},
    {WXK_RIGHT, "Right"},
    {WXK_UP, "Up"},
    {WXK_DOWN, "Down"},
    {WXK_NUMPAD_MULTIPLY, "MUL"},
    {WXK_NUMPAD_DIVIDE, "Div"},
    {WXK_NUMPAD_ADD, "Add"},
    {WXK_NUMPAD_SUBTRACT, "SUB"},
    {WXK_NUMPAD_END, "Numpad End"},
    {WXK_NUMPAD_HOME, "Numpad Home"},
    {WXK_NUMPAD_PAGEUP, "Numpad PgUp"},
    {WXK_NUMPAD_PAGEDOWN, "Numpad PgDn"},
    {WXK_NUMPAD_DELETE, "Numpad Del"},
    {WXK_NUMPAD_INSERT, "Numpad Insert"},
    {WXK_CLEAR, "Numpad Clr"},
};

wxString keyName(int keyCode) {
    if (keyCode >= WXK_F3 && keyCode <= WXK_F12) return wxString::Format("F%d", keyCode - WXK_F1 + 1);
    if (keyCode >= WXK_NUMPAD0 && keyCode <= WXK_NUMPAD9)
        return wxString::Format("Numpad%d", keyCode - WXK_NUMPAD0);
    const auto named = std::ranges::find(keyNames, keyCode, &KeyName::keyCode);
    if (named != std::end(keyNames)) return named->name;
    if (keyCode < WXK_BACK || keyCode > 254) return "???";
    return wxUniChar(keyCode);
}

enum Modifier { none = 0, ctrl = 1, alt = 2, shift = 4 };

struct DefaultShortcut {
    const char* functionName;
    int keyCode;
    int modifiers = none;
    int menuCommandId = -1;
};
constexpr DefaultShortcut defaultShortcuts[] = {
    {"Increase value", '='},
    {"Increase value fine", '=', alt},
    {"Increase value coarse", '=', shift},
    {"Decrease value", '-'},
    {"Decrease value fine", '-', alt},
    {"Decrease value coarse", '-', shift},
    {"Interpolate horizontally", 'H', ctrl},
    {"Interpolate vertically", 'L', ctrl},
    {"Interpolate diagonally", 'D', ctrl},
    {"Toggle follow cursor", 'F'},
    {"Toggle history lines", 'H'},
    {"Select all cells", 'A', ctrl},
    {"Toggle log", WXK_SPACE},
    {"Log Zoom In", 'Q'},
    {"Log Zoom Out", 'A'},
    {"Scope get data", WXK_SPACE, ctrl},
    {"Toggle automodyfication up", 'D'},
    {"Autotune VE table cell", 'K'},
    {"Set log marker", 'M'},
    {"Equalize selection", 'E'},
    {"Autotune apply selection 100%", 'S'},
    {"Autotune apply selection 50%", 'S', alt},
    {"Toggle line or points", 'S', shift},
    {"Log Zoom Extent", 'Z'},
    {"Previous desktop", 'O', ctrl | shift, previousDesktopCommand},
    {"Next desktop", 'P', ctrl | shift, nextDesktopCommand},
    {"Get scope data", 'R'},
};

} // namespace

wxString KeyCombination::text() const {
    return wxString(ctrl ? "Ctrl+" : "") + (alt ? "Alt+" : "") + (shift ? "Shift+" : "") + keyName(keyCode);
}

bool KeyCombination::isReserved() const {
    const bool plainDigit = keyCode >= '0' && keyCode <= '9' && !ctrl && !alt && !shift;
    return plainDigit || keyCode == WXK_F1 || keyCode == WXK_F2;
}

void eShortcutTable::setDefaults() {
    for (const DefaultShortcut& row : defaultShortcuts)
        m_entries.push_back({.functionName = row.functionName,
                             .keys = {.keyCode = row.keyCode,
                                      .ctrl = (row.modifiers & ctrl) != 0,
                                      .alt = (row.modifiers & alt) != 0,
                                      .shift = (row.modifiers & shift) != 0},
                             .menuCommandId = row.menuCommandId});
}

void eShortcutTable::set(const wxString& functionName, const KeyCombination& keys) {
    const auto entry = std::ranges::find(m_entries, functionName, &eShortcut::functionName);
    if (entry == m_entries.end())
        m_entries.push_back({.functionName = functionName, .keys = keys});
    else
        entry->keys = keys;
}

const eShortcut* eShortcutTable::find(const wxString& functionName) const {
    const auto entry = std::ranges::find(m_entries, functionName, &eShortcut::functionName);
    return entry == m_entries.end() ? nullptr : &*entry;
}

std::optional<size_t> eShortcutTable::findByKey(const KeyCombination& keys) const {
    const auto entry = std::ranges::find(m_entries, keys, &eShortcut::keys);
    if (entry == m_entries.end()) return std::nullopt;
    return entry - m_entries.begin();
}

bool eShortcutTable::matches(const wxString& functionName, const KeyCombination& keys) const {
    const eShortcut* entry = find(functionName);
    return entry && entry->keys == keys;
}

wxString eShortcutTable::keyTextByName(const wxString& functionName) const {
    const eShortcut* entry = find(functionName);
    return entry ? entry->keys.text() : "undefined";
}
