/*
 * Lets the user edit one user function in a modal window and stores it only after OK.
 * editUserFunction() hands over the table read from the memory map, the window copies it, and both
 * the fields and the operator list work on that copy through m_functions. The fields reach the
 * copy late: table() gathers them when the store runs. The window object outlives each
 * ShowModal(), so when consent is withheld the same entries come up again.
 */
#include "UI/userLogic/userFunctionsWindow.h"

#include "Application/configTree/configTree.h"
#include "Application/configTree/treeNodes.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/channelUsers.h"
#include "Application/parameters/ecuPins.h"
#include "Application/userLogic/userFunctions.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/changeConsent.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/dialogFitting.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/iconStore.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/numberCtrl.h"
#include "UI/framework/textField.h"
#include "UI/userLogic/operatorList.h"

#include <wx/dialog.h>

namespace {

constexpr int border = 8;
constexpr int lowestRevLimit = 1000, highestRevLimit = 15000;
constexpr int largestCorrection = 50; ///< degrees

/// A code that the list lacks shows no choice, and stays until the user picks one.
wxChoice* createChoice(wxWindow* parent, const wxArrayString& labels, int code) {
    auto* choice = new wxChoice(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, labels);
    // Without a selection the control reports wxNOT_FOUND, which table() reads as "keep the code
    // of the record". With 5 labels, code 4 selects the last one and code 5 selects nothing.
    if (code < std::ssize(labels)) choice->SetSelection(code);
    return choice;
}

/// Edits one user function: its name, output and action, and its operators.
///
/// It works on a copy of the table, so project and ECU see nothing of it before OK.
class eUserFunctionsWindow : public wxDialog {
public:
    eUserFunctionsWindow(wxWindow* parent, const eUserFunctionsTable& table, int function)
        : wxDialog(parent, wxID_ANY, {}, wxDefaultPosition, wxDefaultSize,
                   wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
          m_table(table), m_function(function) {
        SetIcon(iconStore().getIcon("function"));
        auto* rows = new wxBoxSizer(wxVERTICAL);
        rows->Add(createFields(), 0, wxEXPAND | wxALL, scaled(border));
        // The list edits the same m_functions as the fields. The title is set only in this
        // callback; std::max() shows a negative count of free operators as 0.
        auto* operators = new OperatorList(this, m_functions, function, [this] {
            SetTitle(localizedText(Text::userFunctionTitle, std::max(0, m_functions.freeOperatorCount()),
                                   eUserFunctionsTable::operatorCount));
        });
        rows->Add(operators, 1, wxEXPAND | wxLEFT | wxRIGHT, scaled(border));
        rows->Add(new DialogButtons(*this), 0, wxEXPAND | wxALL, scaled(border));
        SetSizer(rows);
        // Has to follow createFields(), which makes the controls that it enables and limits.
        followChoices();
        fitFrameToSizer(*this);
    }

    /// The table with all that the user has entered.
    const eUserFunctionsTable& table() {
        // An unnamed function shows its default label in the field. Storing only what was modified
        // keeps that label from becoming a real name.
        if (m_name->IsModified()) m_functions.setFunctionName(m_function, m_name->GetValue());
        eUserFunctionRecord& record = m_functions.function(m_function);
        if (m_output->GetSelection() != wxNOT_FOUND) record.output = m_output->GetSelection();
        if (m_action->GetSelection() != wxNOT_FOUND) record.action = m_action->GetSelection();
        record.invert = m_invert->GetValue();
        // No number counts as 0, as after a change to an action without a value, which clears the
        // field. The ranges of both actions with a value, up to 15000 and from -50 to 50, fit into
        // 16 bits.
        const auto value = m_value->value();
        record.value = static_cast<std::int16_t>(value ? *value : 0);
        return m_table;
    }

private:
    // False keeps the window open after OK. A disabled value field is not checked, because the
    // action does not use it and it may be empty.
    bool Validate() override {
        return m_name->commitForEcu() && (!m_value->IsEnabled() || m_value->commit());
    }
    wxSizer* createFields() {
        const eUserFunctionRecord& record = m_functions.function(m_function);
        const wxString name = m_functions.functionName(m_function);
        wxArrayString outputs, actions;
        for (const wxString& output : outputLabels("Virtual"))
            outputs.push_back(
                mainMemoryMap().userNames.labelWithUserName(output, eUserNames::LabelStyle::nameFirst));
        // users[i] belongs to ecuOutputs()[i], while the labels are indexed by output code: a
        // channel at index 3 with code 7 adds users[3] to outputs[7]. The output that this
        // function already has keeps its label without users.
        const auto users = findChannelUsers(ecuOutputs(), ChannelKind::output, mainMemoryMap(), configTree());
        for (std::size_t i = 0; i < users.size(); ++i)
            if (const int code = ecuOutputs()[i].code; code != record.output)
                outputs[code] += usersInList(users[i]);
        for (const char* action : userFunctionActions)
            actions.push_back(action);

        m_name = new TextField(this, name.empty() ? m_functions.functionLabel(m_function) : name);
        m_name->SetMaxLength(record.name.size());
        // Wide enough for the longest name that the record can hold, measured with the wide letter
        // W.
        m_name->SetMinSize(
            m_name->GetSizeFromTextSize(m_name->GetTextExtent(wxString('W', record.name.size()))));
        m_output = createChoice(this, outputs, record.output);
        m_invert = new wxCheckBox(this, wxID_ANY, localizedText(Text::invertOutput));
        m_invert->SetValue(record.invert);
        m_action = createChoice(this, actions, record.action);
        m_value = new wxNumberCtrl(this, record.value);
        m_output->Bind(wxEVT_CHOICE, [this](wxCommandEvent&) { followChoices(); });
        // The old number goes before the range changes, so that 6000 rpm does not stand in a field
        // that now ends at 50 degrees.
        m_action->Bind(wxEVT_CHOICE, [this](wxCommandEvent&) {
            m_value->Clear(); // a rev limit is no correction
            followChoices();
        });

        const auto centred = wxSizerFlags().CentreVertical();
        const auto label = [this](Text text) {
            return new wxStaticText(this, wxID_ANY, localizedText(text) + " ");
        };
        auto* value = new wxBoxSizer(wxHORIZONTAL);
        value->Add(label(Text::functionValue), centred);
        value->Add(m_value, centred);
        auto* fields = new wxFlexGridSizer(3, scaled(wxSize(border, border)));
        fields->AddGrowableCol(1);
        fields->Add(label(Text::functionName), centred);
        fields->Add(m_name);
        // Fills the third column of the name row, so that the output row starts on a line of its
        // own.
        fields->AddSpacer(0);
        fields->Add(label(Text::functionOutput), centred);
        fields->Add(m_output, wxSizerFlags().Expand());
        fields->Add(m_invert, centred);
        fields->Add(label(Text::functionAction), centred);
        fields->Add(m_action, wxSizerFlags().Expand());
        fields->Add(value, centred);
        return fields;
    }

    // Brings the dependent controls in line with both choices; it runs once at the start and after
    // each choice. Output 0 cannot be inverted. An action without a selection is -1, which matches
    // neither case and so disables the value.
    void followChoices() {
        m_invert->Enable(m_output->GetSelection() != 0);
        const auto action = static_cast<UserFunctionAction>(m_action->GetSelection());
        if (action == UserFunctionAction::setRevLimiter) m_value->setRange(lowestRevLimit, highestRevLimit);
        if (action == UserFunctionAction::setIgnitionCorrection)
            m_value->setRange(-largestCorrection, largestCorrection);
        m_value->Enable(action == UserFunctionAction::setRevLimiter ||
                        action == UserFunctionAction::setIgnitionCorrection);
    }

    eUserFunctionsTable m_table;
    // Bound to m_table, which therefore has to be declared, and so initialised, before it.
    eUserFunctions m_functions{m_table};
    int m_function;
    TextField* m_name;
    wxChoice* m_output;
    wxCheckBox* m_invert;
    wxChoice* m_action;
    wxNumberCtrl* m_value;
};

} // namespace

void editUserFunction(wxWindow* parent, const eParamBlock& node) {
    eMemoryMap& map = mainMemoryMap();
    eUserFunctions functions(map);
    const int function = functionIndexFromName(node.name);
    // Returns without a message when the map has no user functions or the name of the node gives
    // no valid index.
    if (!functions.isBound() || function < 0 || function >= eUserFunctionsTable::functionCount) return;
    eUserFunctionsWindow window(parent, functions.table(), function);
    // Cancel ends the loop with nothing stored. An empty result means that the change was not
    // made, and shows the window again; any other result ends the edit, after a failure has been
    // shown.
    while (window.ShowModal() == wxID_OK) {
        const auto stored = changeWithConsent(
            parent, [&](eMemoryMap& target) { return storeUserFunctions(target, window.table()); });
        if (!stored) continue; // the user goes on with what he has entered
        showFailure(parent, *stored);
        return;
    }
}
