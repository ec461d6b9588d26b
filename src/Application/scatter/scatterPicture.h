#pragma once

#include "Application/plot/chartCanvas.h"
#include "Application/scatter/scatterAxis.h"

#include <array>
#include <optional>

struct LiveData;

struct ScatterSettings {
    static constexpr int longestFilter = 25;
    static constexpr int largestPoint = 4;

    std::array<int, 3> channels{-1, -1, -1}; ///< record indexes of x, y and the colour
    std::array<int, 3> filters{2, 2, 2};     ///< frames over which each is averaged
    int pointSize = 2;

    bool operator==(const ScatterSettings&) const = default;
};

/// One channel against another, coloured by a third from blue to red: a point for each recorded frame of the
/// log graph's selection, or of the whole log.
///
/// Only the picture is kept, so a plot needs no more memory for a long log than for a short one. Frames that
/// were appended cost only their own points.
class ScatterPicture {
public:
    /// Brings the picture up to date, and answers whether that changed it.
    bool update(const LiveData& live, const ScatterSettings& settings, const ChartFormat& format,
                Typefaces& faces);

    const PixelBuffer& picture() const { return m_picture; }
    const ChartFormat& format() const { return m_format; }
    /// In pixels, between the axes.
    const PixelRect& plotArea() const { return m_area; }
    /// The pixel of a frame's own values, held within the axes; nothing for a frame that is not plotted.
    std::optional<std::pair<int, int>> placeOf(const eFrameStore& frames, int frame) const;

private:
    /// What the values are taken from, but for the last frame.
    struct Source {
        std::array<ScatterScale, 3> scales;
        int log = -1;
        int layout = -1;
        int firstFrame = 0;
        bool operator==(const Source&) const = default;
    };

    void drawFrame(Typefaces& faces, bool hasPoints);
    void drawPoints();

    Source m_source;
    int m_plotted = 0; ///< frames
    std::array<eScatterAxis, 3> m_axes;
    ScatterSettings m_settings;
    ChartFormat m_format;
    PixelBuffer m_picture;
    PixelRect m_area;
};
