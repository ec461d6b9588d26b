#include "UI/properties/channelRow.h"

#include "Application/liveData/channelReferences.h"
#include "Application/liveData/liveData.h"

namespace {

std::optional<int> choose(int channel, const wxString& typed, ChannelChooser::Offer offer) {
    return ProgramObject<ChannelChooser>::get().choose(channel, typed, offer);
}

} // namespace

ePropertyItem channelRow(const wxString& label, Bound<int> channel, ChannelChooser::Offer offer) {
    const auto open = [=](const wxString&) {
        if (const auto chosen = choose(channel.value, "", offer)) channel.store(*chosen);
    };
    const auto takeName = [=](const wxString& name) {
        const Result<int> named =
            resolveChannelName(liveLogMap(), name, offer == ChannelChooser::Offer::allChannels);
        channel.store(named ? *named : choose(channel.value, name, offer).value_or(noChannel));
    };
    return {label, TextValue{.value = getChannelName(liveLogMap(), channel.value),
                             .store = takeName,
                             .open = open,
                             .clear = [=] { channel.store(noChannel); }}};
}

ePropertyItem channelIdRow(const wxString& label, Bound<int> id, ChannelChooser::Offer offer) {
    const auto store = [=](int channel) { id.store(liveLogMap().getChannelId(channel)); };
    return channelRow(label, {liveLogMap().getChannelIndex(id.value), store}, offer);
}
