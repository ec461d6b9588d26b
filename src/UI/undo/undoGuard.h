#pragma once

#include "Foundation/helpers/programObject.h"

#include <chrono>
#include <set>
#include <utility>

class eMemoryMap;
class eUndo;

/// What the next undo or redo may change without a question.
///
/// Both work far from what they change: what is older than the last edits may be on a page that nobody sees.
/// So while the engine runs, older changes of settings, user functions and sensor curves are asked about; at
/// idle only those that could hurt it there. Cells of other tables never are.
class UndoGuard {
public:
    /// To be told whenever a step was recorded, dropped, undone or redone.
    void historyChanged(const eUndo& undo);

    enum class Way { back, forth };
    /// Whether the next step on this way changes such settings. Once the user has agreed to that, he is not
    /// asked until he edits again.
    bool needsConsent(const eMemoryMap& map, Way way, bool isLoaded) const;
    void agree(Way way) { m_agreed.insert(way); }

    /// For so long the user remembers what he has changed.
    std::chrono::milliseconds fresh{10000};

    /// What the user has entered or pasted was refused as a whole: the next undo has nothing to take back,
    /// and must not go to the step before.
    void noteRefusal() { m_hasRefused = true; }
    /// Whether that is so. Asking ends it, as does the next edit.
    bool takeRefusal() { return std::exchange(m_hasRefused, false); }

private:
    std::chrono::steady_clock::time_point m_lastEdit;
    bool m_hasRefused = false;
    std::set<Way> m_agreed;
};

inline UndoGuard& undoGuard() {
    return ProgramObject<UndoGuard>::get();
}
