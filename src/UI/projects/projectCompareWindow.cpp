#include "UI/projects/projectCompareWindow.h"

#include "Application/configTree/configTree.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/childrenManager.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/treeKeys.h"
#include "UI/projects/projectChoice.h"

#include <wx/dataview.h>
#include <wx/settings.h>
#include <wx/treelist.h>

#include <algorithm>
#include <set>

namespace {

enum Column { setting, current, compared };
constexpr int leastWidth = 300, indent = 20, margin = 10;

wxString titleFor(const wxString& path) {
    return localizedText(Text::comparatorTitle) + ": " + documentPaths().nameWithCar(path);
}

} // namespace

eProjectCompare::eProjectCompare(MdiArea& area)
    : eChildFrame(area, {.title = localizedText(Text::comparatorTitle),
                         .size = {860, 500},
                         .minimumSize = {leastWidth, 160}}),
      m_open(new wxButton(this, wxID_ANY, localizedText(Text::openProject))),
      m_list(new wxTreeListCtrl(this, wxID_ANY)) {
    const wxFont headingFont = GetFont().Bold();
    for (const Text title : {Text::setting, Text::currentProject, Text::comparedProject}) {
        int& width = m_needed[m_list->AppendColumn(localizedText(title))];
        GetTextExtent(localizedText(title), &width, nullptr, nullptr, nullptr, &headingFont);
        width += scaled(indent);
    }
    // The end of a path names the setting.
    m_list->GetDataView()->GetColumn(setting)->GetRenderer()->EnableEllipsize(wxELLIPSIZE_START);
    for (const Column column : {current, compared})
        m_list->GetDataView()->GetColumn(column)->GetRenderer()->EnableEllipsize(wxELLIPSIZE_END);
    m_list->Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
        event.Skip();
        fitColumns();
    });
    m_list->Bind(wxEVT_TREELIST_ITEM_ACTIVATED, [this](wxTreeListEvent& event) {
        const wxTreeListItem row = event.GetItem();
        m_list->IsExpanded(row) ? m_list->Collapse(row) : m_list->Expand(row);
    });
    foldWithArrows(*m_list);
    m_open->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { askForFile(); });
    SetSizer(new wxBoxSizer(wxVERTICAL));
    GetSizer()->Add(m_open, 0, wxALL, scaled(4));
    GetSizer()->Add(m_list, 1, wxEXPAND);
}

eProjectCompare::~eProjectCompare() = default;

void eProjectCompare::askForFile() {
    const wxString path = askProjectToOpen(wxGetTopLevelParent(this));
    if (!path.empty()) openFile(path);
}

bool eProjectCompare::openFile(const wxString& path) {
    auto read = readComparedProject(path, mainMemoryMap().firmwareVersion());
    if (showFailure(wxGetTopLevelParent(this), read, Text::openProject)) return false;
    m_compared = std::move(*read);
    SetTitle(titleFor(path));
    rebuild();
    return true;
}

void eProjectCompare::rebuild() {
    if (!m_compared.map) return;
    auto lines = compareProjects(mainMemoryMap(), *m_compared.map, configTree(), projectLogMap());
    lines.insert(lines.end(), m_compared.lacking.begin(), m_compared.lacking.end());
    if (lines.empty()) lines.push_back({localizedText(Text::projectsAreEqual)});
    if (lines == m_shown) return;
    m_shown = std::move(lines);
    show(m_list->GetRootItem(), m_shown);
    measure(m_shown);
    fitColumns();
}

void eProjectCompare::measure(const std::vector<eProjectDifference>& lines, int depth) {
    for (const eProjectDifference& line : lines) {
        const int widths[] = {m_list->WidthFor(line.label) + (depth + 1) * scaled(indent),
                              m_list->WidthFor(line.current) + scaled(margin),
                              m_list->WidthFor(line.compared) + scaled(margin)};
        for (const Column column : {setting, current, compared})
            m_needed[column] = std::max(m_needed[column], widths[column]);
        measure(line.parts, depth + 1);
    }
}

/// Each column gets what it needs. Where that is too much, the widest ones share what the others leave.
void eProjectCompare::fitColumns() {
    const int scrollBar = wxSystemSettings::GetMetric(wxSYS_VSCROLL_X, m_list);
    int room = m_list->GetSize().x - scrollBar - scaled(8);
    std::array columns{setting, current, compared};
    std::ranges::sort(columns, {}, [this](Column column) { return m_needed[column]; });
    for (int left = std::ssize(columns); const Column column : columns) {
        const int width = std::max(std::min(m_needed[column], room / left--), 1);
        m_list->SetColumnWidth(column, width);
        room -= width;
    }
}

void eProjectCompare::show(const wxTreeListItem& branch, const std::vector<eProjectDifference>& lines) {
    std::set<wxString> labels;
    for (const eProjectDifference& line : lines)
        labels.insert(line.label);
    wxTreeListItem next = m_list->GetFirstChild(branch), previous = wxTLI_FIRST;
    const auto dropNext = [&] { m_list->DeleteItem(std::exchange(next, m_list->GetNextSibling(next))); };

    for (const eProjectDifference& line : lines) {
        while (next.IsOk() && !labels.contains(m_list->GetItemText(next)))
            dropNext();
        const bool isNew = !next.IsOk() || m_list->GetItemText(next) != line.label;
        previous = isNew ? m_list->InsertItem(branch, previous, line.label)
                         : std::exchange(next, m_list->GetNextSibling(next));
        for (const auto& [column, text] : {std::pair{current, line.current}, {compared, line.compared}})
            if (m_list->GetItemText(previous, column) != text) m_list->SetItemText(previous, column, text);
        show(previous, line.parts);
        if (isNew && branch == m_list->GetRootItem()) m_list->Expand(previous);
    }
    while (next.IsOk())
        dropNext();
}

void eProjectCompare::enableEditing(bool enabled) {
    m_open->Enable(enabled);
}

eChildFrame* openProjectComparator(MdiArea& area, const WindowSubject&) {
    auto* window = openChild<eProjectCompare>(area);
    if (!area.desktops().desktopsLoading()) window->CallAfter(&eProjectCompare::askForFile);
    return window;
}
