/*
 * Holds the keyboard shortcuts: a table of defaults fills each new eShortcutTable, set replaces
 * keys by function name as the options file or the user demands, and findByKey leads from a
 * pressed combination to its entry. The names link the table to the stored file, while the order
 * of entries follows KeyFunction. The checks on the defaults run at compile time.
 */
#include "Foundation/shortcuts/shortcutTable.h"

#include "Foundation/helpers/completeTable.h"

#include <wx/defs.h>

#include <algorithm>

namespace {

// These go into the menuCommandId of the two desktop shortcuts; all other rows keep -1.
constexpr int previousDesktopCommand = 8359;
constexpr int nextDesktopCommand = 8358;

struct KeyName {
    int keyCode;
    const char* name;
};
constexpr KeyName keyNames[] = {
    {WXK_TAB, "Tab"},
    {WXK_SPACE, "Space"},
    {WXK_RETURN, "Return"},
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

// Each modifier is a bit of its own, so they can be combined: ctrl | shift is 5, and the
// constructor tests the bits one by one.
enum Modifier { none = 0, ctrl = 1, alt = 2, shift = 4 };

struct DefaultShortcut {
    KeyFunction function;
    const char* name; ///< in the options file and the shortcut editor
    int keyCode;
    int modifiers = none;
    int menuCommandId = -1;
};
// Names keep their spelling even where it is odd: a stored shortcut finds its function by this
// text, and after a renaming the user's keys would land in a new entry that belongs to no
// function.
constexpr DefaultShortcut defaultShortcuts[] = {
    {KeyFunction::increaseValue, "Increase value", '='},
    {KeyFunction::increaseValueFine, "Increase value fine", '=', alt},
    {KeyFunction::increaseValueCoarse, "Increase value coarse", '=', shift},
    {KeyFunction::decreaseValue, "Decrease value", '-'},
    {KeyFunction::decreaseValueFine, "Decrease value fine", '-', alt},
    {KeyFunction::decreaseValueCoarse, "Decrease value coarse", '-', shift},
    {KeyFunction::interpolateHorizontally, "Interpolate horizontally", 'H', ctrl},
    {KeyFunction::interpolateVertically, "Interpolate vertically", 'L', ctrl},
    {KeyFunction::interpolateDiagonally, "Interpolate diagonally", 'D', ctrl},
    {KeyFunction::toggleFollowCursor, "Toggle follow cursor", 'F'},
    {KeyFunction::toggleHistoryLines, "Toggle history lines", 'H'},
    {KeyFunction::selectAllCells, "Select all cells", 'A', ctrl},
    {KeyFunction::toggleLog, "Toggle log", WXK_SPACE},
    {KeyFunction::zoomIn, "Log Zoom In", 'Q'},
    {KeyFunction::zoomOut, "Log Zoom Out", 'A'},
    {KeyFunction::captureScope, "Scope get data", WXK_SPACE, ctrl},
    {KeyFunction::toggleAutomodifyUp, "Toggle automodyfication up", 'D'},
    {KeyFunction::autotuneCell, "Autotune VE table cell", 'K'},
    {KeyFunction::setLogMarker, "Set log marker", 'M'},
    {KeyFunction::equalizeSelection, "Equalize selection", 'E'},
    {KeyFunction::applyAutotune, "Autotune apply selection 100%", 'S'},
    {KeyFunction::applyHalfAutotune, "Autotune apply selection 50%", 'S', alt},
    {KeyFunction::toggleLineStyle, "Toggle line or points", 'S', shift},
    {KeyFunction::zoomExtent, "Log Zoom Extent", 'Z'},
    {KeyFunction::previousDesktop, "Previous desktop", 'O', ctrl | shift, previousDesktopCommand},
    {KeyFunction::nextDesktop, "Next desktop", 'P', ctrl | shift, nextDesktopCommand},
    {KeyFunction::captureScopeAgain, "Get scope data", 'R'},
};
static_assert(isInEnumOrder(defaultShortcuts, &DefaultShortcut::function), "a KeyFunction lacks its row");

/// With equal keys only the first function would ever run.
consteval bool haveKeysOfTheirOwn() {
    for (const DefaultShortcut& one : defaultShortcuts)
        for (const DefaultShortcut& other : defaultShortcuts)
            if (&one != &other && one.keyCode == other.keyCode && one.modifiers == other.modifiers)
                return false;
    return true;
}
// This covers the defaults only. Keys that the user sets later may coincide, and findByKey then
// answers with the first entry.
static_assert(haveKeysOfTheirOwn(), "two functions have the same first keys");

} // namespace

wxString KeyCombination::text() const {
    if (*this == KeyCombination()) return {};
    // The first part is made a wxString so that + joins texts; two plain literals could not be
    // added. 'O' with ctrl and shift gives "Ctrl+Shift+O".
    return wxString(ctrl ? "Ctrl+" : "") + (alt ? "Alt+" : "") + (shift ? "Shift+" : "") + keyName(keyCode);
}

eShortcutTable::eShortcutTable() {
    for (const DefaultShortcut& row : defaultShortcuts)
        m_entries.push_back({.functionName = row.name,
                             .keys = {.keyCode = row.keyCode,
                                      .ctrl = (row.modifiers & ctrl) != 0,
                                      .alt = (row.modifiers & alt) != 0,
                                      .shift = (row.modifiers & shift) != 0},
                             .menuCommandId = row.menuCommandId});
}

// An unknown name is appended, not dropped, so a shortcut stored by a client with other functions
// survives the next save. Appending at the end leaves the positions of the existing entries
// unchanged.
void eShortcutTable::set(const wxString& functionName, const KeyCombination& keys) {
    const auto entry = std::ranges::find(m_entries, functionName, &eShortcut::functionName);
    if (entry == m_entries.end())
        m_entries.push_back({.functionName = functionName, .keys = keys});
    else
        entry->keys = keys;
}

std::optional<size_t> eShortcutTable::findByKey(const KeyCombination& keys) const {
    const auto entry = std::ranges::find(m_entries, keys, &eShortcut::keys);
    // Key code 0 stands for no key. Without this test it would match an entry whose keys were
    // taken away.
    if (!keys.keyCode || entry == m_entries.end()) return std::nullopt;
    return entry - m_entries.begin();
}
