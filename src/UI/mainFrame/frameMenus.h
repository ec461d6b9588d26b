#pragma once

#include "Application/shell/commandTable.h"

#include <functional>
#include <map>
#include <vector>

class wxFrame;
class wxMenu;
class wxMenuBar;
class wxMenuItem;
class wxToolBar;

/// The main frame's menus, built from the command table.
class FrameMenus {
public:
    explicit FrameMenus(wxFrame& frame);

    wxMenu* menu(Menu menu) const { return m_menus.at(menu); }

    /// Writes all labels in the language of the run, with the keys that the user has chosen.
    void relabel(bool isConnected);
    void enable(const std::function<bool(int command)>& isEnabled);

private:
    wxMenu* build(Menu menu);

    struct Line {
        const CommandRow* row;
        wxMenuItem* item;
    };
    std::vector<Line> m_lines;
    std::map<Menu, wxMenu*> m_menus;
    wxMenuBar* m_bar;
};

/// Builds the frame's toolbar from its table.
wxToolBar* createToolBar(wxFrame& frame);
