#pragma once

#include "Application/channels/logChannelSettings.h"
#include "UI/properties/chooseChannelDialog.h"
#include "UI/properties/propertyWindow.h"

/// The dialog "Channel config": range, red line, alarm and autoscale of one channel after the other.
///
/// "Apply" stores and saves them, and the dialog stays open. Another channel can be chosen at the top. That
/// and the end of the dialog come after a question when there is something to apply.
class eLogChannelWindow : public ePropertyWindow {
public:
    /// Any channel but those that exist falls back to the first.
    eLogChannelWindow(wxWindow* parent, int channel, ChannelOffer offer);

    int channel() const { return m_channel; }

private:
    PropertyRows rows();
    void chooseChannel(int channel);
    void load(int channel);
    void enableAlarm(bool enabled);
    void setCondition(AlarmCondition condition);
    /// False when the user wanted to apply what he has changed, and it failed.
    bool applyIfWanted();
    bool apply();
    void onOk() override { apply(); }

    ePropertyEnumList m_channels;
    int m_channel = noChannel;
    ChannelDisplaySettings m_applied;
    ChannelDisplaySettings m_edited;
};

/// Lets the user edit a channel's settings, and returns the channel that he chose last.
int editChannelSettings(int channel, ChannelOffer offer = ChannelOffer::frameChannels);
