#pragma once

#include "Application/memoryMap/ecuChannels.h"

class eMemoryMapEntry;

/// Whether a variable picks its value from a list of outputs or of inputs.
bool selectsOutput(const eMemoryMapEntry& variable);
bool selectsInput(const eMemoryMapEntry& variable);
/// Whether the input that it picks has a sensor of its own for it. Others only read what an input tells.
bool connectsSensor(const eMemoryMapEntry& variable);

/// Which of the channels such a variable picks with this raw value, by its label: "Analog input 1 (B31)" is
/// "Analog input 1". −1 for "None" and for everything else that is no channel.
int findChannel(std::span<const EcuChannel> channels, const eMemoryMapEntry& variable, int value);
/// With its present value.
int findSelectedChannel(std::span<const EcuChannel> channels, const eMemoryMapEntry& variable);
