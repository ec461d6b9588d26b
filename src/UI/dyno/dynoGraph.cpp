/*
 * Keeps the computed curves between paints and recomputes them in update() when the run or the car
 * differs from the last call; screen and exported image are drawn by the same function.
 */
#include "UI/dyno/dynoGraph.h"

#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/textNames.h"
#include "UI/plot/pixelPainting.h"

void eDynoGraph::update() {
    const DynoVehicle vehicle = DynoVehicle::of(mainMemoryMap());
    const DynoDisplay display = DynoDisplay::of(mainMemoryMap());
    // Comparing the revision spares a comparison of all samples. A change of the display settings
    // alone repaints the existing result.
    const bool isStale = dynoRun().revision != m_runRevision || vehicle != m_vehicle;
    if (isStale) {
        m_result = DynoRows::of(dynoRun().samples, vehicle);
        m_result.log = dynoRun().log;
    }
    if (isStale || display != m_display) Refresh(false);
    m_runRevision = dynoRun().revision;
    m_vehicle = vehicle;
    m_display = display;
}

void eDynoGraph::paint(wxDC& dc) {
    drawDynoChart(m_picture, format(), faces(), m_result, m_display);
    paintPixels(dc, m_picture);
}

Result<wxImage> eDynoGraph::picture() {
    if (!drawDynoChart(m_picture, format(), faces(), m_result, m_display))
        return Failure{localizedText(Text::dynoRangeInvalid)};
    wxImage image(m_picture.width(), m_picture.height());
    unsigned char* bytes = image.GetData();
    // Relies on rows that follow each other without gaps; row(height) is the end. A pixel 0x804020
    // becomes the bytes 128, 64, 32, in wxImage's order red, green, blue.
    for (const PixelBuffer::Pixel pixel : std::span(m_picture.row(0), m_picture.row(m_picture.height())))
        for (const int shift : {16, 8, 0})
            *bytes++ = static_cast<unsigned char>(pixel >> shift);
    return image;
}
