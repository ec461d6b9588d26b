#pragma once

#include "Foundation/helpers/result.h"

#include <wx/datetime.h>

#include <cstdint>
#include <span>
#include <vector>

class eMemoryMap;
class wxXmlDocument;

/// The native project file (.qorn3, .qor3): a ZIP archive with three deflated members.
///
///     projectqorneroxv3.crypted   the project XML, at most 1 MiB; the only one that is read back
///     variables.crypted           the variables image, without the device password
///     tables.crypted              the tables image
///
/// Each member is enciphered with fixed key 0 and then with the Triple-DES keys; up to 7 bytes at its end
/// stay plain. The images carry what the XML holds, for tools that want the bytes.

/// Saves the project. The old file stays whole until the new one lies complete on the disk. With
/// `recordName` the open values live in this file from now on; a copy made beside it passes false.
Result<void> writeProjectFile(eMemoryMap& map, const wxString& path, bool recordName = true);

/// Saves the project as plain XML.
Result<void> writeProjectXmlFile(const eMemoryMap& map, const wxString& path);

/// Reads the project XML of a project file, or of a file that is plain project XML (partial projects are).
/// Nothing is unpacked to the disk. The document may still be anything: see `projectDocumentVersion`.
Result<void> readCryptedProject(const wxString& path, wxXmlDocument& document);

/// The live variables image as files may hold it: without the device password.
std::vector<std::uint8_t> copyVariablesForFile(const eMemoryMap& map);

/// The live tables image, as far as the firmware uses it.
std::vector<std::uint8_t> copyTablesForFile(const eMemoryMap& map);

/// Puts the bytes of a project, partial project or package on the disk. On failure an existing file is
/// unchanged.
Result<void> writePackageFile(const wxString& path, std::span<const std::uint8_t> bytes);
