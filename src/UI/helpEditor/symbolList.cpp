#include "UI/helpEditor/symbolList.h"

#include "UI/framework/displayScale.h"

namespace {

/// First and last of each run; the three that texts about engines need most come first.
constexpr std::pair<wchar_t, wchar_t> symbols[] = {
    {L'°', L'°'}, {L'λ', L'λ'}, {L'Ω', L'Ω'}, {L'α', L'ω'}, {L'Α', L'Ω'}};

} // namespace

SymbolList::SymbolList(wxWindow* editor, std::function<void(const wxString&)> insert)
    : wxListCtrl(editor, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxLC_REPORT | wxLC_SINGLE_SEL) {
    AppendColumn("Symbols", wxLIST_FORMAT_LEFT, scaled(80));
    for (const auto& [first, last] : symbols)
        for (wchar_t code = first; code <= last; ++code)
            SetItemData(InsertItem(GetItemCount(), wxString(code)), code);
    Bind(wxEVT_LIST_ITEM_ACTIVATED, [this, insert](wxListEvent& event) {
        insert(wxString::Format("&#x%lx;", static_cast<unsigned long>(GetItemData(event.GetIndex()))));
    });
}
