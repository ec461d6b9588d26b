#pragma once

#include "Foundation/helpers/result.h"

class LogChannelSettings;
struct ChannelDisplaySettings;

/// The file with the users' channel settings, one for each edition:
///
///     <LogChannelsConfiuguration version="1.0">
///       <Channel Name="RPM" Min="0.00" Max="8000.00" Redline="7000.00" Alarm="7500.00" AlarmEnabled="0"
///                AlarmCondition="1" Autoscale="0"/>
///       <ClientChannel Id="4096" Min="0" Max="5" Redline="5" Alarm="5" AlarmCondition="0" AlarmEnabled="0"
///                      Autoscale="1"/>
///     </LogChannelsConfiuguration>
///
/// Values are metric. Older clients wrote a decimal comma where the system uses one, so both are read.

/// Puts the file's settings over those of the definition. For every time the live log map was loaded.
void loadLogChannelsConfig(LogChannelSettings& settings);

/// Sets what the user has changed of one channel, and keeps all that another running client has set
/// meanwhile.
Result<void> changeLogChannel(LogChannelSettings& settings, int channel,
                              const ChannelDisplaySettings& changed);

/// Writes all settings. What the file holds of channels that this firmware lacks stays in it.
Result<void> saveLogChannelsConfig(const LogChannelSettings& settings);
