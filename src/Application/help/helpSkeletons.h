#pragma once

#include <wx/string.h>

#include <vector>

class HelpFiles;
struct HelpSubjects;

// Keeps the help files in step with the definitions. What writers wrote is never touched. Both functions
// return a message for each file that could not be read or written, and go on with the others.

/// Gives every node of the configuration tree and every window of the explorer that lacks one an item with a
/// header and an English default text, and every parameter page a row for each of its parameters.
std::vector<wxString> addMissingHelpItems(HelpFiles& files, const HelpSubjects& subjects);

/// The same for copies of the tree's files in the folder "UpdatedHelp". There bodies of the older form are
/// also turned into parts, and each parameter's row is told its editions.
std::vector<wxString> upgradeHelp(const HelpFiles& files, const HelpSubjects& subjects);
