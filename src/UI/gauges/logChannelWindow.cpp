#include "UI/gauges/logChannelWindow.h"

#include "Application/channels/channelSearch.h"
#include "Application/channels/logChannelsFile.h"
#include "Application/liveData/channelReferences.h"
#include "Foundation/texts/textNames.h"
#include "UI/desktops/childrenManager.h"
#include "UI/framework/messageBoxes.h"

#include <algorithm>

namespace {

constexpr Text caption = Text::channelConfigTitle;

NumberRules rulesOf(int channel) {
    if (isClientChannelId(channel)) return {.minimum = -1e30, .maximum = 1e30, .step = 0.01};
    const eLogMapEntry& entry = liveLogMap().entryAt(channel);
    const double step = entry.usesImperialUnits() ? 0.1 : 1 / entry.divider;
    return {.minimum = entry.toDisplayUnits(entry.minLimit),
            .maximum = entry.toDisplayUnits(entry.maxLimit),
            .step = step,
            .decimals = entry.divider > 100 ? 3 : 2};
}

} // namespace

eLogChannelWindow::eLogChannelWindow(wxWindow* parent, int channel, ChannelOffer offer)
    : ePropertyWindow(parent, localizedText(caption), [this] { return rows(); },
                      {.ok = localizedText(Text::apply), .cancel = localizedText(Text::close)}) {
    mayClose = [this] { return applyIfWanted(); };
    const eLogMap& map = liveLogMap();
    const bool isClient = isClientChannelId(channel);
    if (!isClient && (channel < 1 || channel >= map.channelCount())) channel = 1;
    for (const ChannelChoice& choice : displayedChannels(map, isClient || offer == ChannelOffer::allChannels))
        m_channels.push_back({choice.text, choice.channel});
    if (std::ranges::find(m_channels, channel, &ePropertyEnumItem::value) == m_channels.end())
        m_channels.push_back({getChannelName(map, channel), channel});
    load(channel);
}

PropertyRows eLogChannelWindow::rows() {
    const NumberRules rules = rulesOf(m_channel);
    const ePropertyEnumList conditions{{"None", static_cast<int>(AlarmCondition::none)},
                                       {"Greater", static_cast<int>(AlarmCondition::greater)},
                                       {"Lower", static_cast<int>(AlarmCondition::lower)}};
    const auto chooseCondition = [this](int chosen) { setCondition(static_cast<AlarmCondition>(chosen)); };
    return {
        choiceRow("Log channel", {m_channel, [this](int chosen) { chooseChannel(chosen); }}, m_channels),
        numberRow("Min value", m_edited.min, rules),
        numberRow("Max value", m_edited.max, rules),
        numberRow("Redline", m_edited.redline, rules),
        choiceRow("Condition", {static_cast<int>(m_edited.alarmCondition), chooseCondition}, conditions),
        switchRow("Enable alarm", {m_edited.alarmEnabled, [this](bool enabled) { enableAlarm(enabled); }}),
        numberRow("Alarm value", m_edited.alarm, rules),
        switchRow("Autoscale", m_edited.autoscale)};
}

void eLogChannelWindow::load(int channel) {
    m_channel = channel;
    m_applied = m_edited = logChannelSettings().get(channel);
}

void eLogChannelWindow::enableAlarm(bool enabled) {
    m_edited.alarmEnabled = enabled;
    if (enabled && m_edited.alarmCondition == AlarmCondition::none)
        m_edited.alarmCondition = AlarmCondition::greater;
}

/// Without a condition an alarm would never sound.
void eLogChannelWindow::setCondition(AlarmCondition condition) {
    m_edited.alarmCondition = condition;
    if (condition == AlarmCondition::none) m_edited.alarmEnabled = false;
}

void eLogChannelWindow::chooseChannel(int channel) {
    if (applyIfWanted()) load(channel);
}

bool eLogChannelWindow::applyIfWanted() {
    return m_edited == m_applied ||
           !confirm(this, {.text = Text::askApplyChannelChanges,
                           .caption = Text::warningExclaimed,
                           .preset = Answer::yes}) ||
           apply();
}

bool eLogChannelWindow::apply() {
    const Result<void> done = changeLogChannel(logChannelSettings(), m_channel, m_edited);
    if (done) load(m_channel); // with what another client has changed
    childrenManager().updateAllChildren();
    return !showFailure(this, done, caption);
}

int editChannelSettings(int channel, ChannelOffer offer) {
    eLogChannelWindow window(nullptr, channel, offer);
    window.layoutAndShow();
    return window.channel();
}
