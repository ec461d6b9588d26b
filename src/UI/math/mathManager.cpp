#include "UI/math/mathManager.h"

#include "Application/liveData/liveData.h"
#include "Application/math/mathChannelStore.h"
#include "Application/math/mathReferences.h"
#include "Foundation/texts/textNames.h"
#include "UI/desktops/childrenManager.h"
#include "UI/framework/colours.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/labelWrapping.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/numberCtrl.h"
#include "UI/properties/chooseChannelDialog.h"

#include <wx/button.h>
#include <wx/dialog.h>
#include <wx/listctrl.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

namespace {

constexpr int margin = 8;
constexpr SchemeColour errorColour{{190, 0, 0}, {255, 130, 120}};
constexpr int longestUnit = 32;
constexpr std::size_t prefixLength = std::string_view(MathChannel::namePrefix).size();

/// The dialog for one math channel: its name, formula, decimals and unit. `noChannel` is for a new one.
///
/// OK saves the channel. What the store refuses is told under the fields, and the dialog stays as the user
/// filled it. F4 inserts a channel from the chooser into the formula.
class MathEditor : public wxDialog {
public:
    MathEditor(wxWindow* parent, int id)
        : wxDialog(parent, wxID_ANY, id == noChannel ? "Add math channel" : "Edit math channel",
                   wxDefaultPosition, wxDefaultSize, wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
          m_id(id) {
        MathChannelInput shown;
        if (const MathChannel* channel = mathChannelStore().findById(id)) shown = *channel;

        m_name = new TextField(this, shown.name.Mid(prefixLength));
        m_name->SetMaxLength(prefixLength + MathChannel::longestName);
        m_expression = new wxTextCtrl(this, wxID_ANY, shown.expression, wxDefaultPosition, wxDefaultSize,
                                      wxTE_MULTILINE);
        wxButton* insert =
            createButton(this, localizedText(Text::insertChannel), [this] { insertChannel(); });
        m_decimals = new wxNumberCtrl(this, shown.decimalPoints);
        m_decimals->setRange(0, MathChannel::mostDecimalPoints);
        m_unit = new TextField(this, shown.unit, wxSize(scaled(120), -1));
        m_unit->SetMaxLength(longestUnit);
        m_error = new wxStaticText(this, wxID_ANY, {});
        m_error->SetForegroundColour(colourOf(errorColour));
        layOut(insert);
        m_name->SetFocus();

        Bind(
            wxEVT_BUTTON, [this](wxCommandEvent&) { save(); }, wxID_OK);
        Bind(wxEVT_CHAR_HOOK, [this](wxKeyEvent& event) {
            if (event.GetKeyCode() == WXK_F4 && !event.HasAnyModifiers())
                insertChannel();
            else
                event.Skip();
        });
    }

    int channel() const { return m_id; }

private:
    void layOut(wxWindow* insertButton) {
        const auto label = [this](const wxString& text) { return new wxStaticText(this, wxID_ANY, text); };
        const auto row = wxSizerFlags().Border(wxLEFT | wxRIGHT | wxTOP, scaled(margin));
        const auto wideRow = wxSizerFlags(row).Expand();
        const auto cell = wxSizerFlags().CentreVertical().Border(wxRIGHT, scaled(margin));

        wxStaticText* help = label(localizedText(Text::mathSyntaxHelp));
        wrapLabel(*help, scaled(680));
        auto* format = new wxBoxSizer(wxHORIZONTAL);
        format->Add(label(localizedText(Text::decimalPoints)), cell);
        format->Add(m_decimals, cell);
        format->AddSpacer(scaled(margin));
        format->Add(label(localizedText(Text::mathResultUnit)), cell);
        format->Add(m_unit, cell);

        auto* content = new wxBoxSizer(wxVERTICAL);
        content->Add(label("Name (math. prefix is added automatically)"), row);
        content->Add(m_name, wideRow);
        content->Add(label("Expression"), row);
        content->Add(m_expression, wxSizerFlags(wideRow).Proportion(1));
        content->Add(insertButton, row);
        content->Add(help, row);
        content->Add(format, row);
        content->Add(m_error, wideRow);
        content->Add(new DialogButtons(*this), wxSizerFlags().Expand().Border(wxALL, scaled(margin)));
        SetSizerAndFit(content);
        SetSize(scaled(wxSize(720, 530)));
    }

    void insertChannel() {
        long from = 0, to = 0;
        m_expression->GetSelection(&from, &to);
        const auto chosen = chooseChannel(noChannel, {}, ChannelOffer::frameAndMathChannels);
        m_expression->SetFocus();
        if (chosen.value_or(noChannel) == noChannel) return;
        const wxString reference = referenceText(liveLogMap(), *chosen);
        m_expression->Replace(from, to, reference);
        m_expression->SetInsertionPoint(from + static_cast<long>(reference.length()));
    }

    void save() {
        if (!m_decimals->commit()) return;
        const auto saved = mathChannelStore().addOrUpdate(
            m_id, {m_name->GetValue(), m_expression->GetValue(), m_unit->GetValue(), *m_decimals->value()});
        if (saved) {
            m_id = *saved;
            return EndModal(wxID_OK);
        }
        m_error->SetLabelText(saved.error());
        wrapLabel(*m_error, GetClientSize().x - scaled(20));
        Layout();
    }

    int m_id;
    wxTextCtrl* m_name;
    wxTextCtrl* m_expression;
    wxNumberCtrl* m_decimals;
    wxTextCtrl* m_unit;
    wxStaticText* m_error;
};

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
        const auto& channels = mathChannelStore().definitions().channels;
        refreshList(channels.empty() ? noChannel : channels.begin()->first);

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
        MathEditor editor(this, id);
        if (editor.ShowModal() == wxID_OK) showChange(editor.channel());
    }

    void removeChannel(int id) {
        const wxString& name = mathChannelStore().findById(id)->name;
        if (!confirm(this, {.text = localizedText(Text::askRemoveMathChannel, name),
                            .caption = Text::mathChannels,
                            .isWarning = true,
                            .isHarmless = true}))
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
