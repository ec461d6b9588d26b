/*
 * Puts a read-only text field over a single OK button in a resizable dialog, which lives on the
 * stack and blocks until it is closed.
 */
#include "UI/framework/errorWindow.h"

#include "UI/framework/dialogButtons.h"
#include "UI/framework/displayScale.h"

#include <wx/dialog.h>
#include <wx/sizer.h>
#include <wx/textctrl.h>

void showErrorWindow(wxWindow* parent, const wxString& title, const wxString& text, const wxSize& size) {
    wxDialog window(parent, wxID_ANY, title, wxDefaultPosition, scaled(size),
                    wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER);
    auto* const report = new wxTextCtrl(&window, wxID_ANY, text, wxDefaultPosition, wxDefaultSize,
                                        wxTE_MULTILINE | wxTE_READONLY);
    report->SetFont(wxFontInfo(11));
    report->SetInsertionPoint(0); // what matters most begins it

    auto* rows = new wxBoxSizer(wxVERTICAL);
    // The proportion of 1 gives the text all height that the button row leaves.
    rows->Add(report, wxSizerFlags(1).Expand().Border(wxALL, scaled(10)));
    rows->Add(new DialogButtons(window, {.cancel = ""}),
              wxSizerFlags().Expand().Border(wxRIGHT | wxBOTTOM, scaled(10)));
    // Set without fitting, so the dialog keeps the size asked for.
    window.SetSizer(rows);
    window.ShowModal();
}
