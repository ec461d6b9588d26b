/*
 * Sizes windows to their contents and places them within the work area. `placeOver` shrinks a
 * window to the room there, centres it over its owner and then pushes it back inside.
 * `DialogPlacer` does this for modal dialogs as they open, and on closing queues a check whether a
 * window further down has to be raised.
 */
#include "UI/framework/dialogFitting.h"

#include "UI/framework/displayScale.h"
#include "UI/framework/nativeWindow.h"

#include <wx/app.h>
#include <wx/dialog.h>
#include <wx/sizer.h>
#include <wx/weakref.h>

#include <gtk/gtk.h>

#include <algorithm>

namespace {

constexpr int workAreaMargin = 3;
constexpr int usualTitleHeight = 40; ///< at 96 DPI

int sumShownRowHeights(wxSizer& sizer) {
    // Brings the rows' minimal sizes up to date, which the loop then reads.
    sizer.CalcMin();
    int height = 0;
    for (const wxSizerItem* row : sizer.GetChildren())
        if (row->IsShown()) height += row->GetMinSizeWithBorder().y;
    return height;
}

/// Some desktops tell the size of their title bars only for windows that are on the screen, or never.
int unknownTitleHeight(const wxTopLevelWindow& window) {
    // Equal outer and client sizes mean that no title bar has been counted yet, so a usual one is
    // allowed for.
    return window.GetSize() == window.GetClientSize() ? scaled(usualTitleHeight) : 0;
}

/// Message boxes and the choosers of files and colours are GTK's own, and placed by the desktop.
bool isOfTheDesktop(const wxDialog& dialog) {
    return !dialog.GetHandle() || GTK_IS_DIALOG(dialog.GetHandle());
}

} // namespace

void fitFrameToSizer(wxWindow& window, int leastWidth) {
    wxSizer& rows = *window.GetSizer();
    window.SetClientSize(std::max(scaled(leastWidth), rows.CalcMin().x), sumShownRowHeights(rows));
    window.Layout();
}

int widthOfTabs(const wxWindow& notebook) {
    auto* const tabs = GTK_NOTEBOOK(notebook.GetHandle());
    int width = 0;
    gtk_notebook_set_scrollable(tabs, false); // else one tab is enough for it
    gtk_widget_get_preferred_width(GTK_WIDGET(tabs), &width, nullptr);
    gtk_notebook_set_scrollable(tabs, true);
    return width;
}

void placeOver(wxTopLevelWindow& window, wxWindow* owner) {
    const wxWindow* const behind = wxGetTopLevelParent(owner);
    wxRect room = workArea(behind).Deflate(workAreaMargin);
    room.height -= unknownTitleHeight(window);

    wxSize least = window.GetMinSize(), size = window.GetSize();
    least.DecTo(room.GetSize());
    size.DecTo(room.GetSize());
    wxRect place = wxRect(size).CentreIn(behind && behind->IsShown() ? behind->GetScreenRect() : room);
    // With a room from 3 that is 1360 wide, a window of 500 may start between 3 and 863. Having
    // cut `size` to the room first keeps the upper bound from falling below the lower, which
    // std::clamp requires.
    place.x = std::clamp(place.x, room.x, room.x + room.width - size.x);
    place.y = std::clamp(place.y, room.y, room.y + room.height - size.y);

    // Lowered before the size is set, since the old minimum could keep the window larger than the
    // room.
    window.SetMinSize(least);
    window.SetSize(place);
    window.Layout();
}

int DialogPlacer::Enter(wxDialog* dialog) {
    if (!isOfTheDesktop(*dialog)) placeOver(*dialog, dialog->GetParentForModalDialog());
    // Lets the dialog open as usual; another id would be taken as its answer without showing it.
    return wxID_NONE;
}

void DialogPlacer::Exit(wxDialog* dialog) {
    const wxWeakRef<wxDialog> lower = dynamic_cast<wxDialog*>(wxGetTopLevelParent(dialog->GetParent()));
    if (!lower) return;
    wxWindow* const owner =
        lower->GetParent() ? wxGetTopLevelParent(lower->GetParent()) : wxTheApp->GetTopWindow();
    if (!owner) return;
    // Put off until the event loop runs again, when the lower dialog may have closed too. The weak
    // reference turns null if it has been destroyed meanwhile.
    owner->CallAfter([owner, lower] {
        if (owner->IsShown() && !(lower && lower->IsShown())) owner->Raise();
    });
}
