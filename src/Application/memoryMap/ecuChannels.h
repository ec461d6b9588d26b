#pragma once

#include <wx/string.h>

#include <span>

/// One output or input of the ECU, by the name that stands in value lists and on the screen.
struct EcuChannel {
    wxString name;
    int code = 0; ///< of an output: as user functions store it; of an input: the id of its live channel
    wxString axisName{}; ///< of an input: what the sources of table axes call it; empty when it is none
    int valueCode = 0;   ///< of an input: the live channel with the same reading in the user's unit, or 0
};

std::span<const EcuChannel> ecuOutputs();
std::span<const EcuChannel> ecuInputs();
