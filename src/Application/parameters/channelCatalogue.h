#pragma once

#include <wx/string.h>

#include <span>
#include <vector>

class eMemoryMapEntry;

/// One output or input of the ECU, by the name that stands in value lists and on the screen.
struct EcuChannel {
    wxString name;
    int code = 0; ///< of an output: as user functions store it; of an input: the id of its live channel
    wxString axisName{}; ///< of an input: what the sources of table axes call it; empty when it is none
    int valueCode = 0;   ///< of an input: the live channel with the same reading in the user's unit, or 0
};

std::span<const EcuChannel> ecuOutputs();
std::span<const EcuChannel> ecuInputs();

/// Whether a variable picks its value from a list of outputs or of inputs.
bool selectsOutput(const eMemoryMapEntry& variable);
bool selectsInput(const eMemoryMapEntry& variable);
/// Whether the input that it picks has a sensor of its own for it. Others only read what an input tells.
bool connectsSensor(const eMemoryMapEntry& variable);

/// Which of the channels such a variable picks at the moment, by the label of its value: "Analog input 1
/// (B31)" is "Analog input 1". −1 for "None" and for everything else that is no channel.
int findSelectedChannel(std::span<const EcuChannel> channels, const eMemoryMapEntry& variable);
