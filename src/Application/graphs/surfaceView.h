#pragma once

#include "Application/graphs/surfaceMesh.h"

/// From where the user looks at a surface. The box is mirrored along x, turned by the yaw around its upright
/// axis, and tipped towards the eye by the pitch; both in degrees.
struct SurfaceView {
    float pitch = 31;
    float yaw = -182; ///< from the front, the table lies as in its grid

    static SurfaceView fromBehind() { return {.yaw = -2}; }

    /// The pitch stops before the box would stand on its head.
    void turn(float byYaw, float byPitch);

    /// Where a point of the box comes to lie: x to the right, y upwards, z towards the eye.
    Point3D seen(Point3D point) const;

    /// The step in the table that looks most like this step on the screen, both to the right and upwards.
    TableCell stepInTable(TableCell onScreen) const;

    bool operator==(const SurfaceView&) const = default;
};

/// How much is seen from the middle of the picture to its edges; the box is 1 wide.
struct ViewExtent {
    /// The box stretches with the picture, or stays a cube.
    ViewExtent(int width, int height, bool isCubic);

    double x;
    double y;
};
