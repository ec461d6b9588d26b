#pragma once

#include "Foundation/helpers/programObject.h"

#include <wx/string.h>

#include <optional>
#include <vector>

/// A key with its modifiers, in the toolkit's key codes: printable keys as upper-case characters.
struct KeyCombination {
    int keyCode = 0; ///< 0: modifier keys alone
    bool ctrl = false;
    bool alt = false;
    bool shift = false;

    bool operator==(const KeyCombination&) const = default;

    /// What menus and the shortcut editor show, such as "Ctrl+Shift+O"; "???" for a key without a name.
    wxString text() const;

    /// Digits without modifiers, F1 and F2 belong to the program and cannot be given to a function.
    bool isReserved() const;
};

/// One function that the user can put on a key.
struct eShortcut {
    wxString functionName; ///< names the entry, and is shown in the shortcut editor
    KeyCombination keys;
    int menuCommandId = -1; ///< the main-menu command that shows the keys; -1 without one
};

/// The keys of the functions that the user may rearrange.
///
/// Windows never compare key codes themselves: they ask here by the function's name. One key may stand for
/// several functions, as each window asks only for those it offers. Entries keep their order; a name finds
/// the first entry that bears it. The options file overrides the defaults by name.
class eShortcutTable {
public:
    /// Appends the built-in functions with their first keys.
    void setDefaults();

    /// Gives a function other keys; a name that the table lacks is appended, without a menu command.
    void set(const wxString& functionName, const KeyCombination& keys);

    const std::vector<eShortcut>& entries() const { return m_entries; }
    const eShortcut* find(const wxString& functionName) const;
    std::optional<size_t> findByKey(const KeyCombination& keys) const;

    /// Whether these keys are the function's; false for an unknown function.
    bool matches(const wxString& functionName, const KeyCombination& keys) const;

    /// The function's keys in words, "undefined" for an unknown function.
    wxString keyTextByName(const wxString& functionName) const;

private:
    std::vector<eShortcut> m_entries;
};

/// The shortcuts in force. The shortcut editor copies the table to be able to go back.
inline eShortcutTable& shortcutTable() {
    return ProgramObject<eShortcutTable>::get();
}
