#pragma once

#include "Application/desktops/desktopLayout.h"
#include "UI/childWindows/childDesktops.h"

#include <wx/eventfilter.h>
#include <wx/menu.h>
#include <wx/panel.h>
#include <wx/scrolwin.h>

#include <vector>

/// The part of the main frame in which the child windows lie, freely placed and one above the other.
///
/// At most one of them is the active one: it lies on top and its caption is bright. None is while the
/// explorer was reached with the keyboard. A click anywhere in a window activates it. Windows that reach out
/// of the area at the right or the bottom, from a layout made for a larger screen, are scrolled to.
class MdiArea : public wxScrolledWindow, private wxEventFilter {
public:
    MdiArea(wxWindow* parent, ChildDesktops& desktops);
    ~MdiArea() override;

    ChildDesktops& desktops() const { return m_desktops; }

    /// Every child window, in the order in which they were opened.
    const std::vector<eChildFrame*>& children() const { return m_children; }
    std::vector<eChildFrame*> shownChildren() const;
    /// The same from the lowest to the uppermost, hidden ones included.
    const std::vector<eChildFrame*>& stack() const { return m_stack; }

    eChildFrame* activeChild() const { return m_active; }
    /// The shown window that is active, or was so last; null without one.
    eChildFrame* lastActiveChild() const;
    /// Brings the window to the front with the keyboard focus in it. Null: no window is the active one.
    void activate(eChildFrame* child);
    /// To the next or previous shown window, in the order in which they were opened.
    void activateNext() { activateNeighbour(1); }
    void activatePrevious() { activateNeighbour(-1); }
    /// Windows come up on top when they are shown: puts them back into the order in which they were used.
    void restack();
    /// A window was hidden: if it was the active one, the uppermost of the others follows.
    void onHidden(const eChildFrame* child);

    /// Lets the shown windows share the area: wxHORIZONTAL makes them wide, wxVERTICAL high. Not on a locked
    /// desktop.
    void tile(wxOrientation orientation);

    /// Lets a menu list the shown windows below its own items, and bring them to the front. An open menu
    /// does not grow, so the list has to be brought up to date beforehand: cheap when nothing has changed.
    void listWindowsIn(wxMenu* menu);
    void refreshWindowList();

    /// The part of the area that is seen, in the coordinates of the child windows.
    PixelRect view() const;
    /// Call it when windows were placed or hidden.
    void fitScrollBars();

    /// From the places that the desktops keep to those on the screen.
    DesktopLayout::Enlargement enlargement;

private:
    friend class eChildFrame;
    friend class ChildDragging;

    /// The window that the child windows lie in; as large as they need.
    wxWindow* desk() const { return m_desk; }
    void colourGround();
    void add(eChildFrame* child);
    void remove(eChildFrame* child);
    /// Places of the shown windows but one.
    std::vector<PixelRect> placesBeside(const eChildFrame* child) const;
    /// A mouse position on the screen, brought back into the view, in the coordinates of the child windows.
    wxPoint reachableMouse(wxPoint screen) const;

    int FilterEvent(wxEvent& event) override;
    bool ShouldScrollToChildOnFocus(wxWindow*) override { return false; }
    eChildFrame* frameAround(wxObject* window) const;
    void select(eChildFrame* child);
    void activateNeighbour(int step);
    void scrollTo(const eChildFrame& child);

    struct ListedWindow {
        wxMenuItem* item;
        eChildFrame* child;
    };
    void onWindowListed(wxCommandEvent& event);

    ChildDesktops& m_desktops;
    wxPanel* m_desk;
    std::vector<eChildFrame*> m_children;
    std::vector<eChildFrame*> m_stack;
    eChildFrame* m_active = nullptr;
    wxMenu* m_windowMenu = nullptr;
    wxMenuItem* m_lineAboveList = nullptr;
    std::vector<ListedWindow> m_windowList;
};
