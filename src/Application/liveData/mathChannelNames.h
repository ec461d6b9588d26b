#pragma once

#include <wx/string.h>

/// What the live data knows of the channels that users define by formulas: how to find them by name.
class MathChannelNames {
public:
    virtual ~MathChannelNames() = default;

    /// The id of the math channel with exactly this name, or `noChannel`.
    virtual int findByName(const wxString& name) const = 0;
    /// The name to show for an id, also when no such channel exists any more.
    virtual wxString displayName(int id) const = 0;
};
