#pragma once

#include "Foundation/helpers/result.h"

#include <memory>
#include <set>
#include <span>
#include <vector>

class eConfigTreeStructure;
class eLogMap;
class eMemoryMap;

/// One thing that two projects hold differently, in the words and units that the user reads.
struct eProjectDifference {
    wxString label;
    wxString current = {};  ///< the open project's value
    wxString compared = {}; ///< the file's
    std::vector<eProjectDifference> parts = {};
    wxString place = {}; ///< the page; empty for what is a window of its own

    bool operator==(const eProjectDifference&) const = default;
};

/// The project of a file.
struct ComparedProject {
    std::unique_ptr<eMemoryMap> map;
    /// What the map cannot hold, since its firmware lacks it, as one kind of difference; mostly empty.
    std::vector<eProjectDifference> lacking = {};
};

/// Reads a project file into a map of its own, converted to this firmware version.
Result<ComparedProject> readComparedProject(const wxString& path, int firmwareVersion);

/// Every difference between two maps of one definition, as a tree: variables, tables, user functions and user
/// names, of each what differs, and below a table its cells. Empty when the projects are equal. What belongs
/// to the ECU, such as the device password, and what only wizards remember are no settings, and are left out.
std::vector<eProjectDifference> compareProjects(eMemoryMap& current, eMemoryMap& compared,
                                                const eConfigTreeStructure& tree, const eLogMap& channels);

/// Where such differences are, for a message: settings go by their pages, tables by their windows. Of a page
/// whose name others have, too, such as "Parameters", it is the path.
std::set<wxString> placesOf(std::span<const eProjectDifference> kinds);

/// Where the user has set up something, compared with the defaults, that another project would replace.
std::set<wxString> replacedSetUp(const eMemoryMap& open, const eMemoryMap& next,
                                 const eConfigTreeStructure& tree, const eLogMap& channels);
