#pragma once

#include "Foundation/helpers/result.h"

#include <cstdint>
#include <functional>
#include <vector>

class EcuSender;
class eMemoryMap;
class eMemoryMapEntry;
class eMemoryMapTblEntry;
struct eParamBlock;

/// A wizard's node in the configuration tree says where it writes: `wndParam1` names the table, `wndParam2`
/// the variable that remembers the user's choice. With `wndParam3` "generic" he picks the sensor's table
/// himself; for injectors and coils it names the setting that belongs to the part.
///
/// Every wizard works out all that it will write, or refuses, before it changes anything. It opens with what
/// the project has, so that OK at once changes nothing.

/// What a wizard remembers in the ECU. A variable that is missing or too short reads as zeros and takes
/// nothing.
class WizardState {
public:
    WizardState(eMemoryMap& map, const eParamBlock& node, std::size_t size);

    /// Writes the bytes back, and sends them.
    void store(EcuSender& ecu);

    std::vector<std::uint8_t> bytes; ///< at least as many as were asked for

private:
    eMemoryMapEntry* m_variable;
};

/// No entry of a wizard's list.
inline constexpr int noEntry = -1;

/// The entry of a list that the project has. Several may; the one that the ECU remembers goes first.
int findEntryInUse(int remembered, int count, const std::function<bool(int entry)>& isInUse);

/// One of the tables among which the user of a generic wizard chooses.
struct SensorTableChoice {
    const char* label;
    const char* table;
    bool takesAbsolute = false; ///< a pressure measured against the vacuum
};

bool isGenericWizard(const eParamBlock& node);

/// A sensor's calibration: a row of values over an axis of voltages.
struct SensorTable {
    eMemoryMapTblEntry& values;
    eMemoryMapTblEntry& voltages;
};

/// The node's own table, or for a generic wizard the chosen one. Fails when the definition lacks it.
Result<SensorTable> findSensorTable(eMemoryMap& map, const eParamBlock& node,
                                    const SensorTableChoice& chosen);
