#pragma once

#include "Foundation/helpers/result.h"

// The book that F1 opens is the general help in the form that the toolkit's help viewer reads: one archive
// with the pictures, and for each language a project file, contents, an index and a page for each topic. The
// build makes it.

/// The entry of the book's index that leads to the pinout.
inline constexpr char connectorsKeyword[] = "Device connectors";

/// The name in the archive of a language's project file.
wxString helpBookProject(int language);

/// Makes the archive of the help below `helpFolder`. The book serves both editions, so it shows the parts of
/// each, behind the edition's name. Links to anything but its own pages become plain text.
Result<void> writeHelpBook(const wxString& helpFolder, const wxString& archive);
