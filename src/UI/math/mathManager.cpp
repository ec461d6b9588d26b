#include "UI/math/mathManager.h"

#include "Application/math/mathChannelStore.h"
#include "Foundation/texts/textNames.h"
#include "UI/desktops/childrenManager.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/labelWrapping.h"
#include "UI/framework/messageBoxes.h"
#include "UI/math/mathEditor.h"

#include <wx/button.h>
#include <wx/listctrl.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

namespace {

constexpr int margin = 8;

class MathManager : public wxDialog {
public:
    explicit MathManager(wxWindow* parent)
        : wxDialog(parent, wxID_ANY, localizedText(Text::mathChannels), wxDefaultPosition, wxDefaultSize,
                   wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
          m_list(new wxListView(this, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                                wxLC_REPORT | wxLC_SINGLE_SEL)) {
        m_list->AppendColumn(localizedText(Text::channelColumn), wxLIST_FORMAT_LEFT, scaled(190));
        m_list->AppendColumn(localizedText(Text::expressionColumn), wxLIST_FORMAT_LEFT, scaled(390));
        m_list->AppendColumn(localizedText(Text::unitColumn), wxLIST_FORMAT_LEFT, scaled(80));
        layOut();
        refreshList(noChannel);

        m_list->Bind(wxEVT_LIST_ITEM_SELECTED, [this](wxListEvent&) { updateButtons(); });
        m_list->Bind(wxEVT_LIST_ITEM_DESELECTED, [this](wxListEvent&) { updateButtons(); });
        m_list->Bind(wxEVT_LIST_ITEM_ACTIVATED,
                     [this](wxListEvent& event) { editChannel(static_cast<int>(event.GetData())); });
    }

private:
    void layOut() {
        const auto row = wxSizerFlags().Border(wxLEFT | wxRIGHT | wxTOP, scaled(margin));
        auto* content = new wxBoxSizer(wxVERTICAL);
        const auto addText = [&](const wxString& text) {
            auto* label = new wxStaticText(this, wxID_ANY, wxControl::EscapeMnemonics(text));
            wrapLabel(*label, scaled(720));
            content->Add(label, row);
        };
        content->Add(m_list, wxSizerFlags(row).Expand().Proportion(1));
        auto* buttons = new wxBoxSizer(wxHORIZONTAL);
        const auto addButton = [&](Text label, std::function<void()> action) {
            wxButton* button = createButton(this, localizedText(label), std::move(action));
            buttons->Add(button, wxSizerFlags().Border(wxRIGHT, scaled(margin)));
            return button;
        };
        addButton(Text::add, [this] { editChannel(noChannel); });
        m_edit = addButton(Text::edit, [this] { editChannel(selectedChannel()); });
        m_remove = addButton(Text::remove, [this] { removeChannel(selectedChannel()); });
        content->Add(buttons, row);
        addText(localizedText(Text::mathChannelsHint));
        if (const wxString& fault = mathChannelStore().loadError(); !fault.empty()) addText(fault);
        content->Add(new DialogButtons(*this, {.ok = "", .cancel = localizedText(Text::close)}),
                     wxSizerFlags().Expand().Border(wxALL, scaled(margin)));
        SetSizerAndFit(content);
        SetSize(scaled(wxSize(750, 450)));
    }

    int selectedChannel() const {
        const long row = m_list->GetFirstSelected();
        return row < 0 ? noChannel : static_cast<int>(m_list->GetItemData(row));
    }

    void refreshList(int selected) {
        m_list->DeleteAllItems();
        for (const auto& [id, channel] : mathChannelStore().definitions().channels) {
            wxString oneLine = channel.expression;
            oneLine.Replace("\n", " ");
            const long row = m_list->InsertItem(m_list->GetItemCount(), channel.name);
            m_list->SetItem(row, 1, oneLine);
            m_list->SetItem(row, 2, channel.unit);
            m_list->SetItemData(row, id);
            if (id != selected) continue;
            m_list->Select(row);
            m_list->Focus(row);
        }
        updateButtons();
    }

    void updateButtons() {
        for (wxButton* button : {m_edit, m_remove})
            button->Enable(selectedChannel() != noChannel);
    }

    void editChannel(int id) {
        if (const auto saved = editMathChannel(this, id)) showChange(*saved);
    }

    void removeChannel(int id) {
        const wxString& name = mathChannelStore().findById(id)->name;
        if (!confirm(this, {.text = localizedText(Text::askRemoveMathChannel, name),
                            .caption = Text::mathChannels,
                            .isWarning = true}))
            return;
        if (const auto removed = mathChannelStore().remove(id))
            showChange(noChannel);
        else
            showError(this, removed.error(), Text::mathChannels);
    }

    void showChange(int selected) {
        refreshList(selected);
        m_list->SetFocus();
        childrenManager().updateAllChildren();
    }

    wxListView* m_list;
    wxButton* m_edit = nullptr;
    wxButton* m_remove = nullptr;
};

} // namespace

void showMathChannelManager(wxWindow* parent) {
    MathManager(parent).ShowModal();
}
