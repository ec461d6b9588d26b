#pragma once

#include "Application/tables/cellRange.h"
#include "Foundation/helpers/programObject.h"

#include <wx/string.h>

#include <map>
#include <vector>

class eMemoryMapTblEntry;
class eTable3DCfg;

/// The cells of the two VE tables that live autotune leaves alone. What the user has locked lasts for the
/// run, until other values replace a table as a whole. What autotune has locked itself, because the mixture
/// was right there, lasts until somebody else changes values.
class eRtaCellLocks {
public:
    /// Whether a table can have locks.
    static bool covers(const eMemoryMapTblEntry& table);

    bool isLocked(const eTable3DCfg& model, TableCell cell) const;
    /// Outside the table, and in a table without locks, nothing happens.
    void setLocked(const eTable3DCfg& model, const CellRange& cells, bool locked) {
        set(model, cells, locked ? Lock::byUser : Lock::none);
    }
    void lockTuned(const eTable3DCfg& model, TableCell cell) {
        if (!isLocked(model, cell)) set(model, {cell, cell}, Lock::byTuner);
    }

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

    /// Grows when cells are unlocked: whoever watched a cell begins anew.
    int revision() const { return m_revision; }

private:
    enum class Lock : char { none, byTuner, byUser };
    void set(const eTable3DCfg& model, const CellRange& cells, Lock lock);

    std::map<wxString, std::vector<Lock>> m_locks; ///< by table, in the table's own order
    bool m_isCorrecting = false;
    int m_revision = 0;
};

inline eRtaCellLocks& cellLocks() {
    return ProgramObject<eRtaCellLocks>::get();
}
