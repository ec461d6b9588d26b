#pragma once

#include "UI/properties/propertyItem.h"
#include "UI/settings/settingsPalette.h"

#include <wx/scrolwin.h>

class SettingsSpinCtrl;

/// One page of the settings dialog: a title, a description, and rows in the order in which they are added.
///
/// Each row is bound to a variable of the caller, which changes only at `commit`. Its control is named
/// "id.label". A stacked row has its label above the control, for long values.
class eSettingsCategory : public wxScrolledWindow {
public:
    eSettingsCategory(wxWindow* parent, const SettingsPalette& palette, const wxString& id,
                      const wxString& title, const wxString& description);

    const wxString& id() const { return m_id; }

    void addCheckBox(const wxString& label, bool* value);
    void addCheckBox(const wxString& label, int* value);
    /// A value that no item has shows as nothing, and stays unless the user chooses.
    void addChoice(const wxString& label, const ePropertyEnumList& items, int* value, bool stacked = false);
    void addColour(const wxString& label, Rgb* value);
    void addDirectory(const wxString& label, wxString* value);
    void addNumber(const wxString& label, int* value, int min, int max, int step = 1);

    /// Marks the numbers that are out of range, and answers the first of them; null when all are right.
    SettingsSpinCtrl* findInvalid();
    void commit();

private:
    /// A text that takes as many lines as its width asks for.
    wxWindow* createLabel(const wxString& text, Rgb colour);
    void addRow(wxWindow* label, wxWindow* control, bool stacked, std::function<void()> commit);

    const SettingsPalette& m_palette;
    wxString m_id;
    std::vector<SettingsSpinCtrl*> m_numbers;
    std::vector<std::function<void()>> m_commits;
};
