/*
 * Builds the vertices of a table's surface in two passes: first places and colours, then normals,
 * which are computed from the places of the neighbours. Vertices lie row by row, the order that
 * at() relies on.
 */
#include "Application/graphs/surfaceMesh.h"

#include "Application/tables/tableModel.h"
#include "Foundation/settings/colourSchemes.h"

#include <algorithm>
#include <cmath>

eGraph3DMesh::eGraph3DMesh(const eTable3DCfg& model)
    : m_columns(model.getColumnCount()), m_rows(model.getRowCount()) {
    m_vertices.reserve(m_columns * m_rows);
    for (int y = 0; y < m_rows; ++y)
        for (int x = 0; x < m_columns; ++x) {
            const Point3D place{model.getBinFraction(TableSide::x, x) - 0.5F,
                                model.getValueFraction({x, y}) - 0.5F,
                                model.getBinFraction(TableSide::y, y) - 0.5F};
            m_vertices.push_back({place, {}, colourRamp(model.getColourFraction({x, y}), 1, 1)});
        }
    // Needs its own pass, since a normal also reads the cells to the right and behind, which must
    // already have their places.
    for (int y = 0; y < m_rows; ++y)
        for (int x = 0; x < m_columns; ++x)
            m_vertices[x + y * m_columns].normal = normalAt({x, y});
}

// Crosses the slopes between the neighbours on both sides; at a border the cell itself stands in
// for the missing one. A table with a single row or column has no extent that way, the product is
// 0, and the normal points straight down.
Point3D eGraph3DMesh::normalAt(TableCell cell) const {
    const Point3D& left = at({std::max(cell.x - 1, 0), cell.y}).place;
    const Point3D& right = at({std::min(cell.x + 1, m_columns - 1), cell.y}).place;
    const Point3D& before = at({cell.x, std::max(cell.y - 1, 0)}).place;
    const Point3D& behind = at({cell.x, std::min(cell.y + 1, m_rows - 1)}).place;
    const float dx = right.x - left.x, dz = behind.z - before.z;
    const Point3D normal{(right.y - left.y) * dz, -dx * dz, dx * (behind.y - before.y)};
    const float length = std::hypot(normal.x, normal.y, normal.z);
    return length > 0 ? Point3D{normal.x / length, normal.y / length, normal.z / length} : Point3D{0, -1, 0};
}
