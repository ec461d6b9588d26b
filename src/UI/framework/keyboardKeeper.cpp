/*
 * As a dialog ends, notes the one below it and, once pending events run, raises that one's owner
 * if the lower dialog has gone too.
 */
#include "UI/framework/keyboardKeeper.h"

#include <wx/app.h>
#include <wx/dialog.h>
#include <wx/weakref.h>

void KeyboardKeeper::Exit(wxDialog* dialog) {
    const wxWeakRef<wxDialog> lower = dynamic_cast<wxDialog*>(wxGetTopLevelParent(dialog->GetParent()));
    if (!lower) return;
    wxWindow* const owner =
        lower->GetParent() ? wxGetTopLevelParent(lower->GetParent()) : wxTheApp->GetTopWindow();
    if (!owner) return;
    owner->CallAfter([owner, lower] {
        if (owner->IsShown() && !(lower && lower->IsShown())) owner->Raise();
    });
}
