#pragma once

#include <wx/string.h>

#include <span>

/// One output or input of the ECU, by the name that stands in value lists and on the screen.
struct EcuChannel {
    wxString name;
    int code; ///< of an output: as user functions store it; of an input: the id of its live channel
};

std::span<const EcuChannel> ecuOutputs();
std::span<const EcuChannel> ecuInputs();

/// Value lists whose variables pick an output or an input. Lists whose names only begin so count as well.
std::span<const char* const> outputListNames();
std::span<const char* const> inputListNames();

/// The channel that an item of such a list means; −1 for an item like "None".
int findChannelForLabel(std::span<const EcuChannel> channels, const wxString& label);
