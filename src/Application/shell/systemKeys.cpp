#include "Application/shell/systemKeys.h"

#include "Application/shell/commandTable.h"
#include "Foundation/texts/localizedTexts.h"

#include <wx/defs.h>

#include <algorithm>

namespace {

/// Help, "Make permanent", the menu bar, and the way from window to window.
constexpr int frameKeys[] = {WXK_F1, WXK_F2, WXK_F10, WXK_TAB};

/// Pages and desktops are chosen by their number.
bool isNumber(const KeyCombination& keys) {
    return keys.keyCode >= '0' && keys.keyCode <= '9' && !keys.alt && !keys.shift;
}

} // namespace

bool isSystemKey(const KeyCombination& keys, const eShortcutTable& shortcuts) {
    if (std::ranges::count(frameKeys, keys.keyCode) || isNumber(keys)) return true;
    const wxString text = keys.text();
    return !text.empty() && std::ranges::any_of(commandTable(), [&](const CommandRow& row) {
        return localizedTextIn(row.text, 0).AfterFirst('\t') == text &&
               !std::ranges::count(shortcuts.entries(), row.id, &eShortcut::menuCommandId);
    });
}

wxString takeSystemKeysBack(eShortcutTable& shortcuts) {
    const eShortcutTable first;
    wxString changes;
    for (std::size_t i = 0; i < first.entries().size(); ++i) {
        const eShortcut function = shortcuts.entries()[i];
        if (!isSystemKey(function.keys, shortcuts)) continue;
        const KeyCombination wanted = first.entries()[i].keys;
        const KeyCombination keys = shortcuts.findByKey(wanted) ? KeyCombination() : wanted;
        shortcuts.set(function.functionName, keys);
        changes += function.functionName + ": " + function.keys.text() + L" → " +
                   (keys.keyCode ? keys.text() : wxString(L"–")) + "\n";
    }
    return changes;
}
