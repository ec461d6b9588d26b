#pragma once

#include "Application/memoryMap/mapEdit.h"
#include "Application/userLogic/canStreamTable.h"

class eMemoryMap;

/// One session at the user CAN stream: a single undo step, in which every change goes to the ECU at once.
///
/// A failure says that the connected ECU did not take the change, unless a function tells of another.
class CanStreamEdit {
public:
    /// Of firmware that has a stream.
    explicit CanStreamEdit(eMemoryMap& map);

    const eUserCANStreamTable& table() const { return m_table; }

    Result<void> appendMessage(const eUserCANMessage& message);
    /// A message that changes its direction loses its items.
    Result<void> changeMessage(int message, const eUserCANMessage& changed);
    Result<void> removeMessage(int message);

    /// Also fails when the table is full.
    Result<void> insertItem(int message, const eUserCANItem& item);
    Result<void> changeItem(int message, int item, const eUserCANItem& changed);
    Result<void> removeItem(int message, int item);

    Result<void> replaceTable(const eUserCANStreamTable& table);

    /// OK: the ECU takes the stream into use, and restarts nothing else.
    Result<void> finish();
    /// Cancel: map and ECU are as before, and the step is gone.
    Result<void> takeBack() { return m_step.takeBack(); }

private:
    Result<void> change(const std::function<void()>& change);

    eMemoryMap& m_map;
    eMemoryMapTblEntry& m_entry;
    eUserCANStreamTable& m_table;
    OpenStep m_step;
};

inline constexpr char canStreamTableName[] = "userCANStream";
/// The map's stream; null for firmware without one.
eUserCANStreamTable* canStreamOf(eMemoryMap& map);
