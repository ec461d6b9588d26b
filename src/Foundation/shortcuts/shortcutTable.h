#pragma once

#include "Foundation/helpers/programObject.h"

#include <wx/string.h>

#include <optional>
#include <vector>

/// A key with its modifiers, in the toolkit's key codes: printable keys as upper-case characters.
struct KeyCombination {
    int keyCode = 0; ///< 0: modifier keys alone, or no key at all
    bool ctrl = false;
    bool alt = false;
    bool shift = false;

    bool operator==(const KeyCombination&) const = default;

    /// What menus and the shortcut editor show, such as "Ctrl+Shift+O"; "???" for a key without a name.
    wxString text() const;
};

/// The functions that the user can put on a key, in the order in which the shortcut editor lists them.
enum class KeyFunction {
    increaseValue,
    increaseValueFine,
    increaseValueCoarse,
    decreaseValue,
    decreaseValueFine,
    decreaseValueCoarse,
    interpolateHorizontally,
    interpolateVertically,
    interpolateDiagonally,
    toggleFollowCursor,
    toggleHistoryLines,
    selectAllCells,
    toggleLog,
    zoomIn,
    zoomOut,
    captureScope,
    toggleAutomodifyUp,
    autotuneCell,
    setLogMarker,
    equalizeSelection,
    applyAutotune,
    applyHalfAutotune,
    toggleLineStyle,
    zoomExtent,
    previousDesktop,
    nextDesktop,
    captureScopeAgain,
    end
};

/// One function that the user can put on a key.
struct eShortcut {
    wxString functionName; ///< names the entry, and is shown in the shortcut editor
    KeyCombination keys;
    int menuCommandId = -1; ///< the main-menu command that shows the keys; -1 without one

    bool operator==(const eShortcut&) const = default;
};

/// The keys of the functions that the user may rearrange.
///
/// Windows never compare key codes themselves: they ask here for the function. One key may stand for several
/// functions, as each window asks only for those it offers. The options file overrides the defaults by name,
/// and keeps the names that it has from other versions.
class eShortcutTable {
public:
    /// The functions with their first keys.
    eShortcutTable();

    /// Gives a function other keys; a name that the table lacks is appended, without a menu command.
    void set(const wxString& functionName, const KeyCombination& keys);

    /// First the functions, in the order of their enumerators.
    const std::vector<eShortcut>& entries() const { return m_entries; }
    const eShortcut& get(KeyFunction function) const { return m_entries[static_cast<std::size_t>(function)]; }
    std::optional<size_t> findByKey(const KeyCombination& keys) const;

    bool matches(KeyFunction function, const KeyCombination& keys) const {
        return keys.keyCode && get(function).keys == keys;
    }

private:
    std::vector<eShortcut> m_entries;
};

/// The shortcuts in force. The shortcut editor copies the table to be able to go back.
inline eShortcutTable& shortcutTable() {
    return ProgramObject<eShortcutTable>::get();
}
