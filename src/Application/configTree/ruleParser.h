#pragma once

#include "Application/configTree/treeNodes.h"

class eMemoryMap;
class wxXmlNode;

/// Reads a `rule` element. Words that the program does not know are added to the problems; the rule then
/// never holds.
eParamBlockRule readRule(const wxXmlNode& element, std::vector<wxString>& problems);

/// Adds a line for each name in a page's rules that is neither a row nor a number, nor, as the first
/// argument, a variable.
void checkRuleArguments(const eParamBlock& page, const eMemoryMap& map, std::vector<wxString>& problems);
