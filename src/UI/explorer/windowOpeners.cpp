/*
 * Finds the window of a subject in an area by comparing sources, and builds it through the factory
 * table if there is none. Both steps derive the source with `sourceOf`, so a window stamped here
 * is found again for the same subject.
 */
#include "UI/explorer/windowOpeners.h"

#include "Application/configTree/configTree.h"
#include "Application/liveData/liveData.h"
#include "UI/explorer/windowFactories.h"
#include "UI/framework/childFrame.h"
#include "UI/framework/mdiArea.h"

#include <algorithm>

namespace {

ChildSource sourceOf(const WindowSubject& subject) {
    const SavedName saved = savedNameOf(subject, configTree(), liveLogMap());
    return {subject.kind, subject.node ? saved.name : wxString(), saved.key};
}

} // namespace

eChildFrame* findWindow(const MdiArea& area, const WindowSubject& subject) {
    const ChildSource wanted = sourceOf(subject);
    const auto found = std::ranges::find_if(area.children(), [&](const eChildFrame* child) {
        const ChildSource& source = child->source();
        // All three must agree, since windows of one kind can differ in name or key alone.
        return source.kind == wanted.kind && source.itemName == wanted.itemName && source.key == wanted.key;
    });
    return found == area.children().end() ? nullptr : *found;
}

eChildFrame* findOrOpenWindow(const WindowFactories& factories, MdiArea& area, const WindowSubject& subject) {
    if (eChildFrame* open = findWindow(area, subject)) return open;
    const ChildFactory* factory = factories.find(subject.kind);
    eChildFrame* child = factory ? factory->open(area, subject) : nullptr;
    // The stamp is what `findWindow` looks for; without it a second call would build another
    // window.
    if (child) child->setSource(sourceOf(subject));
    return child;
}
