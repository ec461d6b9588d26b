#pragma once

#include "Project/files/baseMaps.h"

#include <wx/dialog.h>

class wxListBox;
class wxTextCtrl;

/// Lets the user pick one of the ready projects that come with the program.
class eBaseMapLoader : public wxDialog {
public:
    eBaseMapLoader(wxWindow* parent, std::vector<BaseMap> maps);

    const BaseMap& selectedMap() const;

private:
    void describe();

    std::vector<BaseMap> m_maps;
    wxListBox* m_list;
    wxTextCtrl* m_description;
};
