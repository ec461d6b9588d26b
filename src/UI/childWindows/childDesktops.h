#pragma once

class eChildFrame;

/// What the child windows and their area ask of whoever keeps the desktops.
class ChildDesktops {
public:
    virtual void registerChild(eChildFrame* child) = 0;
    virtual void unregisterChild(eChildFrame* child) = 0;

    virtual int desktopCountOf(const eChildFrame* child) const = 0;
    virtual bool isChildOnActiveDesktop(const eChildFrame* child) const = 0;
    /// Hides the window; it stays open on its other desktops.
    virtual void removeFromActiveDesktop(eChildFrame* child) = 0;

    /// The windows of a locked desktop are neither moved nor sized.
    virtual bool isActiveDesktopLocked() const = 0;
    /// A layout file is being opened: it shows and places the windows itself.
    virtual bool desktopsLoading() const = 0;
    /// The program ends: windows close without looking at their desktops.
    virtual bool isClosing() const = 0;

protected:
    ~ChildDesktops() = default;
};
