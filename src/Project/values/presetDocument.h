#pragma once

#include "Foundation/helpers/result.h"

#include <memory>

class eMemoryMap;
class wxXmlDocument;

/// Preset documents (trigger presets, the start of a throttle calibration) hold some variables and tables in
/// the layout of the project XML. Applying one changes only what it names: no defaults, no version
/// conversion, and never the device password.
///
/// On the main memory map they go to the ECU when the edit ends in which they are loaded, and its failure
/// says that the connected ECU did not take all of them. The undo step is the caller's.

/// Reads the file, or else the one with a "b" behind its name. Null when neither holds `variables`.
std::unique_ptr<wxXmlDocument> openPresetDocument(const wxString& path);

Result<void> loadXmlVariables(eMemoryMap& map, const wxXmlDocument& document);

/// A document table with fewer columns or rows than the map's is continued: from its last column (rising by
/// 1 for an axis) and its last row. Fails without a change when the document has no `tables`, or a
/// damaged one.
Result<void> loadXmlTables(eMemoryMap& map, const wxXmlDocument& document);
