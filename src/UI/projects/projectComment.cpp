#include "UI/projects/projectComment.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "Foundation/files/ansiText.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/dialogFitting.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/textField.h"

#include <wx/dialog.h>
#include <wx/sizer.h>

#include <algorithm>

namespace {

constexpr std::size_t maximumLength = 64;

wxString readComment(const eMemoryMapTblEntry& table) {
    return fromAnsiField(table.bytes().first(std::min(table.bytes().size(), maximumLength)));
}

Result<void> changeComment(eMemoryMap& map, eMemoryMapTblEntry& table, const wxString& comment) {
    std::string characters = toAnsi(comment);
    characters.resize(std::min(table.bytes().size(), maximumLength));
    return editMap(map, "Change project comment", [&](EcuSender& ecu) {
        std::ranges::copy(characters, table.bytes().begin());
        ecu.sendTable(table);
    });
}

} // namespace

void editProjectComment(wxWindow* parent) {
    eMemoryMap& map = mainMemoryMap();
    eMemoryMapTblEntry* const table = map.getTable("commentData");
    if (!table) {
        showWarning(parent, Text::commentNeedsNewerFirmware);
        return;
    }

    constexpr int border = 10;
    wxDialog dialog(parent, wxID_ANY, commandTitle(Command::projectComment, "Project comment"));
    const wxString before = readComment(*table);
    auto* text = new TextField(&dialog, before, scaled(wxSize(375, 60)), wxTE_MULTILINE);
    text->SetMaxLength(maximumLength);
    dialog.Bind(
        wxEVT_BUTTON, [text](wxCommandEvent& event) { event.Skip(text->commitForEcu()); }, wxID_OK);
    auto* rows = new wxBoxSizer(wxVERTICAL);
    rows->Add(text, 1, wxEXPAND | wxALL, scaled(border));
    rows->Add(new DialogButtons(dialog), 0, wxEXPAND | wxLEFT | wxRIGHT | wxBOTTOM, scaled(border));
    dialog.SetSizer(rows);
    fitFrameToSizer(dialog);

    if (dialog.ShowModal() != wxID_OK || text->GetValue() == before) return;
    if (!changeComment(map, *table, text->GetValue())) showError(parent, Text::commentNotSent);
}
