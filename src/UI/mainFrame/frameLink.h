#pragma once

#include <wx/string.h>

#include <functional>

/// What the main frame needs of the connection to the ECU, which it keeps for as long as it is open.
class FrameLink {
public:
    virtual ~FrameLink() = default;

    /// The connection is at work, and may be replacing windows: it cannot be let go now.
    virtual bool isInTick() const = 0;

    /// Changes the firmware of the connected ECU to that of this file, or of one that the user chooses.
    virtual void upgradeFirmwareFromMenu(const wxString& path = {}) = 0;
    /// A dialog, a progress window or a popup menu is open.
    virtual bool isInputTaken() const = 0;

    /// Lets work wait until an ECU that is plugged in at the start is connected, or none was found.
    virtual void afterFirstLook(std::function<void()> work) = 0;

    /// Why the engine is only watched, so that no edit reaches it, in words for the user; mostly empty.
    virtual wxString reasonToWatch() const = 0;
    /// Gives the keyboard to the question that stands above the desktops; false without one, or when it has
    /// it already.
    virtual bool focusQuestion() = 0;
    /// Brings the question back that the user has answered with "Only watch"; false when he has not.
    virtual bool askAgain() = 0;
};
