/*
 * Builds the menu rows for the user's log presets and runs the dialog that edits them. The
 * settings hold the one list that counts: the menu is built from it on each call, and the dialog
 * works on a copy that it writes back whole after a change. A row that fills a page looks up the
 * live channels only when it is chosen. Saving and managing end with `saveConfig`, whose failure
 * the user is shown.
 */
#include "UI/logGraph/presetsMenu.h"

#include "Application/desktops/sharedChannels.h"
#include "Application/liveData/liveData.h"
#include "Application/logView/logPresets.h"
#include "Foundation/helpers/textHelpers.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/optionsFile.h"
#include "Foundation/texts/systemLanguage.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/menuLabel.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/textField.h"

#include <wx/button.h>
#include <wx/dialog.h>
#include <wx/listbox.h>

#include <algorithm>
#include <vector>

namespace {

/// The dialog of the presets goes by the system's region, not by the language of the texts.
wxString inRegion(const wchar_t* english, const wchar_t* polish) {
    return detectSystemLanguage() == SystemRegion::polish ? polish : english;
}

/// Asks until the user gives a name that no other preset has. Empty when he cancels or leaves it as it is.
wxString askPresetName(wxWindow* parent, const wxString& prompt, const wxString& caption,
                       const wxString& present) {
    // A name that is taken comes back as the start text of the next round, so the user can alter
    // it instead of typing it again.
    for (wxString name = present;;) {
        TextDialog dialog(parent, prompt, caption, name);
        if (dialog.ShowModal() != wxID_OK) return {};
        name = withoutControls(dialog.GetValue());
        // This has to come before the search for duplicates: when a preset is renamed, its own
        // name is in the list and would be reported as taken. For a new preset `present` is empty,
        // so an empty entry counts as a cancel here.
        if (name == present) return {};
        if (std::ranges::count(appSettings().logPresets(), name, &eLogPreset::name) == 0) return name;
        showWarning(parent, localizedText(Text::presetNameTaken, name), caption);
    }
}

/// The dialog in which the user renames, orders and deletes his log presets, or goes back to the delivered
/// ones. Every change counts at once.
class eManagePresetsDialog : public wxDialog {
public:
    // The presets are copied, because `store` clears the settings' list before it fills it again
    // from `m_presets`; a mere reference would be emptied by that. Cancel is the only standard
    // button, since there is nothing left to confirm or take back.
    explicit eManagePresetsDialog(wxWindow* parent)
        : wxDialog(parent, wxID_ANY, inRegion(L"Manage Presets", L"Zarządzaj presetami")),
          m_presets(appSettings().logPresets()),
          m_list(new wxListBox(this, wxID_ANY, wxDefaultPosition, scaled(wxSize(320, 240)))) {
        const int gap = scaled(5);
        auto* buttons = new wxBoxSizer(wxVERTICAL);
        const auto addButton = [&](const wxString& label, std::function<void()> action) {
            wxButton* button = createButton(this, label, std::move(action));
            buttons->Add(button, 0, wxEXPAND | wxBOTTOM, gap);
            return button;
        };
        addButton(inRegion(L"&Rename", L"&Nazwij"), [this] { rename(); });
        // These two are kept as members because `updateButtons` switches them with the selection.
        // The other buttons stay enabled, so `rename` and `remove` check for themselves that
        // something is selected.
        m_up = addButton(inRegion(L"Move Up", L"Do &góry"), [this] { move(-1); });
        m_down = addButton(inRegion(L"Move Down", L"W &dół"), [this] { move(1); });
        buttons->AddStretchSpacer();
        addButton(inRegion(L"&Delete", L"&Usuń"), [this] { remove(); });
        addButton(inRegion(L"De&faults", L"Do&myślne"), [this] { restoreDefaults(); });

        auto* row = new wxBoxSizer(wxHORIZONTAL);
        row->Add(m_list, 1, wxEXPAND | wxRIGHT, 2 * gap);
        row->Add(buttons, 0, wxEXPAND);
        auto* column = new wxBoxSizer(wxVERTICAL);
        column->Add(row, 1, wxEXPAND | wxLEFT | wxRIGHT | wxTOP, 2 * gap);
        column->Add(new DialogButtons(*this, {.cancel = {}}), 0, wxEXPAND | wxALL, 2 * gap);
        SetSizerAndFit(column);

        m_list->Bind(wxEVT_LISTBOX, [this](wxCommandEvent&) { updateButtons(); });
        // Fills the list box and selects the first preset. It comes last in the constructor, as it
        // needs the list and both move buttons to exist.
        store(0);
    }

private:
    // `askPresetName` compares with the names in the settings, which equal those of `m_presets`
    // because each change goes through `store`.
    void rename() {
        const int selected = m_list->GetSelection();
        if (selected == wxNOT_FOUND) return;
        const wxString name = askPresetName(this, inRegion(L"Rename preset:", L"Nowa nazwa:"), GetTitle(),
                                            m_presets[selected].name);
        if (name.empty()) return;
        m_presets[selected].name = name;
        store(selected);
    }

