#pragma once

#include "Application/desktops/desktopLayout.h"

class eChildFrame;

/// What the desktops need of the main frame.
class DesktopsHost {
public:
    virtual bool isClosing() const = 0;

    virtual bool explorerHasFocus() const = 0;
    /// The keyboard goes on: from the child windows to the explorer, by way of an open question, and back.
    virtual void switchFocus() = 0;

    /// The display that shows the frame, and the size that the child windows' area has there when the frame
    /// is maximized. All zero when unknown.
    virtual eScreenInfo maximizedMdiArea() const = 0;
    /// The desktops are about to be fitted to this screen: on a small one they need the room of the help.
    /// Panels that come from a larger one keep no more than a first start gives them.
    virtual void makeRoomForDesktops(bool ofLargerScreen) = 0;

    /// Opens the window that a layout file names (see `SavedWindow`), hidden and without a question, or finds
    /// the one that is open already. Null when there is no such window.
    virtual eChildFrame* openWindowByName(const wxString& name, const wxString& key) = 0;

protected:
    ~DesktopsHost() = default;
};
