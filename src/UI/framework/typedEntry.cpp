#include "UI/framework/typedEntry.h"

#include "Foundation/texts/textNames.h"

#include <wx/frame.h>
#include <wx/weakref.h>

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

bool commitTypedEntries(wxWindow& window) {
    bool allStored = true;
    forEachEntry(window, [&](TypedEntry& entry) { allStored &= entry.commitEdit(); });
    return allStored;
}

void cancelTypedEntries(wxWindow& window) {
    forEachEntry(window, [](TypedEntry& entry) { entry.cancelEdit(); });
}

bool isKeyboardBeside(wxWindow& control) {
    wxWindow* const focused = wxWindow::FindFocus();
    return focused && wxGetTopLevelParent(&control)->IsDescendant(focused);
}

void sayNothingIsSelected() {
    auto* const frame = dynamic_cast<wxFrame*>(wxGetTopLevelParent(wxWindow::FindFocus()));
    if (frame) frame->SetStatusText(localizedText(Text::nothingIsSelected));
}

bool isValueBeingTyped() {
    for (const wxWindow* window = wxWindow::FindFocus(); window; window = window->GetParent())
        if (const auto* entry = dynamic_cast<const TypedEntry*>(window)) return entry->hasTypedValue();
    return false;
}
