#pragma once

#include <wx/string.h>

#include <optional>
#include <set>
#include <string_view>

class eLogMap;
class eLogMapEntry;
struct MathChannel;
struct MathChannels;

/// What stands in a formula's brackets: "RPM", "math.boost", or with a look-back "RPM-2", which is RPM two
/// samples earlier.
struct Lookback {
    std::string_view name;
    int samples = 0;
    bool operator==(const Lookback&) const = default;
};

/// Nothing unless the text ends in a minus and a whole number.
std::optional<Lookback> splitLookback(std::string_view reference);

/// The formula of `user` with the present name of `renamed` wherever it refers to that channel.
wxString withNewName(const MathChannel& user, const MathChannel& renamed);

/// The channels whose formulas, and with them their limits and alarms, mean something else when the user
/// changes his units.
std::set<wxString> channelsInUserUnits(const MathChannels& all, const eLogMap& map);

/// The frame channel with this id; null when the firmware or the edition lacks it, or only holds its place.
const eLogMapEntry* usableLogChannel(const eLogMap& map, int id);

/// The id of the usable frame channel with this name, else with this display name, in any letter case; or
/// `noChannel`.
int logChannelIdByName(const eLogMap& map, const wxString& name);

/// A channel of the chooser as a formula refers to it, with the brackets: by its display name, unless that
/// cannot be written or means another channel.
wxString referenceText(const eLogMap& map, int channel);
