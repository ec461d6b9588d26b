#pragma once

#include "Foundation/helpers/result.h"

class DocumentPaths;
class eMemoryMap;

/// The copies that the client makes by itself, in the folder "QuickSave" of each car: of what was made
/// permanent, of what no other file holds when it has to go, and of what a car lacks that is not there then.
/// They are ordinary projects, named by date, time and reason:
///
///     20261216_1633_42_replaced.qorn3
///
/// A car keeps the newest hundred of each reason. One that the user has renamed, or saved over, is his own.
enum class CopyReason { permanent, loaded, replaced, exit, upgrade };

/// Where a copy of this moment belongs among the files of a device. The folder is made, too, and no other
/// copy has this name.
wxString quickSaveFile(CopyReason reason, const DocumentPaths& device);

/// The newest copy of a device, if it was made when the client or other values left the car behind; empty
/// otherwise.
wxString copyOfLastExit(const DocumentPaths& device);

/// Copies the map for its car, unless the newest copy holds the same values. Returns the path of the one or
/// the other.
Result<wxString> writeQuickSaveCopy(eMemoryMap& map, CopyReason reason);
