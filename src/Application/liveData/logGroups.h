#pragma once

#include "Application/liveData/logMap.h"

#include <span>
#include <vector>

class wxXmlNode;

/// The names of all groups that the channels say they belong to, in order of appearance. "Debug" is none: it
/// marks channels that only developers want to see.
std::vector<wxString> collectGroupNames(std::span<const eLogMapEntry> channels);

/// The groups of a definition's `logGroups` element, each an ordered list of channels with a colour code. A
/// definition without them gets one for each group name.
std::vector<eLogSymbol> readLogGroups(const wxXmlNode* logGroups, std::span<const eLogMapEntry> channels);
