#pragma once

#include "Application/tables/cellRange.h"
#include "Foundation/helpers/programObject.h"

#include <wx/string.h>

#include <map>
#include <vector>

class eMemoryMapTblEntry;
class eTable3DCfg;

/// The cells of the two VE tables that live autotune leaves alone, because the mixture is right there or the
/// user said so. They last for the run, until other values replace a table as a whole.
class eRtaCellLocks {
public:
    /// Whether a table can have locks.
    static bool covers(const eMemoryMapTblEntry& table);

    bool isLocked(const eTable3DCfg& model, TableCell cell) const;
    /// Outside the table, and in a table without locks, nothing happens.
    void setLocked(const eTable3DCfg& model, const CellRange& cells, bool locked);

    void clear();
    void clear(const eMemoryMapTblEntry& table);

    /// Grows when cells are unlocked: whoever watched a cell begins anew.
    int revision() const { return m_revision; }

private:
    std::map<wxString, std::vector<bool>> m_locked; ///< by table, in the table's own order
    int m_revision = 0;
};

inline eRtaCellLocks& cellLocks() {
    return ProgramObject<eRtaCellLocks>::get();
}
