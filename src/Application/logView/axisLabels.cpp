/*
 * Builds the texts beside a graph strip for one slot: the channel's name and the values at some
 * heights. AxisWriter chooses by the kind of channel id how to format values and which heights to
 * label, and every value label passes through add, which shortens and places it. rowOfFraction
 * maps a fraction of the value range to a pixel row.
 */
#include "Application/logView/axisLabels.h"

#include "Application/channels/channelFormats.h"
#include "Application/liveData/arrayChannelGroups.h"
#include "Application/liveData/liveData.h"
#include "Application/math/mathChannelStore.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/namedColours.h"

#include <functional>

namespace {

constexpr SchemeColour groupText{{50, 50, 50}, {220, 220, 220}};
constexpr SchemeColour unavailableText{{192, 192, 192}, {64, 64, 64}};

constexpr int smallestPoints = 7; ///< that can be read

wxString withUnit(const wxString& name, const wxString& unit) {
    return unit.empty() ? name : name + " [" + unit + "]";
}

// Three significant digits without trailing zeros, so the ends of a switch read 0 and 1.
wxString switchText(float value) {
    return wxString::Format("%.3g", value);
}

// Holds references to its arguments, so it must not outlive the call that makes it. The font and
// the colour are the current pen: the write methods set them before they add labels.
class AxisWriter {
public:
    AxisWriter(const GraphSources& sources, const GraphView& view, Typefaces& faces, const Strip& strip,
               const SlotContent& slot, int room)
        : m_sources(sources), m_view(view), m_faces(faces), m_strip(strip), m_slot(slot), m_room(room),
          m_font(&view.stripFont(faces)), m_colour(slot.colour) {}

    // Callable only on a temporary, because it moves the labels out and leaves the writer spent.
    std::vector<AxisLabel> write() && {
        if (const eArrayChannelGroup* group = findArrayChannelGroup(m_slot.channel))
            writeGroup(*group);
        else if (isMathChannelId(m_slot.channel))
            writeMathChannel();
        else if (m_slot.channel != noChannel)
            writeFrameChannel(m_sources.live.logMap().entryAt(m_slot.channel));
        return std::move(m_labels);
    }

private:
    using Format = std::function<wxString(float)>;

    void writeGroup(const eArrayChannelGroup& group) {
        m_colour = groupText.in(appSettings().darkModeActive);
        // Without traces there is no element to take a unit or format from, and traces[0] below
        // would not exist.
        if (m_slot.traces.empty()) return add({}, group.displayName, rowOfFraction(m_view, m_strip, 1));

        const eLogMap& map = m_sources.live.logMap();
        // The channel of the first trace lends its unit and number format to the whole group.
        const eLogMapEntry& first =
            map.entryAt(map.getSpecialChannelIndex(group.id, m_slot.traces[0].element));
        const Format numberText = [&](float value) { return formatChannelValue(first, value); };
        writeScale(withUnit(group.displayName, first.getUnitText()), group.bits ? switchText : numberText,
                   group.bits, false);

        // Lists the element numbers in their trace colours, in a row under the first label that
        // writeScale made. Each one starts where the one before it ended, counted from the slot's
        // edge, so on the right side the row grows leftwards.
        std::vector<AxisLabel> legend;
        int indent = 0;
        for (const Trace& trace : m_slot.traces) {
            const wxString number = wxString::Format("%d ", trace.element);
            legend.push_back(
                {number, m_font, trace.colour, placeFor(number, m_labels[0].place.bottom(), indent)});
            indent += legend.back().place.width;
        }
        m_labels.insert(m_labels.begin() + 1, legend.begin(), legend.end());
    }

    void writeMathChannel() {
        // Null if the channel no longer exists; the scale then shows the name from displayName and
        // "n/a" for its values.
        const MathChannel* math = m_sources.math.findById(m_slot.channel);
        const bool isSwitch = math && math->program.booleanResult;
        const Format text = [&](float value) {
            return isSwitch ? switchText(value) : math ? math->formatValue(value) : wxString("n/a");
        };
        writeScale(withUnit(m_sources.math.displayName(m_slot.channel), math ? math->unit : wxString()), text,
                   isSwitch, false);
    }

