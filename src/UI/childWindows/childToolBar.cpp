#include "UI/childWindows/childToolBar.h"

#include "UI/framework/iconStore.h"
#include "UI/framework/typedEntry.h"

ChildToolBar::ChildToolBar(wxWindow* parent)
    : wxToolBar(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxTB_FLAT | wxTB_NODIVIDER) {
    Bind(wxEVT_TOOL, &ChildToolBar::onTool, this);
}

void ChildToolBar::setTools(std::vector<ChildTool> tools) {
    ClearTools();
    m_rows = std::move(tools);
    for (const ChildTool& tool : m_rows) {
        if (!tool.run)
            AddSeparator();
        else
            AddTool(wxID_ANY, tool.label, iconStore().getBitmap(tool.icon),
                    iconStore().getDisabledBitmap(tool.icon), tool.isOn ? wxITEM_CHECK : wxITEM_NORMAL,
                    tool.label);
    }
    Realize();
}

void ChildToolBar::allowEdits(bool allowed) {
    m_allowsEdits = allowed;
    showStates();
}

bool ChildToolBar::isUsable(const ChildTool& tool) const {
    return (m_allowsEdits || !tool.edits) && (!tool.isPossible || tool.isPossible());
}

void ChildToolBar::OnInternalIdle() {
    wxToolBar::OnInternalIdle();
    showStates();
}

void ChildToolBar::showStates() {
    for (int position = 0; position < std::ssize(m_rows); ++position) {
        const ChildTool& tool = m_rows[position];
        if (!tool.run) continue;
        const int id = GetToolByPos(position)->GetId();
        EnableTool(id, isUsable(tool));
        if (tool.isOn) ToggleTool(id, tool.isOn());
    }
}

void ChildToolBar::onTool(wxCommandEvent& event) {
    const int position = GetToolPos(event.GetId());
    if (position == wxNOT_FOUND) return event.Skip();
    const ChildTool tool = m_rows[position]; // it may set other tools
    if (isUsable(tool) && commitTypedEntries(*GetParent())) tool.run();
}
