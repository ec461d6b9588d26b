#include "UI/mainFrame/globalShortcuts.h"

#include "Core/logs/frameRecorder.h"
#include "UI/framework/menuShortcuts.h"
#include "UI/help/showHelp.h"
#include "UI/properties/propertyPage.h"
#include "UI/tables/tableWindows.h"

#include <wx/dialog.h>
#include <wx/frame.h>
#include <wx/textentry.h>
#include <wx/treectrl.h>

namespace {

/// An open list belongs to its field.
bool isInTextField(const wxWindow* focus) {
    for (; focus && !dynamic_cast<const wxTopLevelWindow*>(focus); focus = focus->GetParent())
        if (dynamic_cast<const wxTextEntry*>(focus)) return true;
    return false;
}

/// Is the user typing, or busy with a dialog?
bool isTaken(wxWindow* focus) {
    return !focus || isInTextField(focus) || dynamic_cast<const wxDialog*>(wxGetTopLevelParent(focus));
}

bool typesCharacter(const KeyCombination& keys) {
    return keys.keyCode < WXK_START && !keys.ctrl && !keys.alt;
}

/// A dialog's lists take letters, too.
bool isPartOfText(const KeyCombination& keys) {
    return typesCharacter(keys) && isTaken(wxWindow::FindFocus());
}

/// A tree or the row of a page that has the keyboard takes the character for the first one of a search or a
/// text.
bool beginsText(const KeyCombination& keys) {
    if (!typesCharacter(keys)) return false;
    for (const wxWindow* focus = wxWindow::FindFocus(); focus; focus = focus->GetParent()) {
        if (dynamic_cast<const wxTreeCtrl*>(focus)) return true;
        if (const auto* page = dynamic_cast<const PropertyPage*>(focus)) return page->takesLetters();
    }
    return false;
}

/// A key that types a character never gets as far as the menu: the window with the focus keeps it.
bool runMenuCommand(const KeyCombination& keys) {
    const auto entry = shortcutTable().findByKey(keys);
    const int command = entry ? shortcutTable().entries()[*entry].menuCommandId : -1;
    if (command < 0 || keys.ctrl || keys.alt || isTaken(wxWindow::FindFocus())) return false;
    auto* const frame = dynamic_cast<wxFrame*>(wxGetTopLevelParent(wxWindow::FindFocus()));
    return frame && frame->ProcessCommand(command);
}

} // namespace

int GlobalShortcuts::FilterEvent(wxEvent& event) {
    const bool isKey = event.GetEventType() == wxEVT_CHAR_HOOK || event.GetEventType() == wxEVT_KEY_DOWN;
    if (isKey) readAsLatin(static_cast<wxKeyEvent&>(event));
    if (event.GetEventType() != wxEVT_CHAR_HOOK) return Event_Skip;

    const KeyCombination keys = keysOf(static_cast<wxKeyEvent&>(event));
    if (keys == KeyCombination{WXK_F1} && showHelpOfFocus()) return Event_Processed;
    if (shortcutTable().matches(KeyFunction::setLogMarker, keys) && !isPartOfText(keys) &&
        !isKeyRepeating() && frameRecorder().requestMarker())
        sayWhatLetterDid(KeyFunction::setLogMarker);
    if (runMenuCommand(keys)) return Event_Processed;
    if (!shortcutTable().matches(KeyFunction::toggleHistoryLines, keys) || isTaken(wxWindow::FindFocus()) ||
        beginsText(keys))
        return Event_Skip;
    if (!isKeyRepeating()) {
        setHistoryLines(!historyLinesShown());
        sayWhatLetterDid(KeyFunction::toggleHistoryLines);
    }
    return Event_Processed;
}
