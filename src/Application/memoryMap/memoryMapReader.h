#pragma once

#include "Application/memoryMap/memoryMapDefinition.h"
#include "Foundation/helpers/result.h"

class wxXmlNode;

/// Reads what a definition file says about the ECU's memory and lays it out.
///
///     <anything>
///       <memorymap>
///         <structures> <struct name="…"> <symbol …/> … </struct> … </structures>
///         <variables> <symbol name="…" storage="ubyte:3" …/> <paramlist name="…"> <list value="0" name="…"/>
///         … <tablesSize value="6144"/> <variableSize value="4096"/> <tables> <symbol name="…" storage="word"
///         width="16" height="16" xBins="…" yBins="…" …/> …
///
/// A `paramlist` reaches only the variables defined before it. Attributes that are absent or malformed take
/// their defaults. What would put values to wrong places in the ECU is refused: unknown types and storages,
/// impossible dimensions, and more bytes than the ECU has. The failure names file, line and element.
Result<MemoryMapDefinition> readMemoryMap(const wxXmlNode& root, const wxString& fileName,
                                          int firmwareVersion);
