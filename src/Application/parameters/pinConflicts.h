#pragma once

#include "Application/parameters/channelUsers.h"

/// Finds outputs and inputs that belong to several who do not go together.
///
/// The fan on the injector of cylinder 5 holds it open, and a pedal whose two signals come over one wire
/// checks nothing. So whoever writes settings compares the conflicts before and after: `newSince` has the
/// words for the user. Functions and messages count like settings, and what is switched off has no pin.
///
/// Make one for the present values, ask it, and let it go.
class PinConflicts {
public:
    PinConflicts() = default; ///< none: what was before a project that comes as a whole
    PinConflicts(eMemoryMap& map, const eConfigTreeStructure& tree);

    /// The places of all others who clash with this setting; empty when none does.
    wxString conflictsOf(const eMemoryMapEntry& variable) const;

    /// A line for each pin at which somebody clashes who did not before:
    /// "Injector 5: Fueling/Injectors phase/Cylinder 5, Outputs/Coolant fan/Output".
    wxString newSince(const PinConflicts& before) const;

private:
    struct Pin {
        wxString name;
        std::vector<ChannelUser> users; ///< that clash

        bool hasPlace(const wxString& place) const;
    };
    const eConfigTreeStructure* m_tree = nullptr;
    std::vector<Pin> m_pins;
};
