/*
 * Catches wheel events before the controls handle them. One that is meant for a control with a
 * value goes to the parent of its GTK widget instead, and counts as processed, so the value stays
 * as it is.
 */
#include "UI/framework/wheelGuard.h"

#include <wx/choice.h>
#include <wx/combo.h>
#include <wx/slider.h>
#include <wx/spinctrl.h>

#include <gtk/gtk.h>

namespace {

template <typename... Controls>
bool isAnyOf(const wxWindow& window) {
    return (dynamic_cast<const Controls*>(&window) || ...);
}

/// The control that holds a value, for itself or a part of it.
const wxWindow* valueAt(const wxWindow* window) {
    for (; window && !window->IsTopLevel(); window = window->GetParent()) {
        const auto* list = dynamic_cast<const wxComboCtrl*>(window);
        // A combo with its list open does not count, so the wheel still reaches it.
        if (list ? !list->IsPopupShown() : isAnyOf<wxChoice, wxSpinCtrl, wxSpinCtrlDouble, wxSlider>(*window))
            return window;
    }
    return nullptr;
}

} // namespace

int WheelGuard::FilterEvent(wxEvent& event) {
    if (event.GetEventType() != wxEVT_MOUSEWHEEL) return Event_Skip;
    const wxWindow* const value = valueAt(dynamic_cast<wxWindow*>(event.GetEventObject()));
    if (!value) return Event_Skip;
    // GTK returns a copy, which has to be freed here.
    if (GdkEvent* const turned = gtk_get_current_event()) {
        gtk_propagate_event(gtk_widget_get_parent(value->GetHandle()), turned);
        gdk_event_free(turned);
    }
    return Event_Processed;
}
