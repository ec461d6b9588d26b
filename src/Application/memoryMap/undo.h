#pragma once

#include "Application/memoryMap/mapImages.h"
#include "Application/memoryMap/valuesHome.h"
#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <chrono>
#include <memory>
#include <optional>
#include <vector>

class EcuSender;
class eMemoryMap;

/// A named copy of a map's two live images and of the user names.
class eUndoOperation {
public:
    eUndoOperation(const wxString& name, const eMemoryMap& map) : m_name(name), m_images(map) {}
    eUndoOperation(const wxString& name, MapImages images, std::optional<ValuesHome::State> home = {})
        : m_name(name), m_images(std::move(images)), m_home(std::move(home)) {}

    const wxString& name() const { return m_name; }
    std::chrono::steady_clock::time_point time() const { return m_time; }
    const MapImages& images() const { return m_images; }
    /// Puts the copy back into the map and sends what differs to the ECU. What belongs to the ECU and not to
    /// the project stays.
    Result<void> getBuffer(eMemoryMap& map) const;
    /// Behind an undo or redo of this step.
    void exchangeHome(eMemoryMap& map);
    void takeChanges(const eMemoryMap& map, const MapImages& before) { m_images.takeChanges(map, before); }

private:
    wxString m_name;
    std::chrono::steady_clock::time_point m_time = std::chrono::steady_clock::now();
    MapImages m_images;
    std::optional<ValuesHome::State> m_home; ///< of the project on the other side of a step that replaces one
};

/// The history of edits of one memory map.
///
/// A step is a copy of images and names from before an edit; undo and redo put such copies back. Editors
/// record their steps through `editMap`. Recording a step drops whatever was undone. A change without a step
/// becomes part of every copy, so that it stays whatever is undone or redone.
///
/// `undo` and `redo` fail when a connected ECU did not take a change: the images hold it all the same, so
/// the user has to hear that the ECU still runs on other values.
class eUndo {
public:
    explicit eUndo(eMemoryMap& map) : m_map(map) {}
    eUndo(const eUndo&) = delete;
    eUndo& operator=(const eUndo&) = delete;

    /// Records a step that begins with the present values, or with those from before an edit.
    std::shared_ptr<const eUndoOperation> addOperation(const wxString& name);
    std::shared_ptr<const eUndoOperation> addOperation(const wxString& name, MapImages before,
                                                       std::optional<ValuesHome::State> home = {});
    /// The step is recorded, and not undone.
    bool isApplied(const eUndoOperation& step) const { return indexOf(step) < m_position; }
    /// Forgets this step and all later ones, done or undone; the images stay.
    void dropFrom(const eUndoOperation& step);
    /// What has changed since `before` belongs to no step.
    void keepChanges(const MapImages& before);
    /// While an edit runs, what else it calls is part of it.
    EcuSender* runningEdit() const { return m_runningEdit; }
    void setRunningEdit(EcuSender* edit) { m_runningEdit = edit; }
    Result<void> undo();
    Result<void> redo();
    void clear();

    /// Recorded steps, oldest first; those from `position` on are undone.
    int stepCount() const { return static_cast<int>(m_steps.size()); }
    const wxString& stepName(int index) const { return m_steps[index]->name(); }
    int position() const { return m_position; }
    bool canUndo() const { return m_position > 0; }
    bool canRedo() const { return m_position < stepCount(); }
    /// Where `redo` leads, while it can.
    const eUndoOperation& stateAfterRedo() const;

    struct History {
        std::vector<std::shared_ptr<eUndoOperation>> steps;
        std::shared_ptr<eUndoOperation> present;
        int position = 0;
    };
    History history() const { return {m_steps, m_present, m_position}; }
    void setHistory(const History& history);

private:
    int indexOf(const eUndoOperation& step) const;
    Result<void> restore(const eUndoOperation& state, eUndoOperation& passed);
    void notifyHistory() const;

    eMemoryMap& m_map;
    std::vector<std::shared_ptr<eUndoOperation>> m_steps;
    std::shared_ptr<eUndoOperation> m_present; ///< before the first undo: where the last redo leads
    int m_position = 0;
    EcuSender* m_runningEdit = nullptr;
};
