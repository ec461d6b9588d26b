#pragma once

#include <wx/xml/xml.h>

#include <set>

class eMemoryMap;

/// The project XML: a whole project as readable text.
///
///     <project version="3.075">
///       <variables>   <symbol name value/> …                     in definition order
///       <tables>      <symbol name storage width height data/> … raw cells, hexadecimal, row by row
///       <userNames>   <userName id name/> …                      only the slots that have a name
///       <userFunctions ver="1"> …                                last; see userFunctionsXml.h
///
/// values/variableText.h and values/cellTokens.h tell how values are written. The device password and its
/// switch are never written: they belong to the ECU. Partial projects, presets and stream files use the same
/// elements.

/// Writes the whole project. False when the stream did not take all of it, and when the text could not be
/// read again, so that no project is ever stored as good that cannot be opened.
bool writeProjectXml(const eMemoryMap& map, wxOutputStream& stream);

/// The firmware version × 1000 that a project was saved with, or −1 when the document is not a project of
/// this generation: root `project` with `variables` and `tables`, and a version from 3.0 up to 100.
int projectDocumentVersion(const wxXmlDocument& document);

// For the writers of documents that hold only some of these elements.

/// Gives the document a root element `project` of the map's version, which holds these variables and tables
/// (by index, −1 for none) in definition order.
wxXmlNode& startProjectDocument(const eMemoryMap& map, wxXmlDocument& document,
                                const std::set<int>& variables, const std::set<int>& tables);

/// Appends the `symbol` elements of these variables.
void writeVariablesXml(const eMemoryMap& map, wxXmlNode& parent, const std::set<int>& variables);

/// Appends a table's `symbol` element; nothing for index −1.
void writeTablesXml(const eMemoryMap& map, wxXmlNode& parent, int tableIndex);

/// Appends the element of these user functions to the root; nothing when there are none.
void writeUserFunctionsXml(const eMemoryMap& map, wxXmlNode& root, const std::set<int>& functions);
