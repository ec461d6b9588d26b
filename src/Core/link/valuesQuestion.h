#pragma once

#include "Core/link/arrival.h"
#include "Core/link/connectionHost.h"

class eMemoryMap;

enum class ValuesChoice { sendOpen, loadFromEcu, onlyWatch };

struct ValuesQuestion {
    LinkQuestion question;
    std::vector<ValuesChoice> choices; ///< what its answers mean
};

/// Asks whose values stay, and says what the user has to know for that: where both come from, which tables
/// and pages differ, what the ECU's firmware lacks of the open project, and where those go that are replaced.
///
/// `ecu` holds the values of this car under its own definitions. There are no choices when the open ones are
/// the same under these.
ValuesQuestion questionAboutValues(Reunion why, const eMemoryMap& open, eMemoryMap& ecu,
                                   const ValuesHome::Car& car);
