#pragma once

#include "Foundation/helpers/programObject.h"
#include "UI/framework/eventFilter.h"

#include <chrono>
#include <memory>
#include <utility>
#include <vector>

class eMemoryMap;
class eUndo;
class eUndoOperation;

/// What the next undo may take back without a question.
///
/// Undo works far from what it changes: what is older than the last edits may be on a page that nobody sees.
/// So while the engine runs, older changes of settings are asked about. Cells and fresh edits never are.
class UndoGuard : private EventFilter {
public:
    /// Whether a step may go back or forth now: a key that is held down moves a single one.
    bool takePress();

    /// To be told whenever a step was recorded, dropped, undone or redone.
    void historyChanged(const eUndo& undo);

    /// Whether the next step back changes settings that were not edited just now. Once the user has agreed to
    /// that, it is so until he edits again.
    bool isOlderSetting(const eMemoryMap& map) const;
    void agree() { m_hasAgreed = true; }
    /// A question has taken the key's release.
    void releaseKey() { m_isHeld = false; }

    /// For so long the user remembers what he has changed.
    std::chrono::seconds fresh{10};

    /// What the user has entered or pasted was refused as a whole: the next undo has nothing to take back,
    /// and must not go to the step before.
    void noteRefusal() { m_hasRefused = true; }
    /// Whether that is so. Asking ends it, as does the next edit.
    bool takeRefusal() { return std::exchange(m_hasRefused, false); }

private:
    int FilterEvent(wxEvent& event) override;

    using Clock = std::chrono::steady_clock;
    struct Step {
        std::shared_ptr<const eUndoOperation> operation;
        Clock::time_point recorded;
    };
    std::vector<Step> m_steps; ///< as in the history
    bool m_isHeld = false;     ///< the key that has moved a step
    bool m_hasRefused = false;
    bool m_hasAgreed = false;
};

inline UndoGuard& undoGuard() {
    return ProgramObject<UndoGuard>::get();
}
