/*
 * Finds the controls below a window that derive from `TypedEntry`, and stores, drops or clears
 * what stands typed in them. The search is complete before the first action runs, so an action
 * that opens or closes windows cannot disturb it. Storing, leaving and cancelling pass over hidden
 * children, while forgetting reaches them too.
 */
#include "UI/framework/typedEntry.h"

#include "Foundation/texts/textNames.h"

#include <wx/app.h>
#include <wx/frame.h>
#include <wx/weakref.h>

#include <vector>

namespace {

using Entries = std::vector<wxWeakRef<wxWindow>>; // storing may ask the user, and windows may go meanwhile

enum class Which { shown, all };

/// What a closed window showed may be gone before the window is.
void findEntries(wxWindow& window, Which which, Entries& entries) {
    if (wxTheApp->IsScheduledForDestruction(&window)) return;
    if (dynamic_cast<TypedEntry*>(&window)) entries.emplace_back(&window);
    // Dialogs can be children as well, but they are left out with all they contain. Whether the
    // first window itself is shown is not asked.
    for (wxWindow* child : window.GetChildren())
        if ((child->IsShown() || which == Which::all) && !child->IsTopLevel())
            findEntries(*child, which, entries);
}

void forEachEntry(wxWindow& window, Which which, const auto& action) {
    Entries entries;
    findEntries(window, which, entries);
    for (const wxWeakRef<wxWindow>& entry : entries)
        if (entry) action(dynamic_cast<TypedEntry&>(*entry));
}

/// True when something stood there typed.
bool drop(wxWindow& window, Which which, void (TypedEntry::*how)()) {
    bool wasTyped = false;
    forEachEntry(window, which, [&](TypedEntry& entry) {
        // Asked before the action, which ends the edit.
        wasTyped |= entry.hasTypedValue();
        (entry.*how)();
    });
    return wasTyped;
}

} // namespace

bool TypedEntry::leaveEdit() {
    // A bad value holds the user up once, through `commitEdit`; when it is known as refused, the
    // next attempt drops it.
    if (!isRefused()) return commitEdit();
    cancelEdit();
    return true;
}

bool commitTypedEntries(wxWindow& window) {
    bool allStored = true;
    // `&=` calls `commitEdit` for every entry, even after a refusal; `&&` would skip the rest.
    forEachEntry(window, Which::shown, [&](TypedEntry& entry) { allStored &= entry.commitEdit(); });
    return allStored;
}

bool leaveTypedEntries(wxWindow& window) {
    bool allLeft = true;
    forEachEntry(window, Which::shown, [&](TypedEntry& entry) { allLeft &= entry.leaveEdit(); });
    return allLeft;
}

bool cancelTypedEntries(wxWindow& window) {
    return drop(window, Which::shown, &TypedEntry::cancelEdit);
}

void forgetTypedEntries(wxWindow& window) {
    const bool isDropped = drop(window, Which::all, &TypedEntry::selectNothing);
    auto* const frame = dynamic_cast<wxFrame*>(wxGetTopLevelParent(&window));
    if (isDropped && frame) frame->SetStatusText(localizedText(Text::typedNumberDropped));
}

bool isKeyboardBeside(wxWindow& control) {
    wxWindow* const focused = wxWindow::FindFocus();
    return focused && wxGetTopLevelParent(&control)->IsDescendant(focused);
}

bool isValueBeingTyped() {
    // The keyboard may be in an inner part of an entry, so the search goes up through the parents,
    // and the nearest entry answers.
    for (const wxWindow* window = wxWindow::FindFocus(); window; window = window->GetParent())
        if (const auto* entry = dynamic_cast<const TypedEntry*>(window)) return entry->hasTypedValue();
    return false;
}
