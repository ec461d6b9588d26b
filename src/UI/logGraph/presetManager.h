#pragma once

#include "Foundation/settings/logPreset.h"

#include <wx/dialog.h>

#include <vector>

class wxListBox;

/// The dialog in which the user renames, orders and deletes his log presets, or goes back to the delivered
/// ones. Every change counts at once.
class eManagePresetsDialog : public wxDialog {
public:
    explicit eManagePresetsDialog(wxWindow* parent);

private:
    void rename();
    void move(int step);
    void remove();
    void restoreDefaults();
    /// Hands the list to the settings and shows it.
    void store(int selected);
    void updateButtons();

    std::vector<eLogPreset> m_presets;
    wxListBox* m_list;
    wxWindow* m_up;
    wxWindow* m_down;
};

/// Asks until the user gives a name that no other preset has. Empty when he cancels or leaves it as it is.
wxString askPresetName(wxWindow* parent, const wxString& prompt, const wxString& caption,
                       const wxString& present);
