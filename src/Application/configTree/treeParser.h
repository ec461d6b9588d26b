#pragma once

#include "Application/configTree/treeNodes.h"

class eMemoryMap;
class wxXmlNode;

struct ParsedTree {
    std::vector<std::unique_ptr<eItem>> items;
    std::vector<wxString> problems; ///< what is odd, in words for the user
};

/// Reads the configuration tree of a definition file:
///
///     <anything>
///       <configuration>
///         <item name="Fueling" icon="fuel" featureIncl="3">
///           <group name="VE" icon="ve">
///             <table name="VE table 1" variable="veTable" wndClass="eTable3DWithLoad"/>
///             <paramblock name="Parameters" windowName="VE parameters">
///               <param name="Minimum RPM" variable="veMinRPM" initMask="injection" color="3"/>
///               <rule …/> (parameterRule.h)
///             <wizard …/> <function …/> <logGroup …/> <group …/> …
///
/// Items and groups hold the same. Unknown elements are passed over, absent and malformed attributes take
/// their defaults. The map is that of the same file: an init mask is written by the name that the value list
/// of its variable "initMask" gives it, and is noted in the map for the bits of the parameter's variable.
ParsedTree readConfigTree(const wxXmlNode& root, eMemoryMap& map);
