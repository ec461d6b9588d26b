#pragma once

#include "Application/shell/commandGate.h"
#include "UI/mainFrame/commandHandler.h"
#include "UI/mainFrame/frameMenus.h"

#include <wx/eventfilter.h>

#include <optional>
#include <span>

class QorFrame;
class wxCommandEvent;
class wxToolBar;

/// The main frame's menus and toolbar, and the way from a command to what it does.
///
/// Menu items, tools, shortcuts and the buttons of child windows all send the same command numbers. The gate
/// looks at every one of them before any window does, and drops those that may not run now.
class FrameCommands : private wxEventFilter {
public:
    /// Gives the frame its menu bar and toolbar.
    FrameCommands(QorFrame& frame, std::span<const CommandHandler> handlers);
    ~FrameCommands() override;

    const FrameMenus& menus() const { return m_menus; }

    bool isEnabled(int command) const;

    /// Switches menu items, tools and child windows on and off as the link and the undo history ask for it.
    /// Cheap when nothing has changed.
    void refresh();

    /// Writes all labels anew, with the user's shortcuts.
    void relabel();

private:
    int FilterEvent(wxEvent& event) override;
    void onCommand(wxCommandEvent& event);
    CommandSituation situation() const;
    const CommandHandler* findHandler(int command) const;

    QorFrame& m_frame;
    std::span<const CommandHandler> m_handlers;
    FrameMenus m_menus;
    wxToolBar* m_toolBar;
    std::optional<CommandSituation> m_shown; ///< what menus and toolbar show
};
