#pragma once

#include "Application/memoryMap/memoryMapWatcher.h"
#include "Application/memoryMap/valuesHome.h"
#include "UI/undo/undoGuard.h"

class QorFrame;

/// Lets the windows follow the main memory map.
class ModelWatcher : public MemoryMapWatcher {
public:
    explicit ModelWatcher(QorFrame& frame);
    ~ModelWatcher() override;

    void undoHistoryChanged() override;
    void valuesChanged() override;

private:
    void valuesReplaced();
    void tellWhatStaysHere();

    QorFrame& m_frame;
    std::pair<int, wxString> m_told; ///< the stay and the reason for which no edit reaches the engine
    UndoGuard m_undoGuard;
    ProgramObject<UndoGuard> m_installedGuard{m_undoGuard};
    ValuesHome::Listener m_listener;
};
