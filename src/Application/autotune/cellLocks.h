#pragma once

#include "Application/tables/cellRange.h"
#include "Foundation/helpers/programObject.h"

#include <wx/string.h>

#include <map>
#include <tuple>

class eMemoryMapTblEntry;
class eTable3DCfg;

/// The cells of the two VE tables that live autotune leaves alone. What the user has locked lasts until the
/// program ends or other values take the place of the open ones. What autotune has locked itself, because the
/// mixture was right there, lasts until somebody else changes values.
class eRtaCellLocks {
public:
    /// Whether a table can have locks.
    static bool covers(const eMemoryMapTblEntry& table);

    bool isLocked(const eTable3DCfg& model, TableCell cell) const;
    /// Outside the table, and in a table without locks, nothing happens.
    void setLocked(const eTable3DCfg& model, const CellRange& cells, bool locked);
    void lockTuned(const eTable3DCfg& model, TableCell cell);
    void unlockTuned(const eMemoryMapTblEntry& table);
    void clear() { m_locks.clear(); }

    /// Grows when the user unlocks cells: whoever watched a cell begins anew.
    int revision() const { return m_revision; }

private:
    using Place = std::tuple<wxString, int, int>; ///< table, and the cell in its own order
    static Place placeOf(const eTable3DCfg& model, TableCell cell);

    std::map<Place, bool> m_locks; ///< true for those of the user
    int m_revision = 0;
};

inline eRtaCellLocks& cellLocks() {
    return ProgramObject<eRtaCellLocks>::get();
}
