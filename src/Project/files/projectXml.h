#pragma once

#include <cstdint>
#include <span>

class eMemoryMap;
class wxOutputStream;
class wxXmlDocument;
class wxXmlNode;

/// The project XML: a whole project as readable text.
///
///     <project version="3.075">
///       <variables>   <symbol name value/> …                     in definition order
///       <tables>      <symbol name storage width height data/> … raw cells, hexadecimal, row by row
///       <userNames>   <userName id name/> …                      only the slots that have a name
///       <userFunctions ver="1"> …                                last; see eUserFunctions
///
/// A variable's value is its raw value in decimal, a string variable's the text itself, a structure's its
/// bytes in hexadecimal. The device password and its switch are never written: they belong to the ECU.
/// Partial projects, presets and stream files use the same elements.

/// Writes the whole project. False when the stream did not take all of it, and when the text could not be
/// read again, so that no project is ever stored as good that cannot be opened.
bool writeProjectXml(eMemoryMap& map, wxOutputStream& stream);

/// Appends the `symbol` element of one table to `parent`; nothing for index −1.
void writeTablesXml(eMemoryMap& map, wxXmlNode& parent, int tableIndex);

/// Reads a document that comes from outside, of any kind that this client writes. Refuses what no such
/// document holds and what could exhaust the parser: more than 16 MiB, a document type declaration (it can
/// define entities that grow without limit), more than 16 elements inside each other. True when the
/// document then has a root element.
bool parseProjectXml(std::span<const std::uint8_t> text, wxXmlDocument& document);

/// The firmware version × 1000 that a project was saved with, or −1 when the document is not a project of
/// this generation: root `project` with `variables` and `tables`, and a version from 3.0 up to 100.
int projectDocumentVersion(const wxXmlDocument& document);
