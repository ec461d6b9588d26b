#pragma once

#include "Foundation/helpers/programObject.h"

#include <chrono>
#include <map>
#include <memory>
#include <utility>

class eMemoryMap;
class eUndo;
class eUndoOperation;

/// What the next undo may take back without a question.
///
/// Undo works far from what it changes: what is older than the last edits may be on a page that nobody sees.
/// So while the engine runs, older changes of the throttle, of outputs and of what protects the engine are
/// asked about. Cells are not, nor is a page that was edited just now.
class UndoGuard {
public:
    /// To be told whenever a step was recorded, dropped, undone or redone.
    void historyChanged(const eUndo& undo);

    /// Whether the next step back changes such settings. Once the user has agreed to that, he is not asked
    /// until he edits again.
    bool needsConsent(const eMemoryMap& map) const;
    void agree() { m_hasAgreed = true; }

    /// For so long the user remembers what he has changed.
    std::chrono::milliseconds fresh{10000};

    /// What the user has entered or pasted was refused as a whole: the next undo has nothing to take back,
    /// and must not go to the step before.
    void noteRefusal() { m_hasRefused = true; }
    /// Whether that is so. Asking ends it, as does the next edit.
    bool takeRefusal() { return std::exchange(m_hasRefused, false); }

private:
    using Clock = std::chrono::steady_clock;
    std::map<std::weak_ptr<const eUndoOperation>, Clock::time_point, std::owner_less<>> m_recorded;
    bool m_hasRefused = false;
    bool m_hasAgreed = false;
};

inline UndoGuard& undoGuard() {
    return ProgramObject<UndoGuard>::get();
}