    void writeFrameChannel(const eLogMapEntry& channel) {
        if (!channel.isAvailable()) m_colour = unavailableText.in(appSettings().darkModeActive);
        const wxString name = formatChannelLabel(channel, channel.display.autoscale,
                                                 appSettings().getValue(Option::logDisplayFrequency));
        const Format text = [&](float value) { return formatChannelValue(channel, value); };
        const int states = static_cast<int>(channel.values.items.size());
        m_font = &m_view.font(m_faces, std::clamp(m_view.textPoints, 8, 15));
        // Also keeps the division by states - 1 below from dividing by zero.
        if (states < 2) return writeScale(name, text, true, hasRoomForQuarters(m_view, m_strip));

        // Ten states at a line height of 14 need 140 pixels; a lower strip gets the smallest font.
        if (states * m_font->lineHeight() > m_strip.height)
            m_font = &m_view.font(m_faces, smallestPoints, false);
        // Half a line and a pixel, so that the outermost labels, centred on their rows, stay
        // inside the strip.
        const int inset = m_font->lineHeight() / 2 + 1;
        const auto addState = [&](int state, const wxString& title) {
            // For bit flags, state n stands for bit n: state 3 is shown as the value 8.
            const float value = channel.values.bitFlags ? std::ldexp(1.0f, std::min(state, 30)) : state;
            // In a strip 100 high with inset 8, four states lie 8, 36, 64 and 92 above the bottom.
            add(text(value), title,
                m_strip.bottom() - inset - (m_strip.height - 2 * inset) * state / (states - 1));
        };
        addState(states - 1, name);
        for (int state = 0; state < states - 1; ++state)
            addState(state, {});
    }

    /// `mayBeSwitch`: a range from 0 to 1 has nothing between its ends.
    void writeScale(const wxString& name, const Format& text, bool mayBeSwitch, bool withQuarters) {
        const ValueRange range = m_slot.range();
        const auto addFraction = [&](double fraction, const wxString& title = {}) {
            add(text(static_cast<float>(std::lerp(range.minimum, range.maximum, fraction))), title,
                rowOfFraction(m_view, m_strip, fraction));
        };
        // The title goes with the top value and is added first, since writeGroup hangs its legend
        // under the first label.
        addFraction(1, name);
        addFraction(0);
        if (mayBeSwitch && range.minimum == 0 && range.maximum == 1) return;
        addFraction(0.5);
        if (!withQuarters) return;
        addFraction(0.75);
        addFraction(0.25);
    }

    void add(const wxString& value, wxString name, int middle) {
        const auto joined = [&](const wxString& title) {
            if (value.empty() || title.empty()) return value + title;
            return m_slot.isLeft ? value + " " + title : title + " " + value;
        };
        wxString text = joined(name);
        // Only the name gives way, never the value. The ellipsis goes into a temporary, so each
        // turn removes one real character, and the loop ends at the latest when the name is used
        // up. The value stands at the outer edge on either side.
        while (m_font->widthOf(text) + margin() > m_room && !name.empty())
            text = joined(name.RemoveLast() + L"…");
        if (!text.empty())
            m_labels.push_back(
                {text, m_font, m_colour, placeFor(text, middle - m_font->lineHeight() / 2, 0)});
    }

    PixelRect placeFor(const wxString& text, int top, int indent) const {
        const int width = m_font->widthOf(text);
        // On the right the text's width is subtracted too: 800 - 5 - 0 - 60 puts a text of 60 at
        // 735.
        const int x = m_slot.isLeft ? margin() + indent : m_view.width - margin() - indent - width;
        return {x, top, width, m_font->lineHeight()};
    }

    int margin() const { return m_view.scaled(isClientChannelId(m_slot.channel) ? 3 : 5); }

    const GraphSources& m_sources;
    const GraphView& m_view;
    Typefaces& m_faces;
    const Strip& m_strip;
    const SlotContent& m_slot;
    int m_room;
    Typeface* m_font;
    Rgb m_colour;
    std::vector<AxisLabel> m_labels;
};

} // namespace

std::vector<AxisLabel> buildAxisLabels(const GraphSources& sources, const GraphView& view, Typefaces& faces,
                                       const Strip& strip, const SlotContent& slot, int room) {
    return AxisWriter(sources, view, faces, strip, slot, room).write();
}

int rowOfFraction(const GraphView& view, const Strip& strip, double fraction) {
    // Capped at half the height, so that the space between the bands cannot turn negative. With
    // top 100, height 200 and band 10, fraction 1 is row 110, 0.5 is 200 and 0 is 290.
    const int band = std::min(view.band(), strip.height / 2);
    return strip.top + band + static_cast<int>((1 - fraction) * (strip.height - 2 * band));
}

// writeFrameChannel asks this before it adds labels at 0.25 and 0.75.
bool hasRoomForQuarters(const GraphView& view, const Strip& strip) {
    return strip.height > view.scaled(90);
}
