/*
 * Shows an import report as styled text in a modal dialog and can save it as plain text. The
 * report comes in pieces, each of which is appended and then given the font and colour that
 * `styleOf` picks for its kind.
 */
#include "UI/projects/importReportDialog.h"

#include "Foundation/files/wholeFiles.h"
#include "Foundation/texts/textNames.h"
#include "Project/import/importReport.h"
#include "UI/framework/colours.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/dialogFitting.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/messageBoxes.h"

#include <wx/textctrl.h>

namespace {

constexpr SchemeColour warningText{{255, 0, 0}, {255, 110, 110}};

wxTextAttr styleOf(ImportReport::Style style, const wxFont& normal) {
    switch (style) {
    case ImportReport::Style::section:
        // `Scaled` takes a factor, so a heading comes out at 14 points whatever the normal font
        // is: from 10 points the factor is 1.4.
        return {colourOf(Colours::text), wxNullColour, normal.Bold().Scaled(14.0f / normal.GetPointSize())};
    case ImportReport::Style::warning:
        return {colourOf(warningText), wxNullColour, normal.Bold()};
    case ImportReport::Style::normal:
        break;
    }
    return {colourOf(Colours::text), wxNullColour, normal};
}

void saveReport(wxWindow* parent, const ImportReport& report) {
    const wxString path = askFileToSave(parent, {.title = localizedText(Text::saveImportLogTitle),
                                                 .filters = localizedText(Text::textFileFilter) + "|*.txt"});
    // An empty path means that no file was chosen, so nothing is written or reported.
    if (path.empty()) return;
    if (writeWholeFile(path, report.plainText().utf8_string()))
        showInformation(parent, Text::fileSaved, Text::information);
    else
        showError(parent, Text::cannotSaveFile, Text::information);
}

} // namespace

void showImportReport(wxWindow* parent, const wxString& title, const ImportReport& report) {
    constexpr int border = 10;
    wxDialog dialog(parent, wxID_ANY, title, wxDefaultPosition, wxDefaultSize,
                    wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER);
    auto* text = new wxTextCtrl(&dialog, wxID_ANY, {}, wxDefaultPosition, scaled(wxSize(840, 820)),
                                wxTE_MULTILINE | wxTE_READONLY);
    for (const ImportReport::Piece& piece : report.pieces()) {
        // Taken before appending, so that the style covers just this piece and not the text before
        // it.
        const long start = text->GetLastPosition();
        text->AppendText(piece.text);
        text->SetStyle(start, text->GetLastPosition(), styleOf(piece.style, dialog.GetFont()));
    }

    auto* buttons = new DialogButtons(dialog, {.cancel = {}});
    // Capturing by reference works because `ShowModal` returns before the dialog and the report go
    // out of scope.
    buttons->addButton(localizedText(Text::saveImportLog), [&] { saveReport(&dialog, report); });
    auto* rows = new wxBoxSizer(wxVERTICAL);
    rows->Add(text, 1, wxEXPAND | wxALL, scaled(border));
    rows->Add(buttons, 0, wxEXPAND | wxLEFT | wxRIGHT | wxBOTTOM, scaled(border));
    dialog.SetSizer(rows);
    fitFrameToSizer(dialog);
    // wxWidgets takes the size given at creation as the minimum too. Lowering it after the fitting
    // lets the dialog open large and the text still shrink with it.
    text->SetMinSize(scaled(wxSize(300, 150)));
    // Appending has left the position at the end. The jump back is deferred until the event loop
    // runs, which is when the dialog is being shown.
    text->CallAfter([text] { // it is read from the beginning
        text->SetInsertionPoint(0);
        text->ShowPosition(0);
    });
    dialog.ShowModal();
}
