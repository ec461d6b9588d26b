#pragma once

#include "Application/memoryMap/memoryMapDefinition.h"
#include "Foundation/helpers/result.h"

class wxXmlNode;

/// Reads what a definition file says about the ECU's memory and lays it out.
///
///     <anything> <memorymap>
///       <structures> <struct name="pair"> <symbol name="a" storage="word"/> … </struct> … </structures>
///       <variables>
///         <symbol name="idleMode" storage="ubyte:3" type="paramList" …/>
///         <paramlist name="idleMode"> <list value="0" name="Off"/> … </paramlist> …
///       </variables>
///       <tablesSize value="6144"/> <variableSize value="4096"/>
///       <tables> <symbol name="veTable" storage="word" width="16" height="20" xBins="mapBins" …/> …
///       </tables>
///     </memorymap> …
///
/// A `paramlist` reaches only the variables defined before it. Attributes that are absent or malformed take
/// their defaults. What would put values to wrong places in the ECU is refused: unknown types and storages,
/// impossible dimensions, and more bytes than the ECU has. The failure names file, line and element.
Result<MemoryMapDefinition> readMemoryMap(const wxXmlNode& root, const wxString& fileName,
                                          int firmwareVersion);
