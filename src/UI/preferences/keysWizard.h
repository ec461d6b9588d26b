#pragma once

#include "Application/shell/keyCapture.h"
#include "UI/properties/propertyWindow.h"

/// The shortcut editor: the user chooses a function, presses Assign, and then the keys for it.
///
/// It works on a copy of the shortcuts, which OK puts in force and into the options file.
class eKeysWizard : public ePropertyWindow {
public:
    eKeysWizard(wxWindow* parent, const wxString& title);

private:
    PropertyRows rows();
    void beginCapture();
    void onKey(wxKeyEvent& event);
    void onOk() override;

    eShortcutTable m_shortcuts = shortcutTable();
    int m_selected = 0;
    std::optional<KeyCapture> m_capture;
};
