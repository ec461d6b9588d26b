#pragma once

#include "Foundation/shortcuts/shortcutTable.h"

/// Gives one function the keys that the user presses next. The table changes only when a free combination is
/// complete, so a capture can be given up at any moment.
class KeyCapture {
public:
    KeyCapture(eShortcutTable& table, std::size_t entry) : m_table(table), m_entry(entry) {}

    /// Takes a pressed key, also a modifier key itself. True when the capture is over: the function has these
    /// keys now, or the key was Escape.
    bool press(KeyCombination keys);

    /// What to show meanwhile: the request, the modifiers held, or who has the keys already.
    const wxString& prompt() const { return m_prompt; }

private:
    eShortcutTable& m_table;
    std::size_t m_entry;
    wxString m_prompt = "Press new key seqence";
};
