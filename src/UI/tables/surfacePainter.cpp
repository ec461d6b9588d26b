/*
 * Copies what a picture of the table needs into a SurfaceScene and draws it with OpenGL into the
 * context that is current. A SurfacePainter lives for one call of paintSurface(): it draws the
 * box, the surface, its lines, the selection and the cursor in space, then switches to pixels for
 * the labels and the focus frame. Its methods share OpenGL's state, such as line width, point
 * size, winding and depth test, and some rely on what an earlier one left set, so their order
 * matters.
 */
#include "UI/tables/surfacePainter.h"

#include "Application/memoryMap/memoryMapTable.h"
#include "Application/tables/cellText.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/colourSchemes.h"
#include "Foundation/settings/namedColours.h"
#include "UI/framework/displayScale.h"
#include "UI/tables/editedTable.h"
#include "UI/tables/glContext.h"

#include <GL/gl.h>

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

using Colours::white;
constexpr Rgb red{255, 0, 0}, green{0, 255, 0}, yellow{255, 255, 0}, ink{26, 26, 26};
constexpr SchemeColour ground{{128, 128, 128}, {37, 37, 37}}, walls{{160, 120, 120}, {120, 120, 120}};
constexpr Rgb plainWalls{10, 10, 10}, plainEdges{230, 230, 230};

// A side without an axis entry gets an empty label.
wxString descriptionOf(const eMemoryMapTblEntry* axis) {
    return axis ? axis->desc : wxString();
}

void setColour(Rgb colour, float brightness = 1) {
    // Bytes become OpenGL's range of 0 to 1: 255 at full brightness gives 1, and 128 at 0.35 gives
    // about 0.18.
    const float factor = brightness / 255;
    glColor3f(colour.red * factor, colour.green * factor, colour.blue * factor);
}

void addPoint(Point3D point) {
    glVertex3f(point.x, point.y, point.z);
}

void drawPoints(GLenum shape, std::initializer_list<Point3D> points) {
    glBegin(shape);
    std::ranges::for_each(points, addPoint);
    glEnd();
}

/// Counted as x, y, z from `axis` on.
Point3D onAxes(int axis, float along, float second, float third) {
    const float parts[] = {along, second, third};
    // Rotates the parts: axis 0 gives (along, second, third), axis 1 (third, along, second), axis
    // 2 (second, third, along). A rotation keeps the winding of a shape, so drawBoxWalls() can use
    // one corner order for all three axes.
    return {parts[(3 - axis) % 3], parts[(4 - axis) % 3], parts[(5 - axis) % 3]};
}

class SurfacePainter {
public:
    // The size comes in the toolkit's units and is kept in pixels: 400 x 300 at a scale of 2
    // becomes 800 x 600. The scene and its mesh are held by reference and must outlive the
    // painter.
    SurfacePainter(const SurfaceScene& scene, eGLContext& context, const wxSize& size, double scale)
        : m_scene(scene), m_mesh(scene.mesh), m_context(context), m_size(size * scale), m_scale(float(scale)),
          m_extent(size.x, size.y, scene.isCubic), m_frontSide(scene.view.seen({0, 0, 1}).z > 0 ? 1 : -1),
          m_nearSide(scene.view.seen({1, 0, 0}).z > 0 ? 1 : -1) {}

    void paint() {
        glViewport(0, 0, m_size.x, m_size.y);
        glClearView(ground.in(m_scene.isDark));
        glSetProjection(m_extent, m_scene.view);
        glEnable(GL_CULL_FACE);
        glCullFace(GL_FRONT);
        // With the test off the walls write no depth either, so everything later is drawn over
        // them, even the edges that lie in their planes.
        glDisable(GL_DEPTH_TEST);
        drawBoxWalls();

        glEnable(GL_DEPTH_TEST);
        // Lets through what lies at exactly the depth already drawn, where the default comparison
        // would drop it.
        glDepthFunc(GL_LEQUAL);
        drawBoxEdges();
        drawSurface();
        drawGridLines();
        drawSelection();
        // Both arrows start at a corner of the box's floor, 0.04 outside the side nearer to the
        // eye, and run its full length from -0.5 to 0.5.
        drawAxisArrow({-0.5F, -0.5F, 0.54F * m_frontSide}, 0, red);
        drawAxisArrow({0.54F * m_nearSide, -0.5F, -0.5F}, 2, green);
        drawCursor();

        // From here on coordinates are pixels, so nothing placed in the box may be drawn after
        // this.
        glUsePixels(m_size);
        drawLabels();
        if (m_scene.hasFocus) drawFocusFrame();
    }

private:
    /// Only those behind the surface are seen.
    void drawBoxWalls() const {
        glSetupLighting(Lighting::scene);
        glFrontFace(GL_CW);
        setColour(m_scene.isPlain ? plainWalls : walls.in(m_scene.isDark));
        for (int axis = 0; axis < 3; ++axis)
            for (const float side : {-0.5F, 0.5F}) {
                const Point3D inwards = onAxes(axis, -2 * side, 0, 0);
                glNormal3f(inwards.x, inwards.y, inwards.z);
                // The sign of `side` also reverses the corner order, so opposite walls have the
                // same winding as seen from inside the box, and one culling rule fits all six.
                drawPoints(GL_QUADS, {onAxes(axis, side, -0.5F, -side), onAxes(axis, side, 0.5F, -side),
                                      onAxes(axis, side, 0.5F, side), onAxes(axis, side, -0.5F, side)});
            }
        glSetupLighting(Lighting::off);
    }

