#pragma once

#include "Application/liveData/mathChannelSource.h"
#include "Application/logView/graphView.h"
#include "Application/logView/traceReduction.h"

class eLogMapEntry;
struct MathChannel;

/// One line in a strip: a frame channel, an element of an array group, or a math channel.
class Trace {
public:
    Trace(const GraphSources& sources, eLogMapEntry& channel, Rgb colour, int element = 0);
    Trace(const GraphSources& sources, const MathChannel& channel, Rgb colour);

    Rgb colour;
    int element = 0; ///< its number in an array group; else 0

    int samplesPerFrame() const;
    /// The samples of these stored frames, in the user's units. They lie in `room` if they had to be decoded.
    std::span<const float> samples(int firstFrame, int endFrame, std::vector<float>& room) const;
    /// A channel with several samples in a frame took them before the frame was sent: it stands one frame
    /// further left.
    int frameShift() const { return samplesPerFrame() > 1 ? 1 : 0; }

    /// The length of the channel's list of named values; 0 for a number.
    int stateCount() const;
    /// The names are those of single bits, each of which has a row of its own.
    bool isBits() const;
    /// Between two samples the value is one of them.
    bool isStepped() const;
    /// A quantity, of which the least and the greatest value tell something.
    bool hasExtremes() const;
    wxString textOf(float value) const;

    /// Lets the range of an autoscaled frame channel grow beyond a value that is drawn.
    void observe(float highest);

private:
    const GraphSources* m_sources;
    eLogMapEntry* m_channel = nullptr; ///< null for a math channel
    const MathChannel* m_math = nullptr;
};

/// What one slot of a page shows. It is made anew for each picture, and lives no longer.
class SlotContent {
public:
    SlotContent(const GraphSources& sources, const GraphView& view, int slot);

    bool isLeft;
    int channel; ///< as the log map counts; `noChannel` when the slot shows nothing
    Rgb colour;
    std::vector<Trace> traces;

    /// The values at the lower and the upper end of the axis.
    ValueRange range() const;

private:
    const GraphSources* m_sources;
};

/// From values to rows of the picture.
class ValueAxis {
public:
    ValueAxis(const GraphView& view, const Strip& strip, const Trace& trace, ValueRange range);

    /// Values beyond the range stay a little inside the strip.
    float yOf(float value) const { return std::clamp(float(m_zero - value * m_factor), m_highest, m_lowest); }

private:
    double m_zero;
    double m_factor = 0;
    float m_highest;
    float m_lowest;
};
