#pragma once

#include "Foundation/helpers/programObject.h"

#include <wx/panel.h>

#include <functional>

class DragBar;
class eHelpViewer;
class wxButton;

/// The help at the right edge of the main frame: a viewer with a sash to drag it wider, or, collapsed, one
/// button. The settings keep which of the two it is, and its width.
class eHelpSidePanel : public wxPanel {
public:
    /// `layOutFrame` has the parent place all its panels anew, this one with `wantedWidth`.
    eHelpSidePanel(wxWindow* parent, std::function<void()> layOutFrame);

    eHelpViewer& viewer() const { return *m_viewer; }

    /// Whether the screen is wide enough for it beside the delivered desktops.
    static bool hasRoomOnScreen();

    bool isOpen() const;
    int wantedWidth() const;

    /// It opens no wider than the frame has room for.
    void setOpen(bool open);
    /// Of the open panel, as far as the frame has room.
    void setWidth(int width);

private:
    void showState();

    std::function<void()> m_layOutFrame;
    DragBar* m_sash;
    eHelpViewer* m_viewer;
    wxButton* m_expandButton;
    ProgramObject<eHelpSidePanel> m_installed{*this};
};
