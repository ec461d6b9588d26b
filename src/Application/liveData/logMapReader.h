#pragma once

#include "Application/liveData/logMap.h"

/// What a live-channel definition file holds.
///
/// It is XML in UTF-8. Every attribute may be missing; logMapReader.cpp lists them with their defaults.
///
///     <log version="3.075">
///       <frameData> <variables>
///         <symbol guid="15" name="RPM" storage="word" type="value" …/>         one channel, in frame order
///         <paramlist name="qorState"> <list value="0" name="Ready"/> … </paramlist>
///       </variables> </frameData>
///       <presets>   <preset name="Idle"> <symbol name="RPM"/> … </preset> </presets>
///       <logGroups> <group name="Engine"> <item name="RPM" color="1"/> … </group> </logGroups>
///     </log>
///
/// A value list goes to the channels before it that use it. A storage is a type's name, for a bit field with
/// its width behind a colon ("ubyte:3").
struct LogMapDefinition {
    std::vector<eLogMapEntry> channels; ///< laid out in the frame
    int frameSize = 0;
    int firmware = 0; ///< version × 1000
    std::vector<eLogPreset> presets;
    std::vector<eLogSymbol> groups; ///< of the live map only
};

/// Reads a file and checks what the rest of the program relies on: the channels of the live map have guids
/// from 0 on without gaps, and fit the frame. The error names the file and the element.
Result<LogMapDefinition> readLogMap(const wxString& path, eLogMap::Role role, const eMemoryMap* project);
