#include "UI/properties/channelRow.h"

#include "Application/liveData/channelReferences.h"
#include "Application/liveData/liveData.h"

ePropertyItem channelRow(const wxString& label, Bound<int> channel, ChannelOffer offer) {
    const eLogMap& map = mapOf(offer);
    const auto choose = [=](const wxString& name) {
        if (const auto chosen = chooseChannel(channel.value, name, offer)) channel.store(*chosen);
    };
    const auto takeName = [=, &map](const wxString& name) {
        const Result<int> named = resolveChannelName(map, name, offer == ChannelOffer::allChannels);
        named ? channel.store(*named) : choose(name);
    };
    return {label, TextValue{.value = getChannelName(map, channel.value),
                             .store = takeName,
                             .open = choose,
                             .clear = [=] { channel.store(noChannel); }}};
}

ePropertyItem ecuChannelRow(const wxString& label, Bound<int> id) {
    const auto store = [=](int channel) { id.store(projectLogMap().getChannelId(channel)); };
    return channelRow(label, {projectLogMap().getChannelIndex(id.value), store}, ChannelOffer::ecuChannels);
}
