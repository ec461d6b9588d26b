#pragma once

class EcuWriter;
class eMemoryMap;
class wxXmlDocument;

/// Preset documents (trigger presets, user CAN streams) hold some variables and tables in the layout of the
/// project XML. Applying one changes only what it names: no defaults, no version conversion.
///
/// With a writer each change goes to the ECU at once, and each variable is an undo step of its own. False
/// when a connected ECU did not take a change: the user must hear of it.

bool loadXmlVariables(eMemoryMap& map, const wxXmlDocument& document, EcuWriter* ecu);

/// A document table with fewer columns or rows than the map's is continued: from its last column (rising by
/// 1 for an axis) and its last row. False also when the document has no `tables`.
bool loadXmlTables(eMemoryMap& map, const wxXmlDocument& document, EcuWriter* ecu);
