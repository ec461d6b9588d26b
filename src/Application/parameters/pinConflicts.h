#pragma once

#include "Application/parameters/channelCatalogue.h"

class eConfigTreeStructure;

/// Finds settings that use the same pin of the ECU.
///
/// Outputs conflict with each other in whatever lists they are picked, and with the H-bridges that a control
/// takes as a whole. Cylinders may share an ignition output or an injector. Of the inputs only the analog
/// ones of sensors count: many functions may listen to one switch.
///
/// Make one for the present values, ask for as many variables as needed, and let it go.
class PinConflicts {
public:
    PinConflicts(const eMemoryMap& map, const eConfigTreeStructure& tree);

    /// The places of all others on the pin of this variable, in words for the user; empty when it is alone.
    wxString conflictsOf(const eMemoryMapEntry& variable) const;

private:
    enum class Pool { none, outputs, analogInputs };
    struct PinUse {
        const eMemoryMapEntry* variable;
        Pool pool;
        int code;
    };
    static PinUse useOf(const eMemoryMapEntry& variable);
    static bool mayShare(const eMemoryMapEntry& a, const eMemoryMapEntry& b);

    const eConfigTreeStructure& m_tree;
    std::vector<PinUse> m_uses;
    std::vector<OutputClaim> m_claims;
};
