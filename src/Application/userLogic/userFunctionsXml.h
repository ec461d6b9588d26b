#pragma once

#include <set>

class eUserFunctions;
class wxXmlNode;

/// The user functions as project files show them: the element `userFunctions` with one child `function` for
/// each function written, then one `operator` for each of their operators. All values are decimal.
///
///     <userFunctions ver="1">
///       <function id="2" name="PUMP2" output="1" value="0" opStartIdx="0" numOps="1" action="0" invert="0"/>
///       <operator id="0" value="0" channelIdx="15" timeOn="10" timeOff="0" flags="1" operator="0" …/>
///     </userFunctions>

/// Appends the element for these functions to the project's root; nothing when there are none.
void saveUserFunctions(const eUserFunctions& functions, wxXmlNode& root, const std::set<int>& indexes);

/// Replaces the whole table by the element's content; without the element all functions are empty.
void loadUserFunctions(eUserFunctions& functions, const wxXmlNode& root);
