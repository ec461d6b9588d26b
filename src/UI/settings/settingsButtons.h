#pragma once

#include "UI/settings/settingsPalette.h"

#include <wx/panel.h>

class wxTextCtrl;

/// A flat button of the settings dialog, pressed by a click or by Space.
class SettingsButton : public wxControl {
public:
    virtual void press() = 0;

protected:
    SettingsButton(wxWindow* parent, const SettingsPalette& palette);
    virtual void paint(wxDC& dc) = 0;
    /// Fills the whole button, frames it, and writes into its middle.
    void paintFace(wxDC& dc, const wxColour& ground, Rgb frame, const wxString& text, const wxColour& ink);

    const SettingsPalette& m_palette;
    bool m_pushed = false;
};

class SettingsCheckBox : public SettingsButton {
public:
    SettingsCheckBox(wxWindow* parent, const SettingsPalette& palette, bool checked)
        : SettingsButton(parent, palette), m_checked(checked) {}

    bool isChecked() const { return m_checked; }
    void press() override;

private:
    void paint(wxDC& dc) override;

    bool m_checked;
};

/// Shows a colour with its code, and asks for another.
class SettingsColourButton : public SettingsButton {
public:
    SettingsColourButton(wxWindow* parent, const SettingsPalette& palette, Rgb colour)
        : SettingsButton(parent, palette), m_colour(colour) {}

    Rgb colour() const { return m_colour; }
    void press() override;

private:
    void paint(wxDC& dc) override;

    Rgb m_colour;
};

/// A folder to type or to browse for. `message` is the title of the folder dialog.
class SettingsDirectoryPicker : public wxPanel {
public:
    SettingsDirectoryPicker(wxWindow* parent, const SettingsPalette& palette, const wxString& path,
                            const wxString& message);

    wxString path() const;

private:
    wxTextCtrl* m_field;
};
