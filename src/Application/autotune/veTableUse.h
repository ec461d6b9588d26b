#pragma once

#include <vector>

class eLogMap;
class eLogMapEntry;
class eMemoryMap;
struct eLogFrame;

/// Which of the two VE tables the ECU takes its fuel from. To correct the other one changes nothing in the
/// exhaust, so the correction would repeat for ever.
///
/// The user's switch chooses a table set, and the project says whether VE belongs to it. Ethanol in the fuel
/// can blend the sets.
class VeTableUse {
public:
    /// With the project's settings as they are now.
    VeTableUse(const eMemoryMap& project, const eLogMap& channels);

    /// 1 or 2; 0 while both have a share, or when that is not known.
    int tableIn(const eLogFrame& frame) const;
    /// For so long after a switch the ECU still mixes both, which its frames do not show.
    int blendFrames() const { return m_blendFrames; }

private:
    int tableByFuel(const eLogFrame& frame) const;

    const eLogMapEntry* m_set;
    const eLogMapEntry* m_ethanol;
    bool m_hasSwitch;
    bool m_switchesVe;
    bool m_blendsByFuel;
    int m_blendFrames;
    std::vector<double> m_ethanolBins;
    std::vector<double> m_shares; ///< of set 2, in percent
};
