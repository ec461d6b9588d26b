/*
 * Lets the user choose and set up the channels in the slots of the shared graph pages. The pages
 * keep channel ids, while the dialogs work with indices of the live log map, so ids are turned
 * into indices on the way in and back on the way out.
 */
#include "UI/logGraph/pageDialogs.h"

#include "Application/desktops/sharedChannels.h"
#include "Application/liveData/liveData.h"
#include "Foundation/texts/textNames.h"
#include "UI/gauges/logChannelWindow.h"
#include "UI/properties/propertyWindow.h"

namespace {

constexpr auto everyKind = ChannelOffer::allChannels;

// `noChannel` is no index to look up, so it passes through as it is.
int idOf(int channel) {
    return channel == noChannel ? noChannel : liveLogMap().getChannelId(channel);
}

} // namespace

// Nothing is returned on cancel, which differs from `noChannel`, a choice that empties the slot.
std::optional<int> chooseChannelId(int currentId, ChannelOffer offer) {
    const std::optional<int> channel = chooseChannel(liveLogMap().getChannelIndex(currentId), {}, offer);
    return channel ? std::optional(idOf(*channel)) : std::nullopt;
}

void chooseSlotChannel(int page, int slot) {
    int& id = graphPages().pages[page].channels[slot];
    if (const std::optional<int> chosen = chooseChannelId(id, everyKind)) id = *chosen;
}

void configureSlot(int page, int slot) {
    int& id = graphPages().pages[page].channels[slot];
    const int channel = liveLogMap().getChannelIndex(id);
    // A slot whose id gives no channel in the live map is left alone. The result is stored because
    // the dialog can return another channel.
    if (channel != noChannel) id = idOf(editChannelSettings(channel, everyKind));
}

void editPageChannels(int page) {
    // By id, so that a slot keeps a channel that only this firmware lacks.
    GraphPages::Channels ids = graphPages().pages[page].channels;
    // The rows write into the copy `ids`, which reaches the shared page only when the window is
    // accepted.
    ePropertyWindow window(nullptr, localizedText(Text::loggedParametersTitle), [&] {
        PropertyRows rows;
        for (int slot = 0; slot < std::ssize(ids); ++slot)
            rows.push_back(channelRow(wxString::Format("Channel #%d", slot),
                                      {liveLogMap().getChannelIndex(ids[slot]),
                                       [&ids, slot](int channel) { ids[slot] = idOf(channel); }},
                                      everyKind));
        return rows;
    });
    window.addClearAllButton();
    if (window.layoutAndShow()) graphPages().pages[page].channels = ids;
}
