#pragma once

#include "Application/desktops/pixelRect.h"
#include "Application/logView/logViewport.h"
#include "Application/logView/stripLayout.h"
#include "Application/plot/typeface.h"

#include <cmath>

struct LiveData;
class LogChannelSettings;
class MathChannelStore;

/// Where a log graph finds its values and ranges.
struct GraphSources {
    LiveData& live;
    LogChannelSettings& settings;
    MathChannelStore& math;
};

/// The looks of traces, in the order in which the user steps through them.
enum class DrawMode { line, thickLine, points, lineAndPoints };

/// Everything that a window decides about the picture of its log graph. Lengths are the device's pixels.
struct GraphView {
    int width = 0;
    int height = 0;            ///< of strips and time axis together
    std::vector<Strip> strips; ///< the time axis has the rest
    GraphPages::Channels channels = GraphPages::emptyChannels;

    int firstFrame = 0;
    double zoom = 1; ///< the toolkit's pixels for each frame, which choose grid and labels
    LogSelection selection;
    int markingChannel = -1; ///< by id; the ground is shaded where it is above 0
    DrawMode drawMode = DrawMode::line;
    bool showsExtremes = true; ///< if the options ask for them

    double displayScale = 1; ///< of the desktop's texts
    int deviceScale = 1;     ///< pixels of the device in one of the toolkit
    int textPoints = 9;      ///< texts grow a little with the window

    bool operator==(const GraphView&) const = default;

    double pixelsPerFrame() const { return zoom * deviceScale; }
    double xOf(double frame) const { return (frame - firstFrame) * pixelsPerFrame(); }
    double endFrame() const { return firstFrame + width / pixelsPerFrame(); }
    PixelRect placeOf(const Strip& strip) const { return {0, strip.top, width, strip.height}; }

    /// 96-DPI units in pixels, at least 1.
    int scaled(double units) const {
        return std::max<int>(std::lround(units * displayScale * deviceScale), 1);
    }
    Typeface& font(Typefaces& faces, int points, bool bold = true) const {
        return faces.get(scaled(points * 4.0 / 3), bold);
    }
    /// Of the texts in strips but those of a frame channel's axis, which are smaller.
    int stripFontPoints() const { return std::clamp(textPoints, 9, 15); }
    Typeface& stripFont(Typefaces& faces) const { return font(faces, stripFontPoints()); }
    Typeface& timeFont(Typefaces& faces) const { return font(faces, 11); }
    /// From a strip's edges to the ends of its value range.
    int band() const { return scaled(stripFontPoints() * 3 / 2); }
};
