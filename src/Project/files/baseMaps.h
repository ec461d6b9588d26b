#pragma once

#include <wx/string.h>

#include <vector>

/// A ready project to start from, with what its maker says about it in a text file of the same name.
struct BaseMap {
    wxString fileName; ///< without the folder
    wxString description;

    wxString name() const { return fileName.BeforeLast('.'); }
};

/// The project files of both editions in a folder, by name. Subfolders do not count.
std::vector<BaseMap> findBaseMaps(const wxString& folder);
