#pragma once

#include "Foundation/helpers/result.h"

class eChildrenManager;
class eTabbedView;
class wxWindow;

/// The main frame's commands for its desktops: store and restore them, go from one to another, and open and
/// save layout files.
///
/// Each ECU that the user named can have desktops of its own, as long as he wants that (`loadECUDesktops`);
/// otherwise all share those of the folder "Default".
class DesktopCommands {
public:
    DesktopCommands(wxWindow& frame, eChildrenManager& manager, eTabbedView& bar);

    /// Opens the current ECU's desktops, else the old ones from before there were folders, else those that
    /// the program brings.
    void loadDesktops();
    /// Unless others are due: then these have been saved, and may be another car's, or closed.
    Result<void> saveDefaultDesktops();
    /// The same, before the windows close for something else, which goes on whatever happens here. The user
    /// hears of a failure afterwards, and not again until saving has worked once.
    void keepDesktops();
    /// Others belong here as soon as the user can do without these. Whoever says so has kept these before.
    void expectOthers() { m_areOthersDue = true; }
    bool areOthersDue() const { return m_areOthersDue; }

    // The user's commands: they tell him when something fails.
    void storeDesktops();
    void openLayout();
    void saveLayout();

    /// Goes to the desktop `step` tabs further on, round and round.
    void selectNext(int step);

private:
    wxWindow& m_frame;
    eChildrenManager& m_manager;
    eTabbedView& m_bar;
    bool m_failureTold = false;
    bool m_areOthersDue = false;
};
