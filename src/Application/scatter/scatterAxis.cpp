#include "Application/scatter/scatterAxis.h"

#include "Application/liveData/logMap.h"
#include "Application/liveData/sampleReader.h"
#include "Foundation/settings/appSettings.h"

#include <algorithm>
#include <cmath>

ScatterScale ScatterScale::of(const eLogMap& map, int channel) {
    if (channel < 0 || channel >= map.channelCount()) return {};
    const eLogMapEntry& entry = map.entryAt(channel);
    const float first = entry.getMinValue(true), last = entry.getMaxValue(true);
    const bool isImperial = entry.unitKind() != UnitKind::none && appSettings().imperialUnits();
    const wxString unit = entry.getUnitText();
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
    return wxString::Format("%.*f", decimals, decimals == 0 ? std::trunc(value) + 0.0 : value);
}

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

void eScatterAxis::skip(int count) {
    Jitter jitter = m_jitter;
    for (int i = 0; i < count; ++i)
        jitter.next();
    m_jitter = jitter;
}

void eScatterAxis::read(const eFrameStore& frames, int first, int count) {
    m_values.erase(m_values.begin(), m_values.end() - m_filter);
    m_values.resize(m_filter + count);
    if (m_scale.hasRange()) readValues(frames, first, std::span(m_values).last(count));

    m_means.resize(count);
    for (int i = 0; i < count; ++i) {
        m_sum += double{m_values[m_filter + i]} - m_values[i];
        if (m_summed < m_filter) ++m_summed;
        m_means[i] = static_cast<float>(m_sum / m_summed);
    }
}

void eScatterAxis::readValues(const eFrameStore& frames, int first, std::span<float> values) {
    const eLogMapEntry& channel = *m_scale.channel;
    const int rate = channel.elementCount;
    m_samples.resize(values.size() * rate);
    readSamples(frames, channel, first, m_samples, true);

    const float step = channel.toDisplayUnits(channel.fromRaw(1)) - channel.toDisplayUnits(0);
    const float min = m_scale.min, max = m_scale.max;
    Jitter jitter = m_jitter;
    for (std::size_t i = 0; i < values.size(); ++i) {
        const float value = m_samples[i * rate];
        const float moved = value + (static_cast<float>(jitter.next()) * (1.f / 255) - 0.5f) * step;
        values[i] = ((moved >= min && moved <= max ? moved : value) - min) / (max - min);
    }
    m_jitter = jitter;
}
