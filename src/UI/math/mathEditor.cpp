#include "UI/math/mathEditor.h"

#include "Application/liveData/liveData.h"
#include "Application/math/mathChannelStore.h"
#include "Application/math/mathReferences.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/colours.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/labelWrapping.h"
#include "UI/framework/numberCtrl.h"
#include "UI/properties/chooseChannelDialog.h"

#include <wx/button.h>
#include <wx/dialog.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

namespace {

constexpr SchemeColour errorColour{{190, 0, 0}, {255, 130, 120}};
constexpr int margin = 8;
constexpr int longestUnit = 32;
constexpr std::size_t prefixLength = std::string_view(MathChannel::namePrefix).size();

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

} // namespace

std::optional<int> editMathChannel(wxWindow* parent, int id) {
    MathEditor editor(parent, id);
    return editor.ShowModal() == wxID_OK ? std::optional(editor.channel()) : std::nullopt;
}
