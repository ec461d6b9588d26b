#pragma once

#include <map>
#include <vector>

class LogChannelSettings;
struct LiveData;

/// Which channels are in alarm, or were a moment ago.
///
/// It judges each frame that the engine sends: oil pressure can be gone for a tenth of a second in a bend.
/// The alarm then stays up for as long as it takes to look there.
class AlarmWatch {
public:
    AlarmWatch(const LogChannelSettings& settings, const LiveData& live);

    /// Judges what has come since the last call.
    void follow();
    /// Frame channels in their order, then client channels. None without live frames.
    std::vector<int> channels() const;

private:
    const LogChannelSettings& m_settings;
    const LiveData& m_live;
    int m_clock;                 ///< of the live history, up to which all is judged
    std::map<int, int> m_alarms; ///< by channel: the clock of its last frame in alarm
};
