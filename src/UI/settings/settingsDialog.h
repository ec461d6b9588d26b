#pragma once

#include "UI/settings/settingsCategory.h"

#include <wx/dialog.h>

class eSettingsNavigation;

/// A dialog of categories at the left and their pages at the right. It knows no particular setting:
///
///     eSettingsDialog dialog(frame, "Options", darkMode);
///     dialog.addCategory("general", "General", "How the program looks.").addCheckBox("Toolbar", &toolbar);
///     if (dialog.execute()) store(toolbar);
///
/// The bound variables change only at OK, and only when every number on every page is within its range.
class eSettingsDialog : public wxDialog {
public:
    eSettingsDialog(wxWindow* parent, const wxString& title, bool darkMode);

    /// Throws `std::logic_error` for an id that is taken.
    eSettingsCategory& addCategory(const wxString& id, const wxString& title, const wxString& description);
    void selectCategory(std::size_t index);

    /// Shows the dialog in the middle of the display; true when the user left it with OK.
    bool execute();

    bool TransferDataFromWindow() override;

private:
    const SettingsPalette& m_palette;
    eSettingsNavigation* m_navigation;
    wxSizer* m_pages;
    std::vector<eSettingsCategory*> m_categories;
};
