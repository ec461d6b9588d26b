/*
 * Reads, changes and applies the display and alarm settings of frame channels, array groups and
 * math channels behind one set of calls. Frame channels use their record in the live map; client
 * channels use the stored map, or defaults derived from their elements or the math source. Values
 * pass through `convert` on the way in and out, so storage stays metric while callers see the
 * user's units. Alarm checks and graph ranges build on the same settings.
 */
#include "Application/channels/logChannelSettings.h"

#include "Application/liveData/arrayChannelGroups.h"

#include <algorithm>
#include <cmath>

namespace {

/// The range that holds all of these; the default one when there are none.
ValueRange unionOf(const std::vector<ValueRange>& ranges) {
    if (ranges.empty()) return {};
    // Starting from the first range, not from a default one, keeps the default from widening the
    // result.
    ValueRange all = ranges.front();
    for (const ValueRange& range : ranges) {
        all.minimum = std::min(all.minimum, range.minimum);
        all.maximum = std::max(all.maximum, range.maximum);
    }
    return all;
}

ValueRange definedRange(const eLogMapEntry& channel) {
    return {channel.getMinValue(true), channel.getMaxValue(true)};
}

ValueRange observedRange(const eLogMapEntry& channel) {
    // Observed ends are kept in metric units, so they are converted here.
    return {channel.toDisplayUnits(channel.observedMin), channel.toDisplayUnits(channel.observedMax)};
}

bool isBitGroup(int id) {
    const eArrayChannelGroup* group = findArrayChannelGroup(id);
    return group && group->bits;
}

std::vector<const eLogMapEntry*> groupElements(const eLogMap& map, int groupId) {
    std::vector<const eLogMapEntry*> elements;
    const eArrayChannelGroup* group = findArrayChannelGroup(groupId);
    // Elements count from 1. Those that the map lacks are skipped, and an id without a group gives
    // an empty list. The pointers lead into the map's own records.
    for (int element = 1; group && element <= group->elementCount; ++element) {
        const int index = map.getSpecialChannelIndex(groupId, element);
        if (index != noChannel) elements.push_back(&map.entryAt(index));
    }
    return elements;
}

} // namespace

/// A group has the unit of its elements; math channels are in the user's units already.
ChannelDisplaySettings LogChannelSettings::convert(int channel, ChannelDisplaySettings settings,
                                                   bool toDisplay) const {
    const auto elements = groupElements(liveMap(), channel);
    const eLogMapEntry* const record = !isClientChannelId(channel) ? &liveMap().entryAt(channel)
                                       : elements.empty()          ? nullptr
                                                                   : elements.front();
    // Without a record there is no conversion to apply: this is so for math channels and for
    // groups of which the map has no element.
    if (!record) return settings;
    for (float* value : {&settings.min, &settings.max, &settings.redline, &settings.alarm})
        *value = toDisplay ? record->toDisplayUnits(*value) : record->fromDisplayUnits(*value);
    return settings;
}

ChannelDisplaySettings LogChannelSettings::clientDefaults(int id) const {
    ChannelDisplaySettings settings;
    ValueRange range;
    if (isMathChannelId(id)) {
        if (liveMap().mathChannels) range = liveMap().mathChannels->displayRange(id);
    } else {
        std::vector<ValueRange> ranges;
        // Cleared first, so that the group autoscales exactly when at least one of its elements
        // does.
        settings.autoscale = false;
        for (const eLogMapEntry* element : groupElements(liveMap(), id)) {
            ranges.push_back(definedRange(*element));
            settings.autoscale |= element->display.autoscale;
        }
        // Groups of bits keep the default range, as they do in `displayRange`.
        if (!isBitGroup(id)) range = unionOf(ranges);
    }
    settings.min = range.minimum;
    // Redline and alarm start at the upper end of the range.
    settings.max = settings.redline = settings.alarm = range.maximum;
    return settings;
}

ChannelDisplaySettings LogChannelSettings::get(int channel) const {
    if (isClientChannelId(channel)) {
        const auto stored = m_client.find(channel);
        return stored == m_client.end() ? clientDefaults(channel) : convert(channel, stored->second, true);
    }
    const eLogMapEntry& entry = liveMap().entryAt(channel);
    ChannelDisplaySettings settings = convert(channel, entry.display, true);
    // The range comes from the record's getters, not from the converted `display`, as the two may
    // differ.
    settings.min = entry.getMinValue(true);
    settings.max = entry.getMaxValue(true);
    return settings;
}

