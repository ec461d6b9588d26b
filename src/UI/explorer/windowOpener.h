#pragma once

#include "Foundation/helpers/programObject.h"

#include <span>

class eChildFrame;
class eChildrenManager;
struct ChildSource;
struct WindowFactories;
struct WindowSubject;
struct eParamBlock;
class wxWindow;

/// Opens the child windows and dialogs of the client, for whoever the user asks: explorer, commands, links.
///
/// Of every subject there is one window at most. Asked for again it comes to the front, on the desktop that
/// is shown; and the window that is in front already leaves that desktop, so that the same click takes it
/// away.
class WindowOpener {
public:
    WindowOpener(const WindowFactories& factories, eChildrenManager& desktops)
        : m_factories(factories), m_desktops(desktops) {}

    /// As above. A locked desktop gets no further window unless the user unlocks it.
    void open(const WindowSubject& subject);

    /// The same, but never takes the window away.
    void bringToFront(const WindowSubject& subject);
    /// Brings all these windows to the desktop that is shown.
    void openAll(std::span<const WindowSubject> subjects);

    /// Shows the dialog of a wizard or a user function until the user closes it, over the window in which he
    /// has asked for it: else that one could cover it. False when the node has none.
    bool showDialog(wxWindow& asking, const eParamBlock& node);

    /// Takes the subject's window, if there is one, from the desktop that is shown.
    void putAway(const WindowSubject& subject);

    /// The window that shows this subject, on whatever desktop; null when none is open.
    eChildFrame* find(const WindowSubject& subject) const;

    /// The same, built when there is none yet, without a question. Null when it cannot be opened now.
    eChildFrame* findOrCreate(const WindowSubject& subject);

private:
    eChildFrame* findSource(const ChildSource& source) const;

    const WindowFactories& m_factories;
    eChildrenManager& m_desktops;
};

inline WindowOpener& windowOpener() {
    return ProgramObject<WindowOpener>::get();
}
