#pragma once

#include "Application/logView/stripTexts.h"

/// The line at the mouse in a log graph, with the value of every trace beside it.
///
/// It reads two samples of each trace and is drawn over the finished picture, so a move of the mouse costs
/// next to nothing.
class GraphCursor {
public:
    /// `x` is a column of the picture under which frames are stored. Marks that a value would touch make way,
    /// or the two would read as one number. `texts` are those of the picture, which has to outlive the
    /// cursor.
    GraphCursor(const GraphSources& sources, const GraphView& view, Typefaces& faces, int x,
                std::span<const StripTexts> texts = {});

    int x() const { return m_line.x; }
    /// The frame that the last trace read its value from, which gauges and tables show; −1 without traces.
    int frame() const { return m_frame; }

    struct Readout {
        ValueBox box;
        int y;                  ///< of the trace
        bool hasLeader = false; ///< a line leads from there to the box
    };
    const std::vector<Readout>& readouts() const { return m_readouts; }

    /// All that `draw` touches.
    PixelRect bounds() const;
    void draw(PixelBuffer& picture) const;

private:
    /// A frame sets the cursor's values off against the labels below them.
    PixelRect frameOf(const Readout& readout) const;

    PixelRect m_line;
    int m_frame = -1;
    std::vector<Readout> m_readouts;
    struct HiddenMarks {
        const StripTexts* texts;
        StripTexts::Hidden marks;
    };
    std::vector<HiddenMarks> m_hidden;
};
