#pragma once

#include <wx/string.h>

#include <vector>

class eLogMap;
class eLogMapEntry;
class eMemoryMap;
struct eLogFrame;

/// Whether the ECU goes by a table at all. Many come in pairs, of which a switch chooses one, or which
/// ethanol in the fuel blends; and a locked ignition uses none. Who tunes a table that rests sees no change,
/// and adds more.
class TableUse {
public:
    TableUse() = default;
    /// With the project's settings as they are now.
    TableUse(const wxString& table, const eMemoryMap& project, const eLogMap& channels);

    /// Why the table rests, in words for the user. Empty when it acts, or when that is not known: switch and
    /// fuel only show in a frame.
    wxString reasonToRest(const eLogFrame* frame) const;
    bool rests(const eLogFrame& frame) const { return isOther(&frame) || !m_lockedAngle.empty(); }
    /// The other table of its pair has no share.
    bool isAlone(const eLogFrame& frame) const { return tableIn(&frame) == m_number; }
    /// For so long after a switch the ECU still mixes both, which its frames do not show.
    int blendFrames() const { return m_blendFrames; }

private:
    int tableIn(const eLogFrame* frame) const;
    int tableByFuel(const eLogFrame& frame) const;
    bool isOther(const eLogFrame* frame) const { return tableIn(frame) == 3 - m_number; }

    int m_number = 0;                       ///< 1 or 2; 0 for a table without a pair
    bool m_isSwitched = false;              ///< with the set that frames name
    bool m_hasSwitch = false;               ///< of the user, for the set
    bool m_isBlended = false;               ///< by something that frames do not show
    const eLogMapEntry* m_choice = nullptr; ///< that set
    const eLogMapEntry* m_ethanol = nullptr;
    std::vector<double> m_ethanolBins;
    std::vector<double> m_shares; ///< of table 2, in percent; empty where the fuel does not blend
    int m_blendFrames = 0;
    wxString m_lockedAngle; ///< of the ignition
};