    void drawBoxEdges() const {
        setColour(m_scene.isPlain ? plainEdges : ink);
        // This width stays in force for drawGridLines() and for the inner lines of
        // drawSelection(), which set none of their own.
        glLineWidth(m_scale);
        for (int axis = 0; axis < 3; ++axis)
            for (const float second : {-0.5F, 0.5F})
                for (const float third : {-0.5F, 0.5F})
                    drawPoints(GL_LINES,
                               {onAxes(axis, -0.5F, second, third), onAxes(axis, 0.5F, second, third)});
    }

    void drawSurface() const {
        // Pushed back a little, so that it never covers its own lines.
        glEnable(GL_POLYGON_OFFSET_FILL);
        // The shift is the patch's depth slope plus two of the smallest depth steps, so steep
        // patches move further back than flat ones.
        glPolygonOffset(1, 2);
        glFrontFace(GL_CCW);
        // The same patches are drawn twice with opposite winding, and culling leaves one side each
        // time. From below they are unlit and equally dark, selected or not; from above they are
        // lit, and selected ones drop to half brightness.
        drawPatches(0.35F, 0.35F); // from below
        glFrontFace(GL_CW);
        glSetupLighting(Lighting::eye);
        drawPatches(1, 0.5F);
        glSetupLighting(Lighting::off);
        glDisable(GL_POLYGON_OFFSET_FILL);
    }

    void drawPatches(float brightness, float whereSelected) const {
        glBegin(GL_QUADS);
        // A patch needs four cells, so a table with a single row or column has none and shows only
        // lines and points.
        for (int y = 0; y + 1 < m_mesh.rows(); ++y)
            for (int x = 0; x + 1 < m_mesh.columns(); ++x) {
                // Selected means that all four corners are: with columns 2 to 4 selected over
                // several rows, the patches starting at columns 2 and 3 darken.
                const bool isSelected = m_scene.selection.covers({{x, y}, {x + 1, y + 1}});
                for (const TableCell corner : {TableCell{x, y}, {x + 1, y}, {x + 1, y + 1}, {x, y + 1}}) {
                    const auto& [place, normal, colour] = m_mesh.at(corner);
                    setColour(colour, isSelected ? whereSelected : brightness);
                    glNormal3f(normal.x, normal.y, normal.z);
                    addPoint(place);
                }
            }
        glEnd();
    }

    /// Along one row or column.
    void drawLine(TableCell from, TableCell to) const {
        if (from == to) return;
        glBegin(GL_LINE_STRIP);
        // One of the two loops runs just once. `from` must not lie beyond `to`, or no point is
        // drawn.
        for (int y = from.y; y <= to.y; ++y)
            for (int x = from.x; x <= to.x; ++x)
                addPoint(m_mesh.at({x, y}).place.raised(0.001F));
        glEnd();
    }

    // A range of 3 columns and 2 rows gives two lines along the rows and three along the columns.
    // A single cell gives none, as drawLine() returns at once.
    void drawNet(const CellRange& cells) const {
        for (int y = cells.first.y; y <= cells.last.y; ++y)
            drawLine({cells.first.x, y}, {cells.last.x, y});
        for (int x = cells.first.x; x <= cells.last.x; ++x)
            drawLine({x, cells.first.y}, {x, cells.last.y});
    }

    void drawGridLines() const {
        setColour(m_scene.isPlain ? green : ink);
        drawNet({{0, 0}, {m_mesh.columns() - 1, m_mesh.rows() - 1}});
    }

    void drawSelection() const {
        const auto& [first, last] = m_scene.selection;
        setColour(white);
        drawNet(m_scene.selection);
        // The outline goes over the thin net at double width. For a single cell only the point
        // below is left to show the selection.
        glLineWidth(2 * m_scale);
        drawLine(first, {last.x, first.y});
        drawLine(first, {first.x, last.y});
        drawLine({first.x, last.y}, last);
        drawLine({last.x, first.y}, last);

        // This size is also used for the tip of the flag in drawCursor(), which sets its own only
        // afterwards.
        glPointSize(5 * m_scale);
        glBegin(GL_POINTS);
        for (int y = first.y; y <= last.y; ++y)
            for (int x = first.x; x <= last.x; ++x)
                addPoint(m_mesh.at({x, y}).place.raised(0.002F));
        glEnd();
    }

