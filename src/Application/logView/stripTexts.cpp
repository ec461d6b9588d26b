/*
 * Draws the axis labels and marks of a strip over its traces, and can later redraw the strip with
 * some marks left out. draw saves the bare traces under each mark before it paints, and hide
 * pastes them back and repaints the remaining texts there. So draw has to run before hide, on a
 * picture whose traces are finished.
 */
#include "Application/logView/stripTexts.h"

#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/namedColours.h"

namespace {

constexpr SchemeColour leaderLine{{0, 0, 0}, {224, 224, 224}};

/// Traces shine through the ground behind an axis label: the newest values lie under the right axis.
constexpr float labelGroundOpacity = 0.75f;

} // namespace

StripTexts::StripTexts(const GraphView& view, const Strip& strip, Rgb ground, std::vector<AxisLabel> axes,
                       std::vector<GraphMark> marks)
    : m_inside(view.placeOf(strip)), m_line(view.scaled(1)), m_ground(ground), m_axes(std::move(axes)),
      m_marks(std::move(marks)) {
    m_inside.y += m_line;
    m_inside.height -= 2 * m_line;
}

void StripTexts::draw(PixelBuffer& picture) {
    // The copies are matched to the marks by number. All are taken before any text is drawn, so
    // none contains part of another mark.
    m_below.clear();
    for (const GraphMark& mark : m_marks)
        m_below.push_back(picture.copy(areaOf(mark)));
    drawAllBut(Hidden(m_marks.size()), picture);
}

PixelRect StripTexts::areaOf(const GraphMark& mark) const {
    PixelRect area = mark.box.place;
    for (const PlotPoint& point : mark.leader) {
        const int reach = 2 * m_line; // lines are smooth
        // The small square around each point of the leader leaves room for the line's width and
        // its soft edges.
        area = boundingBox(area, {int(point.x) - reach, int(point.y) - reach, 2 * reach + 1, 2 * reach + 1});
    }
    return intersection(area, m_inside);
}

PixelRect StripTexts::hiddenArea(const Hidden& hidden) const {
    PixelRect all;
    for (std::size_t i = 0; i < m_marks.size(); ++i)
        if (hidden[i]) all = boundingBox(all, areaOf(m_marks[i]));
    return all;
}

void StripTexts::hide(const Hidden& hidden, PixelBuffer& picture) const {
    for (std::size_t i = 0; i < m_marks.size(); ++i) {
        if (!hidden[i]) continue;
        const PixelRect area = areaOf(m_marks[i]);
        // Remaining texts may cross the restored area and must be drawn again there. The clip
        // keeps the translucent ground of the axis labels from being laid a second time over
        // pixels outside it.
        picture.setClip(area);
        picture.paste(m_below[i], area.x, area.y);
        drawAllBut(hidden, picture);
    }
    picture.setClip(picture.bounds());
}

void StripTexts::drawAllBut(const Hidden& hidden, PixelBuffer& picture) const {
    const Rgb leader = leaderLine.in(appSettings().darkModeActive);
    for (std::size_t i = 0; i < m_marks.size(); ++i)
        if (!hidden[i]) picture.drawLine(m_marks[i].leader, {leader, float(m_line)});
    for (const AxisLabel& label : m_axes) {
        picture.fill(lettersOf(label), m_ground, labelGroundOpacity);
        picture.drawText(*label.font, label.text, label.place.x, label.place.y, label.colour);
    }
    for (std::size_t i = 0; i < m_marks.size(); ++i)
        if (!hidden[i]) m_marks[i].box.draw(picture);
}
