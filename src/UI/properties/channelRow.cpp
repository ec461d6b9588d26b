#include "UI/properties/channelRow.h"

#include "Application/liveData/channelReferences.h"
#include "Application/liveData/liveData.h"

namespace {

std::optional<int> choose(int channel, const wxString& typed, ChannelChooser::Offer offer) {
    return ProgramObject<ChannelChooser>::get().choose(channel, typed, offer);
}

} // namespace

const eLogMap& ChannelChooser::mapOf(Offer offer) {
    return offer == Offer::ecuChannels ? projectLogMap() : liveLogMap();
}

ePropertyItem channelRow(const wxString& label, Bound<int> channel, ChannelChooser::Offer offer) {
    const eLogMap& map = ChannelChooser::mapOf(offer);
    const auto open = [=](const wxString&) {
        if (const auto chosen = choose(channel.value, "", offer)) channel.store(*chosen);
    };
    const auto takeName = [=, &map](const wxString& name) {
        const Result<int> named = resolveChannelName(map, name, offer == ChannelChooser::Offer::allChannels);
        channel.store(named ? *named : choose(channel.value, name, offer).value_or(noChannel));
    };
    return {label, TextValue{.value = getChannelName(map, channel.value),
                             .store = takeName,
                             .open = open,
                             .clear = [=] { channel.store(noChannel); }}};
}

ePropertyItem ecuChannelRow(const wxString& label, Bound<int> id) {
    const auto store = [=](int channel) { id.store(projectLogMap().getChannelId(channel)); };
    return channelRow(label, {projectLogMap().getChannelIndex(id.value), store},
                      ChannelChooser::Offer::ecuChannels);
}
