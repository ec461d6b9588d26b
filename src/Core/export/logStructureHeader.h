#pragma once

#include "Core/export/generatedFile.h"

class eLogMap;

/// logStructure.h: the channel data of a live frame as a packed C structure, with the constants of the
/// channels' value lists and the frame types of the link. The ranges in its comments are in the user's units.
GeneratedFile logStructureHeader(const eLogMap& map);

/// logChannels.txt: for the writers of the help, what the values of enumerated and bit-field channels mean.
GeneratedFile exportChannelList(const eLogMap& map);
