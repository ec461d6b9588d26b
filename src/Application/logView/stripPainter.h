#pragma once

#include "Application/logView/slotContent.h"
#include "Application/logView/stripTexts.h"
#include "Application/plot/labelPlaces.h"

/// Paints what stands in the strips of a log graph: value grid, traces, axis labels, and the marks at each
/// trace's least and greatest value in view.
///
/// Only the frames in view are read, so the length of the log plays no part. Labels never cover each other:
/// the axes come first, and a mark that finds no free side of its point is left out.
class StripPainter {
public:
    StripPainter(const GraphSources& sources, const GraphView& view, Typefaces& faces, PixelBuffer& picture)
        : m_sources(sources), m_view(view), m_faces(faces), m_picture(picture) {}

    /// `ground` is the colour that the strip has been filled with.
    void paint(const Strip& strip, Rgb ground);
    /// Of all strips painted so far.
    std::vector<StripTexts> takeTexts() { return std::move(m_texts); }

private:
    /// A trace in view, as (x, value).
    struct Curve {
        Trace* trace;
        bool isDense = false;
        std::vector<PlotPoint> points{};
        std::optional<PlotPoint> lowest{}, highest{};
    };
    struct Mark {
        wxString text;
        Rgb colour;
        PlotPoint point;
        bool prefersRight;
    };

    void paintGrid(const Strip& strip, std::span<const SlotContent> slots);
    void paintTraces(const Strip& strip, SlotContent& slot, std::vector<Mark>& marks);
    std::pair<std::span<const float>, SamplePlaces> samplesInView(const Trace& trace);
    Curve readCurve(Trace& trace);
    void interrupt(std::vector<PlotPoint>& points, int frameShift) const;
    void paintCurve(Curve& curve, const ValueAxis& axis);
    void paintBits(const Strip& strip, const Trace& trace);
    void noteExtremes(const Curve& curve, const ValueAxis& axis, bool isLeft, std::vector<Mark>& marks) const;
    void paintLabels(const Strip& strip, std::span<const SlotContent> slots, std::span<const Mark> marks,
                     Rgb ground);
    std::vector<AxisLabel> placeAxes(const Strip& strip, std::span<const SlotContent> slots,
                                     LabelPlaces& places) const;
    std::optional<GraphMark> placeMark(const Strip& strip, const Mark& mark, LabelPlaces& places) const;

    const GraphSources& m_sources;
    const GraphView& m_view;
    Typefaces& m_faces;
    PixelBuffer& m_picture;
    std::vector<float> m_samples;
    std::vector<StripTexts> m_texts;
};

/// The colour of a grid line, across or upright.
Rgb gridColour(bool isMajor);
