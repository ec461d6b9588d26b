/*
 * Converts between a page's channel ids and the names that a preset keeps, and sorts presets into
 * nested menus. Both conversions go through the channel's index in the log map and skip slots that
 * have none.
 */
#include "Application/logView/logPresets.h"

#include "Application/liveData/channelReferences.h"
#include "Application/liveData/logMap.h"

#include <algorithm>

eLogPreset presetOfPage(const wxString& name, const GraphPages::Channels& channels, const eLogMap& map) {
    eLogPreset preset{name, {}};
    for (std::size_t slot = 0; slot < channels.size(); ++slot)
        if (const int channel = map.getChannelIndex(channels[slot]); channel != noChannel)
            preset.channels[slot] = formatMathChannelName(map, channel);
    return preset;
}

GraphPages::Channels pageOfPreset(const eLogPreset& preset, const eLogMap& map) {
    GraphPages::Channels channels = GraphPages::emptyChannels;
    for (std::size_t slot = 0; slot < channels.size(); ++slot)
        if (const int channel = parseMathChannelName(map, preset.channels[slot]); channel != noChannel)
            channels[slot] = map.getChannelId(channel);
    return channels;
}

std::vector<PresetMenuItem> presetMenuTree(std::span<const eLogPreset> presets) {
    constexpr int deepest = 8; // names come from files, too
    std::vector<PresetMenuItem> top;
    for (int i = 0; i < std::min<int>(presets.size(), mostPresetsInMenu); ++i) {
        // Stays valid while going down, because later insertions go into the submenu and not into
        // the list that holds it.
        std::vector<PresetMenuItem>* menu = &top;
        wxString rest = presets[i].name;
        for (int depth = 0; depth < deepest; ++depth) {
            const std::size_t split = rest.find_first_of("/\\");
            // "Race/Wet" becomes "Wet" in the submenu "Race", but "/Wet" and "Race/" stay whole.
            if (split == wxString::npos || split == 0 || split + 1 == rest.length()) break;
            const wxString label = rest.Left(split);
            auto item = std::ranges::find_if(*menu, [&](const PresetMenuItem& each) {
                // A preset may have the same label as a submenu; only a submenu can take items.
                return each.preset < 0 && each.label.IsSameAs(label, false);
            });
            // The first spelling met becomes the label.
            if (item == menu->end()) item = menu->insert(item, PresetMenuItem{label});
            menu = &item->submenu;
            rest = rest.Mid(split + 1);
        }
        menu->push_back({rest, i});
    }
    return top;
}
