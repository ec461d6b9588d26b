/*
 * Edits the display and alarm settings of one log channel at a time in a property dialog. The rows
 * work on an edited copy, and a second copy holds what was last loaded; whether the two differ
 * decides if leaving the channel or the dialog asks first. Applying stores the edited copy and
 * loads the channel again, which makes both equal. The caller gets back the channel that was
 * chosen when the dialog ended.
 */
#include "UI/gauges/logChannelWindow.h"

#include "Application/channels/channelSearch.h"
#include "Application/channels/logChannelSettings.h"
#include "Application/channels/logChannelsFile.h"
#include "Application/liveData/channelChoices.h"
#include "Application/liveData/channelReferences.h"
#include "Foundation/texts/textNames.h"
#include "UI/desktops/childrenManager.h"
#include "UI/framework/messageBoxes.h"
#include "UI/properties/chooseChannelDialog.h"
#include "UI/properties/propertyWindow.h"

#include <algorithm>

namespace {

constexpr Text caption = Text::channelConfigTitle;

// A client channel has no entry in the log map, so it is answered with wide fixed limits before
// the map is asked.
NumberRules rulesOf(int channel) {
    if (isClientChannelId(channel)) return {.minimum = -1e30, .maximum = 1e30, .step = 0.01};
    const eLogMapEntry& entry = liveLogMap().entryAt(channel);
    const auto [lowest, highest] = entryLimits(entry);
    // A divider of 1 gives a step of 1 and no decimals. Imperial units have a step of 0.1 and
    // therefore two decimals, or three when the divider is above 100.
    const double step = entry.usesImperialUnits() ? 0.1 : 1 / entry.divider;
    return {.minimum = lowest,
            .maximum = highest,
            .step = step,
            .decimals = step >= 1             ? 0
                        : entry.divider > 100 ? 3
                                              : 2};
}

/// The dialog "Channel config": range, red line, alarm and autoscale of one channel after the other.
///
/// "Apply" stores and saves them, and the dialog stays open. Another channel can be chosen at the top. That
/// and the end of the dialog come after a question when there is something to apply.
class eLogChannelWindow : public ePropertyWindow {
public:
    /// Any channel but those that exist falls back to the first.
    eLogChannelWindow(wxWindow* parent, int channel, ChannelOffer offer)
        : ePropertyWindow(parent, localizedText(caption), [this] { return rows(); },
                          {.ok = localizedText(Text::apply), .cancel = localizedText(Text::close)}) {
        // Closing is refused only when the user wanted to apply his changes and that failed, so
        // that they are not lost.
        mayClose = [this] { return applyIfWanted(); };
        const eLogMap& map = liveLogMap();
        const bool isClient = isClientChannelId(channel);
        // Index 0 counts as not existing here: with 50 channels, 1 to 49 are accepted, and 0 or 50
        // becomes 1.
        if (!isClient && (channel < 1 || channel >= map.channelCount())) channel = 1;
        for (const ChannelChoice& choice :
             displayedChannels(map, isClient || offer == ChannelOffer::allChannels))
            m_channels.push_back({choice.text, choice.channel});
        // The offer may lack the channel to be edited. It is then added at the end, since the
        // choice row needs an item for its current value.
        if (std::ranges::find(m_channels, channel, &ePropertyEnumItem::value) == m_channels.end())
            m_channels.push_back({getChannelName(map, channel), channel});
        // The rows read the loaded fields, so this has to happen before the window is shown.
        load(channel);
    }

    int channel() const { return m_channel; }

private:
    PropertyRows rows() {
        const NumberRules rules = rulesOf(m_channel);
        const ePropertyEnumList conditions{{"None", static_cast<int>(AlarmCondition::none)},
                                           {"Greater", static_cast<int>(AlarmCondition::greater)},
                                           {"Lower", static_cast<int>(AlarmCondition::lower)}};
        // Condition and alarm switch go through methods in place of being bound to their fields,
        // because a change of one can change the other.
        const auto chooseCondition = [this](int chosen) {
            setCondition(static_cast<AlarmCondition>(chosen));
        };
        return {
            choiceRow("Log channel", {m_channel, [this](int chosen) { chooseChannel(chosen); }}, m_channels),
            numberRow("Min value", m_edited.min, rules),
            numberRow("Max value", m_edited.max, rules),
            numberRow("Redline", m_edited.redline, rules),
            choiceRow("Condition", {static_cast<int>(m_edited.alarmCondition), chooseCondition}, conditions),
            switchRow("Enable alarm",
                      {m_edited.alarmEnabled, [this](bool enabled) { enableAlarm(enabled); }}),
            numberRow("Alarm value", m_edited.alarm, rules),
            switchRow("Autoscale", m_edited.autoscale)};
    }

    void chooseChannel(int channel) {
        // When applying fails, the old channel stays loaded together with its edits.
        if (applyIfWanted()) load(channel);
    }

    void load(int channel) {
        m_channel = channel;
        // Both copies start equal, which means that there is nothing to apply.
        m_applied = m_edited = logChannelSettings().get(channel);
    }

    void enableAlarm(bool enabled) {
        m_edited.alarmEnabled = enabled;
        // An alarm that is switched on needs a condition, so "None" becomes "Greater"; one chosen
        // earlier is kept.
        if (enabled && m_edited.alarmCondition == AlarmCondition::none)
            m_edited.alarmCondition = AlarmCondition::greater;
    }

    /// Without a condition an alarm would never sound.
    void setCondition(AlarmCondition condition) {
        m_edited.alarmCondition = condition;
        if (condition == AlarmCondition::none) m_edited.alarmEnabled = false;
    }

    /// False when the user wanted to apply what he has changed, and it failed.
    bool applyIfWanted() {
        // The order matters: without changes there is no question, and only a yes leads to apply.
        // A no also gives true, and the changes are then given up by whatever the caller does
        // next.
        return m_edited == m_applied ||
               !confirm(this, {.text = Text::askApplyChannelChanges,
                               .caption = Text::warningExclaimed,
                               .preset = Answer::yes,
                               .isHarmless = true}) ||
               apply();
    }

    bool apply() {
        const Result<void> done = changeLogChannel(logChannelSettings(), m_channel, m_edited);
        // After a failure nothing is loaded, so the edits stay in the rows and still count as not
        // applied.
        if (done) load(m_channel); // with what another client has changed
        childrenManager().updateAllChildren();
        return !showFailure(this, done, caption);
    }

    // The result can be dropped, as apply has already shown a failure to the user.
    void onOk() override { apply(); }

    ePropertyEnumList m_channels;
    int m_channel = noChannel;
    // As last loaded; compared with the edited copy to find out whether there are changes.
    ChannelDisplaySettings m_applied;
    ChannelDisplaySettings m_edited;
};

} // namespace

int editChannelSettings(int channel, ChannelOffer offer) {
    eLogChannelWindow window(nullptr, channel, offer);
    window.layoutAndShow();
    // This is the channel last loaded, whether or not anything was applied to it.
    return window.channel();
}
