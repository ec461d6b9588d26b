#pragma once

#include "UI/framework/childDesktops.h"

#include <wx/menu.h>
#include <wx/panel.h>

#include <vector>

/// The part of the main frame in which the child windows lie, freely placed and one above the other.
///
/// At most one of them is the active one: it lies on top and its caption is bright. None is while the
/// explorer was reached with the keyboard. A click anywhere in a window activates it.
class MdiArea : public wxPanel {
public:
    explicit MdiArea(wxWindow* parent);
    ~MdiArea() override;

    /// Who keeps the desktops; set once, before the first child window is built, and for good.
    void setDesktops(ChildDesktops* desktops) { m_desktops = desktops; }
    ChildDesktops* desktops() const { return m_desktops; }

    /// Every child window, in the order in which they were opened.
    const std::vector<eChildFrame*>& children() const { return m_children; }
    std::vector<eChildFrame*> shownChildren() const;

    eChildFrame* activeChild() const { return m_active; }
    /// Brings the window to the front with the keyboard focus in it. Null: no window is the active one.
    void activate(eChildFrame* child);
    /// To the next or previous shown window, in the order in which they were opened.
    void activateNext();
    void activatePrevious();

    /// Lays the shown windows out side by side (wxHORIZONTAL: below each other, in full width).
    void tile(wxOrientation orientation);

    /// Lets a menu list the open windows below its own items, and bring them to the front.
    void listWindowsIn(wxMenu* menu);

    /// Gives every window the colours of the scheme in force.
    void applyColourSchemeToAll();

private:
    ChildDesktops* m_desktops = nullptr;
    std::vector<eChildFrame*> m_children;
    eChildFrame* m_active = nullptr;
};
