/*
 * Works out what a slot of a graph page shows and where its values land in the picture. A
 * SlotContent resolves the slot to a channel and makes its traces, which read samples from a log
 * map entry or from a math channel. The painter reads the samples first, reports the highest
 * through observe and only then asks for the range, which observe may have widened. A ValueAxis
 * turns values of that range into rows.
 */
#include "Application/logView/slotContent.h"

#include "Application/channels/channelFormats.h"
#include "Application/channels/logChannelSettings.h"
#include "Application/liveData/arrayChannelGroups.h"
#include "Application/liveData/sampleReader.h"
#include "Application/math/mathChannelStore.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/namedColours.h"

namespace {

constexpr SchemeColour slotColours[] = {
    {{240, 0, 0}, {255, 32, 32}},       {{0, 0, 240}, {112, 96, 255}},
    {{0, 160, 0}, {32, 255, 32}},       {{152, 0, 152}, {255, 0, 255}},
    {{152, 97, 32}, {255, 129, 64}},    {{32, 64, 128}, {96, 128, 192}},
    {{0, 0, 0}, {0, 128, 255}},         {{0, 150, 152}, {255, 255, 0}},
    {{240, 128, 0}, {255, 96, 16}},     {{255, 32, 224}, {255, 80, 160}},
    {{0, 170, 255}, {0, 255, 255}},     {{170, 170, 0}, {170, 170, 32}},
    {{64, 128, 0}, {96, 176, 16}},      {{128, 128, 240}, {160, 160, 240}},
    {{240, 128, 240}, {240, 128, 240}}, {{240, 128, 128}, {240, 128, 128}},
};

bool isQuantity(const eLogMapEntry& channel) {
    return channel.values.empty() && channel.getType() != L"bool" && channel.getType() != L"struct";
}

} // namespace

Trace::Trace(const GraphSources& sources, eLogMapEntry& channel, Rgb colour, int element)
    : colour(colour), element(element), m_sources(&sources), m_channel(&channel) {}

Trace::Trace(const GraphSources& sources, const MathChannel& channel, Rgb colour)
    : colour(colour), m_sources(&sources), m_math(&channel) {}

int Trace::samplesPerFrame() const {
    return m_channel ? m_channel->elementCount : m_sources->math.channelInfo(m_math->id).samplesPerFrame;
}

std::span<const float> Trace::samples(int firstFrame, int endFrame, std::vector<float>& room) const {
    // From here on the counts are in samples: with 4 samples per frame, frames 10 up to but not
    // including 13 start at sample 40 and hold 12.
    const std::size_t first = std::size_t(firstFrame) * samplesPerFrame();
    // Held at 0, because a negative count would become a huge unsigned size.
    const std::size_t count = std::size_t(std::max(endFrame - firstFrame, 0)) * samplesPerFrame();
    if (m_math) {
        // Math values are already stored, so the span points into the store. A request that runs
        // past their end gives nothing at all, not a shortened run.
        const std::span<const float> all = m_sources->math.channelInfo(m_math->id).values;
        return first + count <= all.size() ? all.subspan(first, count) : std::span<const float>();
    }
    // The buffer only grows, so it can be reused; the next call with the same buffer overwrites
    // the samples returned here.
    if (room.size() < count) room.resize(count);
    readSamples(m_sources->live.frames, *m_channel, firstFrame, {room.data(), count}, true);
    return {room.data(), count};
}

int Trace::stateCount() const {
    return m_channel ? static_cast<int>(m_channel->values.items.size()) : 0;
}

bool Trace::isBits() const {
    return stateCount() > 0 && m_channel->values.bitFlags;
}

bool Trace::isStepped() const {
    if (m_math) return m_math->program.stepped || m_math->program.booleanResult;
    return !m_channel->interpolate || !isQuantity(*m_channel);
}

bool Trace::hasExtremes() const {
    return m_math || (isQuantity(*m_channel) && m_channel->bitWidth() == 0);
}

wxString Trace::textOf(float value) const {
    if (m_math) return m_math->formatValue(value);
    return stateCount() > 0 ? m_channel->getValueText(m_channel->toRaw(value))
                            : formatCursorValue(*m_channel, value);
}

// Adds 5 percent of headroom, upwards for negative values too, and for some channels rounds to a
// whole number if that still covers the value: 7.3 gives 7.665 and then 8, but 0.4 gives 0.42,
// which would round to 0 and so stays.
void Trace::observe(float highest) {
    if (!m_channel || !isQuantity(*m_channel)) return;
    float end = highest + 0.05f * std::abs(highest);
    const float whole = std::trunc(end + 0.5f);
    if ((m_channel->divider > 1 || m_channel->usesImperialUnits()) && whole >= highest) end = whole;
    m_channel->observedMax = std::max(m_channel->observedMax, m_channel->fromDisplayUnits(end));
}

SlotContent::SlotContent(const GraphSources& sources, const GraphView& view, int slot)
    : isLeft(slot % 2 == 0), channel(sources.live.logMap().getChannelIndex(view.channels[slot])),
      colour(slotColours[slot].in(appSettings().darkModeActive)), m_sources(&sources) {
    eLogMap& map = sources.live.logMap();
    const auto add = [&](int index, Rgb traceColour, int element) {
        // Rules out noChannel before the index is used to look up an entry.
        if (index != noChannel && map.entryAt(index).isAvailable())
            traces.emplace_back(sources, map.entryAt(index), traceColour, element);
    };
    if (const eArrayChannelGroup* group = findArrayChannelGroup(channel)) {
        for (int element = 1; element <= group->elementCount; ++element)
            add(map.getSpecialChannelIndex(channel, element),
                arrayElementColour(element, appSettings().darkModeActive), element);
    } else if (isMathChannelId(channel)) {
        if (const MathChannel* math = sources.math.findById(channel))
            traces.emplace_back(sources, *math, colour);
    } else {
        add(channel, colour, 0);
    }
}

ValueRange SlotContent::range() const {
    if (channel == noChannel) return {};
    if (isClientChannelId(channel)) return m_sources->settings.displayRange(channel);
    const eLogMapEntry& entry = m_sources->live.logMap().entryAt(channel);
    if (entry.display.autoscale)
        return {entry.toDisplayUnits(entry.observedMin), entry.toDisplayUnits(entry.observedMax)};
    return {entry.getMinValue(true), entry.getMaxValue(true)};
}

// The factor stays 0 when minimum and maximum are equal, so every value then lands in the middle
// of the strip.
ValueAxis::ValueAxis(const GraphView& view, const Strip& strip, const Trace& trace, ValueRange range)
    : m_zero(strip.top + strip.height / 2 + 0.5) {
    // At most half the height, so that the upper limit never passes the lower one, which
    // std::clamp in yOf requires.
    const int margin = std::min(view.scaled(5), strip.height / 2);
    m_highest = strip.top + margin + 0.5f;
    m_lowest = strip.bottom() - margin + 0.5f;

    const bool hasStates = trace.stateCount() > 0;
    if (hasStates) range = {0, trace.stateCount() - 1.0f};
    const int inset = std::min(hasStates ? view.scaled(6) : view.band(), strip.height / 2);
    if (trace.isBits()) {
        m_zero = m_lowest;
    } else if (range.maximum != range.minimum) {
        // In a strip with top 0, height 100 and inset 10, a range of -50 to 50 gives the factor
        // 0.8 and puts zero at row 50.5; 50 then lands at 10.5 and -50 at 90.5.
        m_factor = (strip.height - 2 * inset) / (double(range.maximum) - range.minimum);
        m_zero = strip.bottom() - inset + 0.5 + range.minimum * m_factor;
    }
}
