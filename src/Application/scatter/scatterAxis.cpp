/*
 * Turns the samples of one channel into scatter coordinates from 0 to 1 and running means over
 * them. read() takes the log piece by piece, and the pieces must follow each other without a hole,
 * because the jitter, the frame count and the sum of the mean carry over from call to call.
 * valueOf() later repeats the coordinate of a single frame from the generator states that
 * readValues() stored on the way.
 */
#include "Application/scatter/scatterAxis.h"

#include "Application/liveData/frameStore.h"
#include "Application/liveData/logMap.h"
#include "Application/liveData/sampleReader.h"
#include "Foundation/settings/appSettings.h"

#include <algorithm>
#include <cmath>

namespace {

/// The smallest difference that the channel knows, in the user's units.
float stepOf(const eLogMapEntry& channel) {
    // Subtracting the converted zero cancels a constant that the unit conversion adds, as between
    // Celsius and Fahrenheit.
    return channel.toDisplayUnits(channel.fromRaw(1)) - channel.toDisplayUnits(0);
}

} // namespace

ScatterScale ScatterScale::of(const eLogMap& map, int channel) {
    if (channel < 0 || channel >= map.channelCount()) return {};
    const eLogMapEntry& entry = map.entryAt(channel);
    const float first = entry.getMinValue(true), last = entry.getMaxValue(true);
    const bool isImperial = entry.unitKind() != UnitKind::none && appSettings().imperialUnits();
    const wxString unit = entry.getUnitText();
    // The scale keeps a pointer to the map's entry, not a copy, so it must not outlive that entry.
    return {.channel = &entry,
            .title = unit.empty() ? entry.userName : entry.userName + " [" + unit + "]",
            .min = std::min(first, last),
            .max = std::max(first, last),
            .decimals = isImperial           ? 1
                        : entry.divider == 1 ? 0
                        : entry.divider > 10 ? 2
                                             : 1};
}

wxString ScatterScale::label(int mark, int lastMark) const {
    if (!channel) return {};
    const double value = min + mark * (double{max} - min) / lastMark;
    // Whole numbers are cut, not rounded: 12.8 reads "12". Adding 0.0 turns the negative zero that
    // trunc makes of -0.4 into a plain one, which would otherwise print as "-0".
    return wxString::Format("%.*f", decimals, decimals == 0 ? std::trunc(value) + 0.0 : value);
}

// `filter` must be at least 1, as the mean divides by it. That many zeros stand in front of the
// first piece.
eScatterAxis::eScatterAxis(const ScatterScale& scale, int seed, int filter)
    : m_scale(scale), m_filter(filter), m_values(filter) {
    const auto b = static_cast<std::uint8_t>(seed + 126);
    m_jitter = {.a = 126, .b = b, .c = static_cast<std::uint8_t>(((b >> 1) - 55) ^ 126), .x = 17};
}

int eScatterAxis::Jitter::next() {
    x += 51;
    a ^= c ^ x;
    b += a;
    c = static_cast<std::uint8_t>(((b >> 1) + c) ^ a);
    return c;
}

void eScatterAxis::read(const eFrameStore& frames, int first, std::span<const bool> isBehindGap) {
    const auto count = static_cast<int>(isBehindGap.size());
    // The last `m_filter` values stay in front, so the mean can still subtract them when its
    // window reaches back into the piece before.
    m_values.erase(m_values.begin(), m_values.end() - m_filter);
    m_values.resize(m_filter + count);
    if (m_scale.hasRange()) readValues(frames, first, std::span(m_values).last(count));

    m_means.resize(count);
    for (int i = 0; i < count; ++i) {
        if (isBehindGap[i]) m_sum = m_summed = 0;
        const bool isFull = m_summed == m_filter;
        m_summed += !isFull;
        // A full window drops the value `m_filter` places back, which is at index i. With a filter
        // of 2, the values 0.2, 0.4 and 0.6 give the means 0.2, 0.3 and 0.5.
        m_sum += double{m_values[m_filter + i]} - (isFull ? m_values[i] : 0);
        m_means[i] = static_cast<float>(m_sum / m_summed);
    }
}

void eScatterAxis::readValues(const eFrameStore& frames, int first, std::span<float> values) {
    const eLogMapEntry& channel = *m_scale.channel;
    const int rate = channel.elementCount;
    m_samples.resize(values.size() * rate);
    readSamples(frames, channel, first, m_samples, true);

    const float step = stepOf(channel);
    Jitter jitter = m_jitter;
    for (std::size_t i = 0; i < values.size(); ++i) {
        // The state is stored before the frame draws its number, as valueOf() starts from there.
        if (m_read++ % framesPerMark == 0) m_marks.push_back(jitter);
        values[i] = place(m_samples[i * rate], step, jitter);
    }
    m_jitter = jitter;
}

float eScatterAxis::place(float value, float step, Jitter& jitter) const {
    const float min = m_scale.min, max = m_scale.max;
    // Exactly one number is drawn for each value, even if the move is then rejected for leaving
    // the scale; valueOf() counts on that.
    const float moved = value + (static_cast<float>(jitter.next()) * (1.f / 255) - 0.5f) * step;
    return ((moved >= min && moved <= max ? moved : value) - min) / (max - min);
}

float eScatterAxis::valueOf(const eFrameStore& frames, int firstFrame, int index) const {
    if (!m_scale.hasRange()) return 0;
    const eLogMapEntry& channel = *m_scale.channel;
    Jitter jitter = m_marks[index / framesPerMark];
    // Frame 2500 starts from mark 2 and skips 452 numbers; place() then draws the one that belongs
    // to the frame.
    for (int i = index % framesPerMark; i > 0; --i)
        jitter.next();
    return place(channel.valueIn(frames.getLogFrame(firstFrame + index), true), stepOf(channel), jitter);
}
