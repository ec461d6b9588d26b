#pragma once

#include <wx/string.h>

#include <span>
#include <vector>

class eMemoryMap;
class eMemoryMapEntry;

/// One output or input of the ECU, by the name that stands in value lists and on the screen.
struct EcuChannel {
    wxString name;
    int code; ///< of an output: as user functions store it; of an input: the id of its live channel
};

std::span<const EcuChannel> ecuOutputs();
std::span<const EcuChannel> ecuInputs();

/// Whether a variable picks its value from a list of outputs or of inputs.
bool selectsOutput(const eMemoryMapEntry& variable);
bool selectsInput(const eMemoryMapEntry& variable);

/// Which of the channels such a variable picks at the moment, by the label of its value: "Analog input 1
/// (B31)" is "Analog input 1". −1 for "None" and for everything else that is no channel.
int findSelectedChannel(std::span<const EcuChannel> channels, const eMemoryMapEntry& variable);

/// Outputs that a control takes in a certain mode, without a setting that picks them: the H-bridges.
struct OutputClaim {
    const char* variable; ///< chooses the mode
    const char* place;    ///< where the user finds it
    const char* reason;   ///< why the outputs are taken, in words for the user
    int firstCode;
    int lastCode;

    bool covers(int code) const { return code >= firstCode && code <= lastCode; }
};
/// Those of the modes in force.
std::vector<OutputClaim> activeOutputClaims(const eMemoryMap& map);
