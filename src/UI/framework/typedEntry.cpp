#include "UI/framework/typedEntry.h"

#include <wx/weakref.h>
#include <wx/window.h>

#include <vector>

namespace {

void findEntries(wxWindow& window, std::vector<wxWeakRef<wxWindow>>& entries) {
    if (dynamic_cast<TypedEntry*>(&window)) entries.emplace_back(&window);
    for (wxWindow* child : window.GetChildren())
        if (child->IsShown() && !child->IsTopLevel()) findEntries(*child, entries);
}

} // namespace

bool commitTypedEntries(wxWindow& window) {
    std::vector<wxWeakRef<wxWindow>> entries; // storing may ask the user, and windows may go meanwhile
    findEntries(window, entries);
    bool allStored = true;
    for (const wxWeakRef<wxWindow>& entry : entries)
        if (entry) allStored &= dynamic_cast<TypedEntry&>(*entry).commitEdit();
    return allStored;
}

bool isValueBeingTyped() {
    for (const wxWindow* window = wxWindow::FindFocus(); window; window = window->GetParent())
        if (const auto* entry = dynamic_cast<const TypedEntry*>(window)) return entry->hasTypedValue();
    return false;
}
