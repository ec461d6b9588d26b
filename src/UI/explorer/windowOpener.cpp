/*
 * Finds, builds and moves child windows by the `ChildSource` of their subject. `findOrCreate`
 * stamps that source on each new window, and `findSource` compares it later, which keeps a subject
 * to one window. The public calls differ in what they do with the window found: `open` may put it
 * away, `bringToFront` does not. Both `bringToFront` and `openAll` ask about a locked desktop
 * before they change anything.
 */
#include "UI/explorer/windowOpener.h"

#include "Application/configTree/configTree.h"
#include "Application/desktops/windowKinds.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "UI/childWindows/childFrame.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/childrenManager.h"
#include "UI/explorer/windowFactories.h"
#include "UI/framework/dialogHelp.h"

#include <wx/wupdlock.h>

#include <algorithm>

namespace {

ChildSource sourceOf(const WindowSubject& subject) {
    const SavedName saved = savedNameOf(subject, configTree(), liveLogMap());
    // A subject without a node leaves the name empty and is told apart by its kind and key.
    return {subject.kind, subject.node ? saved.name : wxString(), saved.key};
}

wxString titleOf(const WindowSubject& subject) {
    return subject.node ? windowTitle(*subject.node, mainMemoryMap()) : toolTitle(subject);
}

} // namespace

eChildFrame* WindowOpener::findSource(const ChildSource& wanted) const {
    const auto& children = m_desktops.area().children();
    const auto found = std::ranges::find_if(children, [&](const eChildFrame* child) {
        const ChildSource& source = child->source();
        return source.kind == wanted.kind && source.itemName == wanted.itemName && source.key == wanted.key;
    });
    return found == children.end() ? nullptr : *found;
}

eChildFrame* WindowOpener::find(const WindowSubject& subject) const {
    return findSource(sourceOf(subject));
}

eChildFrame* WindowOpener::findOrCreate(const WindowSubject& subject) {
    const ChildSource source = sourceOf(subject);
    if (eChildFrame* open = findSource(source)) return open;
    const ChildFactory* factory = m_factories.find(subject.kind);
    eChildFrame* window = factory ? factory->open(m_desktops.area(), subject) : nullptr;
    if (!window) return nullptr;
    // Without this the next `find` would miss the window, and a second one would be built for the
    // same subject.
    window->setSource(source);
    // Kinds that name themselves keep the title they have set.
    if (!windowKind(subject.kind).namesItself) window->SetTitle(titleOf(subject));
    return window;
}

void WindowOpener::open(const WindowSubject& subject) {
    const eChildFrame* window = find(subject);
    // All of this must hold for the window to go. One that is open but hidden or not active comes
    // to the front instead.
    if (window && window->IsShown() && window->isActive())
        putAway(subject);
    else
        bringToFront(subject);
}

void WindowOpener::openAll(std::span<const WindowSubject> subjects) {
    // Asked before the loop, so that a refusal leaves every window as it was.
    if (!m_desktops.confirmDesktopUnlocked(nullptr)) return;
    const wxWindowUpdateLocker still(&m_desktops.area());
    for (const WindowSubject& subject : subjects)
        bringToFront(subject);
}

void WindowOpener::bringToFront(const WindowSubject& subject) {
    // Searched before the question, which is told which window is meant, or null for a new one.
    eChildFrame* window = find(subject);
    if (!m_desktops.confirmDesktopUnlocked(window)) return;
    if (window)
        m_desktops.bringToFront(window);
    else
        findOrCreate(subject);
}

void WindowOpener::putAway(const WindowSubject& subject) {
    eChildFrame* window = find(subject);
    // Asks nothing: on a locked desktop, or for a window that is not on the active one, the call
    // has no effect.
    if (window && m_desktops.isChildOnActiveDesktop(window) && !m_desktops.isActiveDesktopLocked())
        m_desktops.removeFromActiveDesktop(window);
}

bool WindowOpener::showDialog(wxWindow& asking, const eParamBlock& node) {
    const DialogFactory* factory = m_factories.find(windowOf(node, mainMemoryMap()));
    // Lives until the function returns, so the help topic of the node spans the whole time of the
    // dialog.
    const DialogHelp help(helpTopicOf(node));
    if (factory) factory->show(wxGetTopLevelParent(&asking), node);
    return factory;
}
