#pragma once

#include "support/windows/windowTest.h"

#include <wx/toolbar.h>

#include <stdexcept>

/// All windows of a class below another one, outer ones first.
template <typename Control>
std::vector<Control*> findAll(const wxWindow& parent) {
    std::vector<Control*> found;
    for (wxWindow* child : parent.GetChildren()) {
        if (auto* const control = dynamic_cast<Control*>(child)) found.push_back(control);
        const std::vector<Control*> below = findAll<Control>(*child);
        found.insert(found.end(), below.begin(), below.end());
    }
    return found;
}

/// The tool with this label in a window's toolbars, as it looks once the program is idle.
inline const wxToolBarToolBase& findTool(const wxWindow& window, const wxString& label) {
    settle();
    for (const wxToolBar* bar : findAll<wxToolBar>(window))
        for (std::size_t position = 0; position < bar->GetToolsCount(); ++position)
            if (const auto* tool = bar->GetToolByPos(static_cast<int>(position)); tool->GetLabel() == label)
                return *tool;
    throw std::runtime_error("no tool " + label.utf8_string());
}

/// Clicks it.
inline void useTool(const wxWindow& window, const wxString& label) {
    const wxToolBarToolBase& tool = findTool(window, label);
    if (tool.IsEnabled()) tool.GetToolBar()->OnLeftClick(tool.GetId(), !tool.IsToggled());
    settle();
}
