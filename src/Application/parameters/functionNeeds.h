#pragma once

#include <wx/string.h>

#include <initializer_list>
#include <optional>
#include <set>
#include <vector>

class eMemoryMap;
class eMemoryMapEntry;

/// A setting that has one of these values; without any, every one but 0.
struct Choice {
    const char* setting;
    std::initializer_list<int> values{};

    /// `otherwise` for older firmware, which lacks the setting.
    bool isMade(const eMemoryMap& map, bool otherwise = false) const;
};

/// A function that is on, and a setting that it cannot act without: its sensor, switch or output.
struct Lack {
    wxString function;
    wxString source;             ///< not set
    std::optional<int> wanted{}; ///< its value, where not any will do
    std::optional<int> chosen{}; ///< the function's own, where others would need nothing
};
std::vector<Lack> findLacks(const eMemoryMap& map);

/// Whether an input only tells what this variable connects, at once or through others: as its source it would
/// wait for itself.
bool leadsTo(const wxString& input, const eMemoryMapEntry& variable, const eMemoryMap& map);

/// Switches off what has lost its only source, and what cannot do without that. `lost` are the settings that
/// another ECU could not take; the result adds those that are off now.
std::set<wxString> switchOffWithout(eMemoryMap& map, std::set<wxString> lost);
