#pragma once

#include "Application/plot/chartCanvas.h"
#include "Application/quickTune/quickTuneContent.h"

/// The picture of the tune display. It is kept from one moment to the next, and only the cells that changed
/// are painted anew.
class QuickTunePicture {
public:
    /// Returns the parts of the picture that differ from before.
    std::vector<PixelRect> show(const QuickTuneContent& content, const ChartFormat& format, Typefaces& faces);

    const PixelBuffer& pixels() const { return m_pixels; }

private:
    PixelBuffer m_pixels;
    ChartFormat m_format;
    QuickTuneContent m_content;
};
