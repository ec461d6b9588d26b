#include "UI/parameters/assignmentDialogs.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/iconStore.h"

#include <wx/dialog.h>
#include <wx/listctrl.h>
#include <wx/settings.h>
#include <wx/sizer.h>

namespace {

struct Wording {
    int command;
    const char* title;
    Text channelColumn;
    Text usersColumn;
    Text freeChannel;
};
constexpr Wording outputWording{Command::assignedOutputs, "Outputs assignment", Text::outputColumn,
                                Text::outputUserColumn, Text::unassignedOutput};
constexpr Wording inputWording{Command::assignedInputs, "Inputs assignment", Text::inputColumn,
                               Text::inputUsersColumn, Text::unassignedInput};

const wxColour& colourOf(const ChannelAssignment& channel) {
    return channel.users.empty() ? *wxYELLOW : channel.conflict ? *wxRED : *wxGREEN;
}

wxListCtrl* createList(wxWindow* parent, const Wording& words,
                       const std::vector<ChannelAssignment>& channels) {
    auto* list = new wxListCtrl(parent, wxID_ANY, wxDefaultPosition, scaled(wxSize(780, 550)),
                                wxLC_REPORT | wxLC_SINGLE_SEL | wxLC_HRULES | wxLC_VRULES);
    list->AppendColumn(localizedText(words.channelColumn));
    list->AppendColumn(localizedText(words.usersColumn));
    for (const ChannelAssignment& channel : channels) {
        const long row = list->InsertItem(list->GetItemCount(), channel.channel);
        list->SetItem(row, 1, channel.users.empty() ? localizedText(words.freeChannel) : channel.users);
        list->SetItemBackgroundColour(row, colourOf(channel));
        list->SetItemTextColour(row, *wxBLACK);
    }
    for (const int column : {0, 1})
        list->SetColumnWidth(column, wxLIST_AUTOSIZE);
    list->Bind(wxEVT_SIZE, [list, least = list->GetColumnWidth(1)](wxSizeEvent& event) {
        event.Skip();
        const int scrollBar = wxSystemSettings::GetMetric(wxSYS_VSCROLL_X, list);
        list->SetColumnWidth(1, std::max(least, list->GetSize().x - list->GetColumnWidth(0) - scrollBar - 2));
    });
    return list;
}

} // namespace

void showChannelAssignments(wxWindow* parent, ChannelKind kind) {
    const Wording& words = kind == ChannelKind::output ? outputWording : inputWording;
    wxDialog dialog(parent, wxID_ANY, commandTitle(words.command, words.title), wxDefaultPosition,
                    wxDefaultSize, wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER);
    dialog.SetIcon(iconStore().getIcon("table"));
    wxListCtrl* list = createList(&dialog, words, channelAssignments(kind, mainMemoryMap(), configTree()));
    auto* rows = new wxBoxSizer(wxVERTICAL);
    rows->Add(list, wxSizerFlags(1).Expand());
    rows->Add(new DialogButtons(dialog, {.cancel = ""}), wxSizerFlags().Expand().Border(wxALL, scaled(10)));
    dialog.SetSizerAndFit(rows);
    list->SetFocus();
    dialog.ShowModal();
}
