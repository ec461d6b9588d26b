/*
 * Turns channel values into text, with a separate rule for each place that shows them. The
 * decimals follow from the channel's divider or precision, and imperial units get some even where
 * the divider is 1, since converted values are seldom whole. The functions that take a reading
 * give dashes when it has no channel or no value. All numbers pass through withDecimals, which
 * removes the sign of a rounded zero.
 */
#include "Application/channels/channelFormats.h"

#include "Application/channels/channelReader.h"
#include "Application/liveData/logFrame.h"
#include "Application/liveData/logMapEntry.h"

#include <cmath>

namespace {

constexpr const char* noValue = "---";

/// Never "-0.0", which would flicker beside "0.0".
wxString withDecimals(double value, int decimals) {
    const wxString text = wxString::Format("%.*f", decimals, value);
    // The text is searched, not the value, because rounding makes the zero: -0.04 with one decimal
    // becomes "-0.0". Infinity has no digits either, and the finite test lets it keep its sign.
    const bool isZero = text.find_first_of("123456789") == wxString::npos && std::isfinite(value);
    return isZero && text.StartsWith("-") ? text.Mid(1) : text;
}

/// The number without its fraction.
wxString truncated(double value) {
    // Cuts towards zero before formatting, which would round: 89.9 gives 89, and -0.5 gives 0.
    return withDecimals(std::trunc(value), 0);
}

wxString formatGaugeNumber(const eLogMapEntry& channel, float value) {
    if (channel.usesImperialUnits()) return withDecimals(value, 1);
    if (channel.divider == 1) return truncated(value);
    return withDecimals(value, channel.divider > 10 ? 2 : 1);
}

} // namespace

wxString formatDialValue(double value, int precision) {
    return withDecimals(value, precision == 0 ? 0 : precision == 3 ? 2 : 1);
}

wxString formatScaleLabel(double value, int precision) {
    // Whole labels are cut, while the dial's own value is rounded: 2.7 is 2 here and 3 there.
    return precision == 0 ? truncated(value) : formatDialValue(value, precision);
}

wxString formatTileValue(const ChannelReading& reading) {
    if (!reading.channel || !reading.hasValue) return noValue;
    if (!reading.channel->values.empty()) {
        const wxString text = reading.channel->getValueText(reading.raw);
        // A raw value without a name still gets a word: "None" for 0, "Unknown" for others.
        if (!text.empty()) return text;
        return reading.raw ? "Unknown" : "None";
    }
    return formatGaugeNumber(*reading.channel, reading.shown);
}

wxString formatBarValue(const ChannelReading& reading) {
    if (!reading.channel || !reading.hasValue) return noValue;
    return formatGaugeNumber(*reading.channel, reading.shown);
}

wxString formatListValue(const ChannelReading& reading) {
    if (!reading.channel || !reading.hasValue || !reading.channel->isAvailable()) return noValue;
    const eLogMapEntry& channel = *reading.channel;
    if (!channel.values.empty()) return channel.getValueText(reading.raw);
    const bool imperial = channel.usesImperialUnits();
    // This comes before the decimals so that only metric channels with a divider of 1 lose their
    // fraction; imperial ones go on to two decimals.
    if (channel.divider < 1 || (channel.divider == 1 && !imperial)) return truncated(reading.shown);
    return withDecimals(reading.shown, channel.divider > 1000 && !imperial ? 4 : 2);
}

wxString formatCursorValue(const eLogMapEntry& channel, float value) {
    if (channel.precision == 3 || channel.precision == 4) return withDecimals(value, channel.precision);
    return channel.divider > 1 || channel.usesImperialUnits() ? withDecimals(value, 2) : truncated(value);
}

wxString formatChannelValue(const eLogMapEntry& channel, float value) {
    const float divider = channel.divider;
    // The highest threshold is tested first: a divider of 1000 gives three decimals, 100 two and
    // 10 one. Whole numbers are rounded here, not cut.
    const int decimals = divider >= 1000                              ? 3
                         : divider >= 100                             ? 2
                         : divider > 1 || channel.usesImperialUnits() ? 1
                                                                      : 0;
    // Names are looked up by whole number, so the float is rounded first: 2.9999 finds the name of
    // 3.
    return channel.values.empty() ? withDecimals(value, decimals)
                                  : channel.getValueText(static_cast<int>(std::lround(value)));
}

wxString formatChannelLabel(const eLogMapEntry& channel, bool withAutoscaleMark, bool withRate) {
    wxString label = channel.userName;
    if (withAutoscaleMark) label += L"▲▼";
    if (const wxString unit = channel.getUnitText(); !unit.empty()) label += " (" + unit + ")";
    if (!withRate) return label;
    const int samples = channel.elementCount;
    // Only 2, 4 or 10 elements count as samples within one frame and multiply the rate. Any other
    // count shows the plain frame rate.
    const bool isFast = samples == 2 || samples == 4 || samples == 10;
    return label + wxString::Format("[%dHz]", (isFast ? samples : 1) * logFrameRate);
}
