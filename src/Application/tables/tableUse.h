#pragma once

#include <wx/string.h>

class eLogMap;
class eLogMapEntry;
class eMemoryMap;
struct eLogFrame;

/// Whether the ECU goes by a table at all. Many come in pairs, of which a switch chooses one, and a locked
/// ignition uses none. Who tunes a table that rests sees no change, and adds more.
class TableUse {
public:
    TableUse() = default;
    /// With the project's settings as they are now.
    TableUse(const wxString& table, const eMemoryMap& project, const eLogMap& channels);

    /// Why the table rests, in words for the user. Empty when it acts, or when that is not known. A switch
    /// only shows in a frame; without one, or in the middle of a blend, nobody knows.
    wxString reasonToRest(const eLogFrame* frame) const;
    bool rests(const eLogFrame& frame) const { return isOther(&frame) || !m_lockedAngle.empty(); }

private:
    bool isOther(const eLogFrame* frame) const;

    int m_number = 0; ///< 1 or 2; 0 for a table that is alone, or blended with the other
    const eLogMapEntry* m_choice = nullptr; ///< the ECU tells; otherwise it is table 1
    wxString m_lockedAngle;                 ///< of the ignition
};