Result<void> LogChannelSettings::set(int channel, const ChannelDisplaySettings& settings) {
    const ChannelDisplaySettings metric = convert(channel, settings, false), present = get(channel);
    const bool isClient = isClientChannelId(channel);
    // The range of an analog input is its calibration's, which may run downwards.
    const bool keepsRange = !isClient && settings.min == present.min && settings.max == present.max;
    // Both forms are tested, since a range that is valid in one unit can collapse or overflow as
    // floats in the other. An unchanged range of a frame channel skips the test, so the alarm of
    // an input that runs downwards can still be set.
    if (!keepsRange && (!settings.isValid() || !metric.isValid()))
        return Failure{"Enter finite values and a maximum greater than the minimum."};
    if (isClient) {
        // Stored in metric units, as `get` and `displayRange` convert it back.
        m_client[channel] = metric;
        return {};
    }
    // The index belongs to the live map alone; the name finds the matching record in either map.
    const wxString name = liveMap().entryAt(channel).name;
    for (eLogMap* map : {&liveMap(), &m_liveData.logMap()}) // of an opened log, too
        if (eLogMapEntry* entry = map->findChannel(ifDefined(name))) {
            entry->display = metric;
            // Equal ends mean that nothing has been observed yet: `displayRange` then falls back
            // to the defined range until values spread.
            entry->observedMin = entry->observedMax = entry->getMinValue(false);
        }
    return {};
}

ValueRange LogChannelSettings::displayRange(int clientChannel) const {
    const auto stored = m_client.find(clientChannel);
    const bool isStored = stored != m_client.end();
    // Fixed settings of the user come first. After this, a stored entry is known to autoscale.
    if (isStored && !stored->second.autoscale) {
        const ChannelDisplaySettings shown = convert(clientChannel, stored->second, true);
        return {shown.min, shown.max};
    }
    if (isMathChannelId(clientChannel))
        return liveMap().mathChannels ? liveMap().mathChannels->displayRange(clientChannel) : ValueRange();
    if (isBitGroup(clientChannel)) return {};

    std::vector<ValueRange> ranges;
    // The elements come from the map of the shown log, whose observed values are wanted, and not
    // from the live map as elsewhere.
    for (const eLogMapEntry* element : groupElements(m_liveData.logMap(), clientChannel)) {
        // A stored entry switches autoscaling on for all its elements; otherwise each element
        // follows its own setting. One without a finite, non-empty observed range contributes its
        // defined range, so a union can mix both kinds.
        const bool isObserved = (isStored || element->display.autoscale) && m_liveData.frames.hasFrames() &&
                                std::isfinite(element->observedMin) && std::isfinite(element->observedMax) &&
                                element->observedMin < element->observedMax;
        ranges.push_back(isObserved ? observedRange(*element) : definedRange(*element));
    }
    return unionOf(ranges);
}

bool LogChannelSettings::isInAlarm(int channel, const eLogFrame& frame) const {
    if (!isClientChannelId(channel)) {
        const eLogMapEntry& entry = liveMap().entryAt(channel);
        return entry.isAlarm(entry.valueIn(frame, false));
    }

    // These limits are in the user's units, so the values compared below must be as well. For
    // frame channels above, value and limit are both metric.
    const ChannelDisplaySettings settings = get(channel);
    if (!settings.alarmEnabled) return false;
    const auto isValueBeyond = [&](float value) {
        return isBeyond(settings.alarmCondition, value, settings.alarm);
    };
    // The samples come from the math source, so `frame` plays no part here.
    if (isMathChannelId(channel))
        return liveMap().mathChannels &&
               std::ranges::any_of(liveMap().mathChannels->samples(channel, MathChannelSource::newestFrame),
                                   isValueBeyond);
    // One sample of one element beyond the limit is enough to put the whole group in alarm.
    for (const eLogMapEntry* element : groupElements(liveMap(), channel))
        for (int sample = 0; sample < element->elementCount; ++sample)
            if (isValueBeyond(element->valueIn(frame, true, sample))) return true;
    return false;
}

std::vector<int> LogChannelSettings::channelsInAlarm(const eLogFrame& frame) const {
    std::vector<int> channels;
    // Record 0 is no channel that a user can watch, so counting starts at 1.
    for (int index = 1; index < liveMap().channelCount(); ++index)
        if (isInAlarm(index, frame)) channels.push_back(index);
    // Client channels are examined only if they have stored settings.
    for (const auto& [id, settings] : m_client)
        if (isInAlarm(id, frame)) channels.push_back(id);
    return channels;
}
