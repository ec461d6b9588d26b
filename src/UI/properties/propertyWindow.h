#pragma once

#include "UI/framework/dialogButtons.h"
#include "UI/properties/propertyPage.h"

#include <wx/dialog.h>

/// A modal dialog that consists of rows to edit: most small editors, settings and wizards.
///
/// It is used directly, for a handful of variables,
///
///     ePropertyWindow window(this, "Autotune", [&] {
///         return PropertyRows{numberRow("Minimum RPM", record.minimumRpm, {.maximum = 15000, .step = 10}),
///                             switchRow("Use lambda target", record.useTarget)};
///     });
///     if (window.layoutAndShow(340, 220)) run(record);
///
/// or as the base of a dialog with a life of its own, which overrides `onOk`. Rows follow each other's values
/// as on every `PropertyPage`. A changed value is stored at once; Cancel takes nothing back, so a dialog that
/// must leave its data alone until OK binds its rows to a copy. Return stores what is being typed, and
/// otherwise presses OK.
class ePropertyWindow : public wxDialog {
public:
    ePropertyWindow(wxWindow* parent, const wxString& title, PropertyPage::Description rows,
                    const DialogLabels& buttons = {});

    /// A further button, at the left. Its action finds the value being typed stored.
    wxButton* addButton(const wxString& label, std::function<void()> action);
    /// The button "Clear all": asks, then empties every row that can be empty, such as channels.
    void addClearAllButton();

    /// Shows the dialog and waits for the user. Answers whether he left it with OK. Widths are 96-DPI units;
    /// without one the labels get what they need.
    bool layoutAndShow(int width = 450, int labelWidth = 0);

    PropertyPage& page() { return *m_page; }

    /// Set by a dialog that asks about changes before Cancel or Escape closes it: whether it may close. It
    /// finds the value being typed stored.
    std::function<bool()> mayClose;

protected:
    /// The user pressed OK, and the value he was typing is stored. An override that finds something wrong
    /// says so and returns; the base closes the dialog.
    virtual void onOk();
    /// The user pressed Cancel or Escape, or closed the window.
    virtual void onCancel();

private:
    /// Room for all rows, as far as the display allows.
    int wantedHeight();
    void grow();

    PropertyPage* m_page;
    DialogButtons* m_buttons;
};
