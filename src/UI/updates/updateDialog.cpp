/*
 * Builds one block for each release, with its version, a button for its web page and, after an
 * unasked check, a box to skip it. The boxes are kept beside their build numbers, and the caller
 * reads them through `ignoredBuilds` once the modal dialog has ended but while the object still
 * lives. The ticks count however the dialog was ended.
 */
#include "UI/updates/updateDialog.h"

#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/labelWrapping.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/webBrowser.h"

#include <wx/statline.h>

UpdateDialog::UpdateDialog(wxWindow* parent, long runningBuild, const std::vector<UpdateRelease>& releases,
                           bool userRequested)
    : wxDialog(parent, wxID_ANY, localizedText(Text::softwareUpdate), wxDefaultPosition, wxDefaultSize,
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER) {
    constexpr int border = 16;
    auto* rows = new wxBoxSizer(wxVERTICAL);
    const auto addText = [&](const wxString& text) {
        // An ampersand would otherwise be taken for the mark of a shortcut key and not be shown.
        auto* label = new wxStaticText(this, wxID_ANY, wxControl::EscapeMnemonics(text));
        wrapLabel(*label, scaled(540));
        rows->Add(label, 0, wxEXPAND | wxALL, border);
    };
    const auto addLine = [&] { rows->Add(new wxStaticLine(this), 0, wxEXPAND | wxLEFT | wxRIGHT, border); };

    addText(localizedText(Text::yourVersion, firmwareVersionText(runningBuild)));
    for (const UpdateRelease& release : releases) {
        addLine();
        addText(localizedText(release.isMaster() ? Text::newMasterVersion : Text::newBetaVersion,
                              release.version));
        if (!userRequested) {
            // The dialog owns the box as its parent; the list only borrows the pointer.
            m_checkBoxes.emplace_back(release.build,
                                      new wxCheckBox(this, wxID_ANY, localizedText(Text::skipThisVersion)));
            rows->Add(m_checkBoxes.back().second, 0, wxLEFT | wxRIGHT | wxBOTTOM, border);
        }
        auto* visit = new wxButton(this, wxID_ANY, localizedText(Text::visitWebpage));
        // The address is copied into the handler, which runs when the constructor's reference to
        // `releases` is long gone.
        visit->Bind(wxEVT_BUTTON, [this, url = release.url](wxCommandEvent&) { onOpenLink(url); });
        rows->Add(visit, 0, wxALIGN_RIGHT | wxRIGHT | wxBOTTOM, border);
    }
    addLine();
    rows->Add(new DialogButtons(
                  *this, {.ok = {}, .cancel = localizedText(userRequested ? Text::close : Text::later)}),
              0, wxEXPAND | wxALL, border);
    // The button is found by its id, so this must follow the making of `DialogButtons`. Return
    // then dismisses the dialog instead of opening a page.
    SetDefaultItem(FindWindow(wxID_CANCEL));
    FindWindow(wxID_CANCEL)->SetFocus();
    SetSizerAndFit(rows);
}

std::vector<long> UpdateDialog::ignoredBuilds() const {
    std::vector<long> builds;
    for (const auto& [build, box] : m_checkBoxes)
        if (box->IsChecked()) builds.push_back(build);
    return builds;
}

void UpdateDialog::onOpenLink(const wxString& url) {
    // An opened page ends the dialog. Otherwise it stays open, and the address is shown so that
    // the user can go there by hand.
    if (webBrowser()(url)) return EndModal(wxID_OK);
    showInformation(this, localizedText(Text::downloadPageNotOpened) + "\n\n" + url, Text::softwareUpdate);
}
