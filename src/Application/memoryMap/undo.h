#pragma once

#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <cstdint>
#include <memory>
#include <vector>

class eMemoryMap;

/// A named copy of a map's two live images.
class eUndoOperation {
public:
    eUndoOperation(const wxString& name, const eMemoryMap& map);

    const wxString& name() const { return m_name; }
    /// Puts the copy back into the map, and sends the changed range of each image to the ECU, then the init
    /// masks of the changed bits.
    Result<void> getBuffer(eMemoryMap& map) const;

private:
    wxString m_name;
    std::vector<std::uint8_t> m_variables;
    std::vector<std::uint8_t> m_tables;
};

/// The history of edits of one memory map.
///
/// A step is a copy of both images from before an edit; undo and redo put such copies back. Editors record
/// their steps through `editMap`. Recording a step drops whatever was undone.
///
/// `undo` and `redo` fail when a connected ECU did not take a change: the images hold it all the same, so
/// the user has to hear that the ECU still runs on other values.
class eUndo {
public:
    explicit eUndo(eMemoryMap& map) : m_map(map) {}
    eUndo(const eUndo&) = delete;
    eUndo& operator=(const eUndo&) = delete;

    std::shared_ptr<const eUndoOperation> addOperation(const wxString& name);
    bool holds(const eUndoOperation& step) const { return indexOf(step) < stepCount(); }
    /// Forgets this step and all later ones; the images stay.
    void dropFrom(const eUndoOperation& step);
    Result<void> undo();
    Result<void> redo();
    void clear();

    /// Recorded steps, oldest first; those from `position` on are undone.
    int stepCount() const { return static_cast<int>(m_steps.size()); }
    const wxString& stepName(int index) const { return m_steps[index]->name(); }
    int position() const { return m_position; }
    bool canUndo() const { return m_position > 0; }
    bool canRedo() const { return m_position < stepCount(); }

    struct History {
        std::vector<std::shared_ptr<const eUndoOperation>> steps;
        std::shared_ptr<const eUndoOperation> present;
        int position = 0;
    };
    History history() const { return {m_steps, m_present, m_position}; }
    void setHistory(const History& history);

private:
    int indexOf(const eUndoOperation& step) const;
    Result<void> restore(const eUndoOperation& state);
    void notifyHistory() const;

    eMemoryMap& m_map;
    std::vector<std::shared_ptr<const eUndoOperation>> m_steps;
    std::shared_ptr<const eUndoOperation> m_present; ///< before the first undo: where the last redo leads
    int m_position = 0;
};
