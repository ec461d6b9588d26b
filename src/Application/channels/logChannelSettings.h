#pragma once

#include "Application/liveData/liveData.h"
#include "Application/liveData/mathChannelSource.h"
#include "Foundation/helpers/programObject.h"
#include "Foundation/helpers/result.h"

#include <map>
#include <vector>

/// The display and alarm settings of all channels.
///
/// A frame channel keeps its own in its record of the live log map, which starts with those of the definition
/// file. Client channels (array groups and math channels) have no record: theirs are kept here, once the user
/// has changed them. Everything is kept in metric units; callers give and get the user's. The file is
/// channels/logChannelsFile.h.
///
/// A channel is a record index of the live log map or the id of a client channel.
class LogChannelSettings {
public:
    explicit LogChannelSettings(LiveData& liveData) : m_liveData(liveData) {}

    ChannelDisplaySettings get(int channel) const;
    /// Fails, with words for the user, when the new values make no range.
    Result<void> set(int channel, const ChannelDisplaySettings& settings);

    /// What the log graph draws a client channel over: its settings, or the values so far while it
    /// autoscales.
    ValueRange displayRange(int clientChannel) const;

    /// All channels whose alarm value this live frame exceeds: frame channels in their order, then client
    /// channels. Math channels are judged by the newest frame.
    std::vector<int> channelsInAlarm(const eLogFrame& frame) const;

    using ClientSettings = std::map<int, ChannelDisplaySettings>;
    const ClientSettings& clientSettings() const { return m_client; }
    void setClientSettings(ClientSettings settings) { m_client = std::move(settings); }
    eLogMap& liveMap() const { return m_liveData.liveMap; }

private:
    bool isInAlarm(int channel, const eLogFrame& frame) const;
    ChannelDisplaySettings clientDefaults(int id) const;
    ChannelDisplaySettings convert(int channel, ChannelDisplaySettings settings, bool toDisplay) const;

    LiveData& m_liveData;
    ClientSettings m_client;
};

inline LogChannelSettings& logChannelSettings() {
    return ProgramObject<LogChannelSettings>::get();
}
