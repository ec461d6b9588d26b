/*
 * Decides whether a key combination is already spoken for, and clears such combinations out of a
 * shortcut table. A combination is tested against the frame's keys, plain digits, the fixed keys
 * of the windows where the function works, and the keys in the menu texts. The repair walks the
 * table in order and changes it as it goes, so each step sees the results of the earlier ones.
 */
#include "Application/shell/systemKeys.h"

#include "Application/shell/commandTable.h"
#include "Foundation/texts/localizedTexts.h"

#include <wx/defs.h>

#include <algorithm>

namespace {

/// Help, "Make permanent", the menu bar, and the way from window to window.
constexpr int frameKeys[] = {WXK_F1, WXK_F2, WXK_F10, WXK_TAB};

// Bits, so that a function or a fixed key can belong to several windows at once.
enum Windows { tables = 1, logGraph = 2, scope = 4, allWindows = 7 };

// A function without a case here counts as one of the tables, and is then tested against their
// fixed keys alone.
int windowsWith(KeyFunction function) {
    switch (function) {
    case KeyFunction::toggleLog:
    case KeyFunction::toggleLineStyle:
        return logGraph;
    case KeyFunction::zoomIn:
    case KeyFunction::zoomOut:
    case KeyFunction::zoomExtent:
        return logGraph | scope;
    case KeyFunction::captureScope:
    case KeyFunction::captureScopeAgain:
        return scope;
    case KeyFunction::setLogMarker:
    case KeyFunction::toggleHistoryLines:
    case KeyFunction::previousDesktop:
    case KeyFunction::nextDesktop:
        return allWindows;
    default:
        return tables;
    }
}

struct WindowKey {
    int windows;
    KeyCombination keys;
    bool withAnyModifiers = false;
};
// C alone is kept in the log graph and Ctrl+C in the tables, so a function of the tables may have
// plain C. Rows with `true` compare the key code alone: Shift+Left is kept as well as Left.
constexpr WindowKey windowKeys[] = {
    {logGraph | scope, {WXK_LEFT}, true},
    {logGraph | scope, {WXK_RIGHT}, true},
    {logGraph | scope, {WXK_UP}, true},
    {logGraph | scope, {WXK_DOWN}, true},
    {logGraph, {WXK_PAGEUP}, true},
    {logGraph, {WXK_PAGEDOWN}, true},
    {logGraph, {WXK_HOME}, true},
    {logGraph, {WXK_END}, true},
    {logGraph, {WXK_F4}},
    {allWindows, {WXK_F4, /*ctrl*/ true}},
    {logGraph, {'C'}},
    {logGraph, {'O'}},
    {logGraph, {'S'}},
    {logGraph, {'X', /*ctrl*/ true}},
    {tables, {WXK_LEFT}, true},
    {tables, {WXK_RIGHT}, true},
    {tables, {WXK_UP}, true},
    {tables, {WXK_DOWN}, true},
    {tables, {WXK_RETURN}, true},
    {tables, {WXK_NUMPAD_ENTER}, true},
    {tables, {WXK_NUMPAD_DECIMAL}},
    {tables, {'.'}},
    {tables, {','}},
    {tables, {'C', /*ctrl*/ true}},
    {tables, {'V', /*ctrl*/ true}},
};

// The index is cast to KeyFunction, so the shortcut table must keep the order of that enumeration.
bool isWindowKey(const KeyCombination& keys, std::size_t function) {
    const int windows = windowsWith(static_cast<KeyFunction>(function));
    return std::ranges::any_of(windowKeys, [&](const WindowKey& row) {
        return (row.windows & windows) &&
               (row.withAnyModifiers ? row.keys.keyCode == keys.keyCode : row.keys == keys);
    });
}

/// Pages and desktops are chosen by their number, and cells are typed.
bool isNumber(const KeyCombination& keys) {
    // Ctrl frees a digit of the number pad but not one of the main row: Ctrl+1 counts as a number
    // there, Ctrl+numpad 1 does not.
    const bool isTyped = keys.keyCode >= WXK_NUMPAD0 && keys.keyCode <= WXK_NUMPAD9 && !keys.ctrl;
    return (isTyped || (keys.keyCode >= '0' && keys.keyCode <= '9')) && !keys.alt && !keys.shift;
}

} // namespace

bool isSystemKey(const KeyCombination& keys, const eShortcutTable& shortcuts, std::size_t function) {
    if (std::ranges::count(frameKeys, keys.keyCode) || isNumber(keys) || isWindowKey(keys, function))
        return true;
    const wxString text = keys.text();
    // Without the test for an empty text, a function without keys would match each command whose
    // text has no tab, because AfterFirst gives an empty string there.
    return !text.empty() && std::ranges::any_of(commandTable(), [&](const CommandRow& row) {
        return localizedTextIn(row.text, 0).AfterFirst('\t') == text &&
               !std::ranges::count(shortcuts.entries(), row.id, &eShortcut::menuCommandId);
    });
}

wxString takeSystemKeysBack(eShortcutTable& shortcuts) {
    const eShortcutTable first;
    wxString changes;
    for (std::size_t i = 0; i < first.entries().size(); ++i) {
        // A copy, because the line for the user needs the old keys after set() has replaced them.
        const eShortcut function = shortcuts.entries()[i];
        if (!isSystemKey(function.keys, shortcuts, i)) continue;
        const KeyCombination wanted = first.entries()[i].keys;
        // The search sees the table as it is now, with what earlier rounds gave back, so two
        // functions do not end up with the same keys here.
        const KeyCombination keys = shortcuts.findByKey(wanted) ? KeyCombination() : wanted;
        shortcuts.set(function.functionName, keys);
        changes += function.functionName + ": " + function.keys.text() + L" → " +
                   (keys.keyCode ? keys.text() : wxString(L"–")) + "\n";
    }
    return changes;
}
