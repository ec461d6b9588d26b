#pragma once

#include <vector>

class eLogMap;
class eMemoryMap;
struct eParamBlock;

/// The live channels that tell the voltages for which a page asks, as record indexes: whoever calibrates a
/// pedal reads what it gives while he holds it down.
std::vector<int> findReadings(const eParamBlock& page, const eMemoryMap& map, const eLogMap& channels);
