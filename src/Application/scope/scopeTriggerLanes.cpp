/*
 * Draws the lanes of the trigger inputs: the primary trigger with its numbered teeth, and either
 * cam with angles and notes. Both drawing functions read the decoded edges, turn times into places
 * through the lane, and append shapes and texts to its figure. Each writes its lane's title before
 * the texts at the edges, because an earlier label wins the room when two collide.
 */
#include "Application/scope/scopeLanes.h"

namespace {

using Label = ScopeFigure::Label;
using Edge = eDecodedScope::PrimaryEdge;
using CamEdge = eDecodedScope::CamEdge;

constexpr SchemeColour primaryColour{{240, 0, 0}, {255, 32, 32}};
constexpr SchemeColour camColours[] = {{{0, 0, 240}, {64, 64, 255}}, {{0, 160, 0}, {64, 255, 64}}};
constexpr SchemeColour referenceLine{{160, 160, 204}, {128, 64, 64}};
constexpr SchemeColour camNoteGround{{221, 221, 255}, {5, 5, 5}};

constexpr int toothPoints = 7, camPoints = 8;
constexpr int camSettingWithoutTexts = 3;

// The inside has six tenths of the rim's brightness, in both schemes: a part of 240 becomes 144.
ScopeFigure::Dot dotOf(int x, int y, SchemeColour colour) {
    const auto dimmed = [](Rgb rgb) {
        const auto part = [](int value) { return static_cast<std::uint8_t>(value * 6 / 10); };
        return Rgb{part(rgb.red), part(rgb.green), part(rgb.blue)};
    };
    return {x, y, colour, {dimmed(colour.light), dimmed(colour.dark)}};
}

wxString nameOf(eScopeCapture::ActiveEdge edge) {
    using enum eScopeCapture::ActiveEdge;
    return edge == both ? "BOTH" : edge == rising ? "RISING" : "FALLING";
}

void drawSquareWave(const ScopeLane& lane, const std::vector<CamEdge>& edges, SchemeColour colour) {
    int left = 0;
    for (std::size_t i = 0; i < edges.size(); ++i) {
        // `level` holds after an edge, so the stretch before it has the level of the previous
        // edge. Before the first edge it can only be the opposite of what that edge led to.
        const bool wasHigh = i == 0 ? edges[i].level == 0 : edges[i - 1].level == 1;
        const int x = lane.xOf(edges[i].time);
        // Only the level stretches are drawn here, high ones near the top and low ones at the
        // bottom; `drawCam` has added the upright lines. Nothing follows the last edge.
        lane.add({{left, wasHigh ? lane.top + 2 : lane.bottom() - 1, x - left, 1}, colour});
        left = x;
    }
}

void writeCamTexts(const ScopeLane& lane, int cam) {
    const std::vector<CamEdge>& edges = lane.scope.decoded.camEdges[cam];
    const int points = lane.points(camPoints);
    const auto note = [&](const wxString& text, int x) {
        lane.write({text, x, lane.bottom(), Label::left, true, points, false, camNoteGround});
    };
    for (std::size_t i = 0; i < edges.size(); ++i) {
        const int x = lane.xOf(edges[i].time);
        // An edge outside the gaps between numbered teeth has no angle and shows -1°.
        const wxString angle =
            wxString::Format(L"%.0f°", lane.scope.decoded.angleAt(edges[i].time).value_or(-1));
        lane.write({angle, x + 4, lane.top + lane.height / 2 + 8, Label::left, true, points});
        if (cam == 1) note(wxString() << edges[i].tooth, x + 5);
        if (cam == 1 || i < 2) continue;
        // A ratio takes three edges: at times 100, 300 and 400 the intervals are 200 and 100, and
        // 0.5 is written midway between the last two. Edges at the same time would make the
        // divisor 0 and get no note.
        const double before = edges[i - 1].time - edges[i - 2].time;
        if (before > 0)
            note(wxString::Format("%.1f", (edges[i].time - edges[i - 1].time) / before),
                 (x + lane.xOf(edges[i - 1].time)) / 2);
    }
}

} // namespace

void drawPrimaryTrigger(const ScopeLane& lane) {
    lane.write({"PRIM TRIGGER, " + nameOf(lane.scope.capture.primaryEdge()), 5, lane.top + 8});
    for (const double time : lane.scope.decoded.referenceTimes)
        lane.add({{lane.xOf(time), lane.top, 1, lane.height}, referenceLine});

    // A copy, since the capture is constant and the edges are reordered. With the reference teeth
    // in front their numbers get room first; the others stay in time order.
    std::vector<Edge> edges = lane.scope.decoded.primaryEdges;
    std::ranges::stable_partition(edges, [](const Edge& edge) { return edge.tooth == 0; }); // never left out
    for (const Edge& edge : edges) {
        const int x = lane.xOf(edge.time);
        lane.add({{x, lane.top, edge.tooth == 0 ? 2 : 1, lane.height}, primaryColour});
        // Edges flagged under a marker have their dot at a quarter of the height, the rest at
        // half: 23 against 46 in a lane of 93.
        if (edge.kind != Edge::Kind::ordinary)
            lane.dot(dotOf(x, lane.top + lane.height / (edge.marker != 0 ? 4 : 2), primaryColour));
        if (edge.tooth >= 0)
            lane.write(
                {wxString() << edge.tooth, x, lane.bottom(), Label::centre, true, lane.points(toothPoints)});
    }
}

void drawCam(const ScopeLane& lane, int cam) {
    const eScopeCapture& capture = lane.scope.capture;
    const std::vector<CamEdge>& edges = lane.scope.decoded.camEdges[cam];
    const SchemeColour colour = camColours[cam];
    lane.write({wxString::Format("CAM#%d,%s", cam + 1, nameOf(capture.camEdge(cam))), 5, lane.top + 5});
    for (const CamEdge& edge : edges) {
        const int x = lane.xOf(edge.time);
        lane.add({{x, lane.top + 2, 1, lane.height - 2}, colour});
        if (edge.kind == 1) lane.dot(dotOf(x, lane.top + lane.height / 2, colour));
    }
    // A wave needs an edge at each change of level, which a cam sensed on a single edge does not
    // give.
    if (capture.camEdge(cam) == eScopeCapture::ActiveEdge::both) drawSquareWave(lane, edges, colour);
    if (capture.camSetting() != camSettingWithoutTexts) writeCamTexts(lane, cam);
}
