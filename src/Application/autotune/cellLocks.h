#pragma once

#include "Application/tables/cellRange.h"
#include "Foundation/helpers/programObject.h"
#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <map>
#include <vector>

class ValuesHome;
class eMemoryMapTblEntry;
class eTable3DCfg;

/// The cells of the two VE tables that live autotune leaves alone.
///
/// A lock is for a point of the engine: whatever breakpoints the axes get, it is on the cell nearest to it.
/// What the user has locked belongs to the car, and lies in a file of its folder. What autotune has locked
/// itself, because the mixture was right there, lasts until somebody else changes values.
class eRtaCellLocks {
public:
    /// Whether a table can have locks.
    static bool covers(const eMemoryMapTblEntry& table);

    std::vector<TableCell> lockedCells(const eTable3DCfg& model) const;
    bool isLocked(const eTable3DCfg& model, TableCell cell) const;
    /// Outside the table, and in a table without locks, nothing happens.
    void setLocked(const eTable3DCfg& model, const CellRange& cells, bool locked);
    void lockTuned(const eTable3DCfg& model, TableCell cell);

    /// To be told of every edit.
    void valuesChanged();
    /// While one lives, it is autotune that changes values.
    class Correction {
    public:
        explicit Correction(eRtaCellLocks& locks) : m_locks(locks) { m_locks.m_isCorrecting = true; }
        ~Correction() { m_locks.m_isCorrecting = false; }
        Correction(const Correction&) = delete;
        Correction& operator=(const Correction&) = delete;

    private:
        eRtaCellLocks& m_locks;
    };

    void clear();
    void clear(const eMemoryMapTblEntry& table);

    /// Keeps the user's locks in the folder of the car that runs on the open values, and takes them from
    /// there when these have come out of it. To be called again and again, and after each change of the user.
    Result<void> followCar(const ValuesHome& home, const wxString& folder);

    /// Grows when cells are unlocked: whoever watched a cell begins anew.
    int revision() const { return m_revision; }

private:
    /// On the table's own axes, in metric units.
    struct Lock {
        double x = 0;
        double y = 0;
        bool isByUser = false;
    };
    void add(const eTable3DCfg& model, TableCell cell, bool isByUser);
    Result<void> save(const wxString& path);
    void load(const wxString& path);

    std::map<wxString, std::vector<Lock>> m_locks; ///< by table and axes
    bool m_isCorrecting = false;
    bool m_isUnsaved = false;
    int m_stay = 0; ///< of the values in the car, see ValuesHome
    int m_revision = 0;
};

inline eRtaCellLocks& cellLocks() {
    return ProgramObject<eRtaCellLocks>::get();
}