    void drawAxisArrow(Point3D start, int axis, Rgb colour) const {
        constexpr int spokes = 16;
        const auto at = [&](float along, float second, float third) {
            const Point3D step = onAxes(axis, along, second, third);
            return Point3D{start.x + step.x, start.y + step.y, start.z + step.z};
        };
        setColour(colour);
        glLineWidth(2 * m_scale);
        drawPoints(GL_LINES, {start, at(1, 0, 0)});
        for (int i = 0; i < spokes; ++i) {
            const float angle = 2 * std::numbers::pi_v<float> * float(i) / spokes;
            // The head is a cone of 16 lines from the tip back to a circle of radius 0.01. Spoke 4
            // has an angle of 90 degrees and ends at (0.97, 0, 0.01) from the start.
            drawPoints(GL_LINES, {at(1, 0, 0), at(0.97F, 0.01F * std::cos(angle), 0.01F * std::sin(angle))});
        }
    }

    /// Where the flag on the cursor's cell ends.
    Point3D flagTop() const {
        const Point3D cell = m_mesh.at(m_scene.cursor).place;
        // The flag is 0.4 high but ends at 0.6, just above the box: a cell at 0.1 has its tip at
        // 0.5, one at 0.3 at 0.6.
        return {cell.x, std::min(cell.y + 0.4F, 0.6F), cell.z};
    }

    void drawCursor() const {
        const Point3D cell = m_mesh.at(m_scene.cursor).place;
        setColour(yellow);
        glLineWidth(m_scale);
        drawPoints(GL_LINES, {cell, flagTop()});
        drawPoints(GL_POINTS, {flagTop()});
        // The cursor's point is seen even through the surface, while the flag drawn before it can
        // be hidden. The test stays off until the next paint() sets it anew.
        glDisable(GL_DEPTH_TEST);
        setColour(white);
        glPointSize(10 * m_scale);
        drawPoints(GL_POINTS, {cell});
    }

    void drawLabels() const {
        const auto scale = float(std::clamp(getDpiScale(), 1.0, 3.0));
        // Larger text stands further from the box: 0.56 from its middle at a scale of 1, 0.68 at
        // 3.
        const float distance = 0.5F + 0.06F * scale;
        const int size = scale >= 1.2F ? 18 : 12;
        // The two axis labels go to opposite sides of their points. The table's y axis is labelled
        // along the box's z, since the box's y is the height.
        const bool xPointsLeft = m_frontSide != m_nearSide;
        drawLabel(m_scene.xLabel, size, {0.5F, -0.5F, m_frontSide * distance}, xPointsLeft);
        drawLabel(m_scene.yLabel, size, {m_nearSide * distance, -0.5F, 0.5F}, !xPointsLeft);
        drawLabel(m_scene.cursorText, 12, flagTop(), false);
    }

    /// Beside a point, but never beyond the picture's edge.
    void drawLabel(const wxString& text, int size, Point3D point, bool isLeftOfIt) const {
        const eGLContext::Label& label = m_context.label(text, int(float(size) * m_scale));
        const Point3D seen = m_scene.view.seen(point);
        const int gap = int(4 * m_scale);
        const int x =
            int((seen.x / m_extent.x + 1) * m_size.x / 2) + (isLeftOfIt ? -gap - label.size.x : gap);
        const int y = int((seen.y / m_extent.y + 1) * m_size.y / 2) - label.size.y / 2;
        const wxSize most = m_size - label.size - wxSize(gap, gap);
        // The lower bound is applied last, so a label larger than the picture still starts at the
        // gap and not at a negative place.
        glDrawBitmapText(label, {std::max(std::min(x, most.x), gap), std::max(std::min(y, most.y), gap)});
    }

    void drawFocusFrame() const {
        // The line is 3 wide around a path 2 from the edge, so it covers 0.5 to 3.5 and is not cut
        // off.
        const float rim = 2 * m_scale, right = float(m_size.x) - rim, top = float(m_size.y) - rim;
        setColour(red);
        glLineWidth(3 * m_scale);
        drawPoints(GL_LINE_LOOP, {{rim, rim}, {rim, top}, {right, top}, {right, rim}});
    }

    const SurfaceScene& m_scene;
    const eGraph3DMesh& m_mesh;
    eGLContext& m_context;
    wxSize m_size;
    float m_scale;
    ViewExtent m_extent;
    float m_frontSide; ///< ±1: the end of z that is nearer to the eye
    float m_nearSide;  ///< that of x
};

} // namespace

// cursorText reads the member `cursor`, which must therefore stay declared before it. The settings
// are copied too, so that changing one makes the scene unequal and leads to a new picture.
SurfaceScene::SurfaceScene(const EditedTable& table, const SurfaceView& seenFrom, bool isFocused)
    : mesh(table.model), view(seenFrom), selection(table.shownCells()), cursor(table.selection.cursor()),
      cursorText("Value: " + cellText(table.model.table(), table.model.getValue(cursor, true))),
      xLabel(descriptionOf(table.model.axis(TableSide::x))),
      yLabel(descriptionOf(table.model.axis(TableSide::y))), hasFocus(isFocused),
      isDark(appSettings().darkModeActive), isPlain(appSettings().colourScheme() == plainColourScheme),
      isCubic(appSettings().getValue(Option::qubic3DGraph) != 0) {}

void paintSurface(const SurfaceScene& scene, eGLContext& context, const wxSize& size, double scale) {
    SurfacePainter(scene, context, size, scale).paint();
}
