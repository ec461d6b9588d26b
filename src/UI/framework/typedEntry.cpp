#include "UI/framework/typedEntry.h"

#include <wx/weakref.h>
#include <wx/window.h>

#include <vector>

namespace {

using Entries = std::vector<wxWeakRef<wxWindow>>; // storing may ask the user, and windows may go meanwhile

void findEntries(wxWindow& window, Entries& entries) {
    if (dynamic_cast<TypedEntry*>(&window)) entries.emplace_back(&window);
    for (wxWindow* child : window.GetChildren())
        if (child->IsShown() && !child->IsTopLevel()) findEntries(*child, entries);
}

void forEachEntry(wxWindow& window, const auto& action) {
    Entries entries;
    findEntries(window, entries);
    for (const wxWeakRef<wxWindow>& entry : entries)
        if (entry) action(dynamic_cast<TypedEntry&>(*entry));
}

} // namespace

bool TypedEntry::leaveEdit() {
    if (!isRefused()) return commitEdit();
    cancelEdit();
    return true;
}

bool commitTypedEntries(wxWindow& window) {
    bool allStored = true;
    forEachEntry(window, [&](TypedEntry& entry) { allStored &= entry.commitEdit(); });
    return allStored;
}

bool leaveTypedEntries(wxWindow& window) {
    bool allLeft = true;
    forEachEntry(window, [&](TypedEntry& entry) { allLeft &= entry.leaveEdit(); });
    return allLeft;
}

void cancelTypedEntries(wxWindow& window) {
    forEachEntry(window, [](TypedEntry& entry) { entry.cancelEdit(); });
}

bool isKeyboardBeside(wxWindow& control) {
    wxWindow* const focused = wxWindow::FindFocus();
    return focused && wxGetTopLevelParent(&control)->IsDescendant(focused);
}

bool isValueBeingTyped() {
    for (const wxWindow* window = wxWindow::FindFocus(); window; window = window->GetParent())
        if (const auto* entry = dynamic_cast<const TypedEntry*>(window)) return entry->hasTypedValue();
    return false;
}
