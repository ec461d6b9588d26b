#pragma once

#include "Application/tables/cellRange.h"
#include "Foundation/helpers/rgb.h"

#include <vector>

class eTable3DCfg;

struct Point3D {
    float x = 0;
    float y = 0;
    float z = 0;

    Point3D raised(float height) const { return {x, y + height, z}; }
    bool operator==(const Point3D&) const = default;
};

/// A table as a surface in a box from −0.5 to 0.5: columns run along x, rows along z, values rise along y.
class eGraph3DMesh {
public:
    explicit eGraph3DMesh(const eTable3DCfg& model);

    struct Vertex {
        Point3D place;
        Point3D normal; ///< of length 1, to below the surface: its light shines from behind the picture
        Rgb colour;

        bool operator==(const Vertex&) const = default;
    };

    int columns() const { return m_columns; }
    int rows() const { return m_rows; }
    const Vertex& at(TableCell cell) const { return m_vertices[cell.x + cell.y * m_columns]; }

    bool operator==(const eGraph3DMesh&) const = default;

private:
    Point3D normalAt(TableCell cell) const;

    int m_columns;
    int m_rows;
    std::vector<Vertex> m_vertices;
};