    void move(int step) {
        const int selected = m_list->GetSelection(), other = selected + step;
        // The test for `wxNOT_FOUND` is needed beside the range check: without a selection
        // `selected` is −1, and a step of 1 would give 0, a valid place. With three presets,
        // moving down from 2 gives 3 and is refused.
        if (selected == wxNOT_FOUND || other < 0 || other >= std::ssize(m_presets)) return;
        std::swap(m_presets[selected], m_presets[other]);
        // The selection goes along with the moved preset, so that pressing the button again moves
        // the same one further.
        store(other);
    }

    void remove() {
        const int selected = m_list->GetSelection();
        if (selected == wxNOT_FOUND) return;
        m_presets.erase(m_presets.begin() + selected);
        // The old index now belongs to the preset behind the deleted one. After the last was
        // deleted, `store` falls back to the new last: deleting index 4 of five selects min(4, 3)
        // = 3.
        store(selected);
        // With no preset left the dialog has nothing to edit. The next call of `presetsMenu` finds
        // the empty list and takes the firmware's presets.
        if (m_presets.empty()) EndModal(wxID_OK);
    }

    // Goes round `store`, which would write the presets of `m_presets` back. The dialog has to
    // close at once, since its own list no longer matches the settings.
    void restoreDefaults() {
        if (!confirm(this, {.text = Text::askRestoreDefaultPresets,
                            .caption = Text::managePresets,
                            .isWarning = true,
                            .isHarmless = true}))
            return;
        appSettings().clearLogPresets(); // the menu fills an empty list
        EndModal(wxID_OK);
    }

    /// Hands the list to the settings and shows it.
    void store(int selected) {
        // Settings and list box are emptied and filled in the same loop, so an index in the box is
        // the index in `m_presets` and in the settings as well. The other methods rely on this.
        appSettings().clearLogPresets();
        m_list->Clear();
        for (const eLogPreset& preset : m_presets) {
            appSettings().addLogPreset(preset);
            m_list->Append(preset.name);
        }
        // Without presets nothing may be selected, and size − 1 would wrap round, the size being
        // unsigned.
        if (!m_presets.empty()) m_list->SetSelection(std::min<int>(selected, m_presets.size() - 1));
        if (!m_presets.empty()) m_list->EnsureVisible(m_list->GetSelection());
        updateButtons();
    }

    // Without a selection `selected` is −1, which disables both buttons. The first preset cannot
    // go up, nor the last down.
    void updateButtons() {
        const int selected = m_list->GetSelection();
        m_up->Enable(selected > 0);
        m_down->Enable(selected >= 0 && selected + 1 < std::ssize(m_presets));
    }

    std::vector<eLogPreset> m_presets;
    wxListBox* m_list;
    wxWindow* m_up;
    wxWindow* m_down;
};

// Turns the tree of items into menu rows and calls itself for the submenus. A negative `preset`
// marks an item that fills no page; its row gets no action.
MenuRows rowsOf(const std::vector<PresetMenuItem>& items, int page) {
    MenuRows rows;
    for (const PresetMenuItem& item : items) {
        rows.push_back({.label = menuLabelOf(item.label), .submenu = rowsOf(item.submenu, page)});
        if (item.preset < 0) continue;
        // The preset is captured as a copy, because the action runs later and must not depend on
        // an index or reference into a list that may have changed. The live channels, in contrast,
        // are asked for when it runs.
        rows.back().run = [page, preset = appSettings().logPresets()[item.preset]] {
            graphPages().pages[page].channels = pageOfPreset(preset, liveLogMap());
        };
    }
    return rows;
}

// The dialogs have no parent window here, because a menu row knows only its page. The preset takes
// the channels the page has once the name is given.
void savePreset(int page) {
    const wxString name = askPresetName(nullptr, "Preset name: ", "Save Preset", {});
    if (name.empty()) return;
    appSettings().addLogPreset(presetOfPage(name, graphPages().pages[page].channels, liveLogMap()));
    showFailure(nullptr, saveConfig());
}

void managePresets() {
    // The dialog has already put its changes into the settings, so the file is written however it
    // was closed.
    eManagePresetsDialog(nullptr).ShowModal();
    showFailure(nullptr, saveConfig());
}

} // namespace

MenuRows presetsMenu(int page) {
    const std::vector<eLogPreset>& presets = appSettings().logPresets();
    if (presets.empty())
        for (const eLogPreset& preset : liveLogMap().presets())
            appSettings().addLogPreset(preset);

    // By now the list holds either the user's presets or those just taken from the firmware's
    // definition, so both the tree and the count below include them.
    MenuRows rows = rowsOf(presetMenuTree(presets), page);
    rows.emplace_back();
    // The limit is checked while the menu is built, not when the row is chosen.
    rows.push_back(
        {localizedText(Text::presetSave), [=] { savePreset(page); }, presets.size() < mostPresetsInMenu});
    rows.push_back({localizedText(Text::presetManage), managePresets});
    return rows;
}
