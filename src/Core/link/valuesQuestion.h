#pragma once

#include "Core/link/arrival.h"
#include "Core/link/connectionHost.h"

class eMemoryMap;

/// Whose the open values are, as questions name them: a car, a file with its car, or nobody.
wxString originOf(const ValuesHome& home);

/// By the number of the answer.
enum class ValuesChoice { sendOpen, loadFromEcu, onlyWatch };

/// Asks whose values stay, and says what the user has to know for that: where both come from, which tables
/// and pages differ, what the ECU's firmware lacks of the open project, and where those go that are replaced.
///
/// `ecu` holds the values of this car under its own definitions. There is no question when the open ones are
/// the same under these.
std::optional<LinkQuestion> questionAboutValues(Reunion why, const eMemoryMap& open, eMemoryMap& ecu,
                                                const ValuesHome::Car& car);

/// The open values make way, and the flash of their car lacks them: how many changes, and which file has
/// them. Empty where no change can be named.
wxString noticeOfMissingChanges(const eMemoryMap& open);
