/*
 * Gathers what a gauge draws from one channel reading. The reading supplies value, state and name,
 * the channel's record supplies the scale, and the gauge type selects the number format. Without a
 * channel or a finite value the defaults of the content remain, so the text stays "---".
 */
#include "Application/channels/gaugeContent.h"

#include "Application/channels/channelFormats.h"
#include "Application/channels/channelReader.h"

#include <cmath>

namespace {

wxString format(const ChannelReading& reading, const GaugeScale& scale, GaugeType type) {
    if (type == GaugeType::value) return formatTileValue(reading);
    return type == GaugeType::bar ? formatBarValue(reading) : formatDialValue(reading.shown, scale.precision);
}

} // namespace

GaugeContent readGauge(LiveData& liveData, int channel, GaugeType type) {
    ChannelReading reading = readChannel(liveData, channel);
    GaugeContent content;
    content.isPast = reading.isPast;
    if (!reading.channel) return content;

    content.name = reading.channel->userName;
    content.unit = reading.channel->getUnitText();
    content.scale = gaugeScaleOf(*reading.channel);
    content.hasValue = reading.hasValue && std::isfinite(reading.shown);
    if (!content.hasValue) return content;
    content.isAlarm = reading.isAlarm;
    content.value = reading.shown;
    content.text = format(reading, content.scale, type);

    const bool isNumber = type != GaugeType::value || reading.channel->values.empty();
    // The reading is reused to format both ends of the scale, which is why value and text are
    // stored beforehand. Named values on a value gauge do not follow the scale, so the present
    // text stands in.
    for (const float end : {content.scale.minimum, content.scale.maximum}) {
        reading.shown = end;
        const wxString text = isNumber ? format(reading, content.scale, type) : content.text;
        if (text.length() > content.widest.length()) content.widest = text;
    }
    return content;
}
