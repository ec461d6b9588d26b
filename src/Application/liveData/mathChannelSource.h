#pragma once

#include <wx/string.h>

#include <span>
#include <vector>

/// A range of values, in the units that the user sees.
struct ValueRange {
    float minimum = 0;
    float maximum = 1;
};

/// What lists, logs and alarms need of the channels that users define by formulas.
class MathChannelSource {
public:
    virtual ~MathChannelSource() = default;

    /// All of them, by rising id.
    virtual std::vector<int> ids() const = 0;
    /// The id of the channel with this name in any letter case, or `noChannel`.
    virtual int findByName(const wxString& name) const = 0;
    /// The name to show for an id, also when no such channel exists any more.
    virtual wxString displayName(int id) const = 0;
    virtual wxString unit(int id) const = 0;

    /// The values so far, with some room around them.
    virtual ValueRange displayRange(int id) = 0;
    /// Stands for what the ECU has sent last, also while an opened log is shown.
    static constexpr int newestFrame = -1;
    /// The values in one stored frame, evenly spaced, not a number where a formula has no result. Empty for a
    /// channel that does not exist.
    virtual std::span<const float> samples(int id, int frame) = 0;
};
