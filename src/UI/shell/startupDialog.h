#pragma once

#include "Foundation/helpers/runMode.h"

#include <wx/dialog.h>

class SelectableBitmapPanel;
class wxCheckBox;

/// Asks for which ECU edition the client shall run, before there is any other window.
class StartupDialog : public wxDialog {
public:
    StartupDialog();

    Edition edition() const;
    /// The next starts shall not ask.
    bool isRemembered() const;

private:
    void select(Edition edition);

    SelectableBitmapPanel* m_nerox;
    SelectableBitmapPanel* m_vetrano;
    wxCheckBox* m_remember;
};
