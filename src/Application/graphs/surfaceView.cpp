/*
 * Holds the rotation between table and screen: seen() turns a point by the yaw and then tips it by
 * the pitch, while stepInTable() undoes the yaw alone to map a step on the screen to a cell step.
 */
#include "Application/graphs/surfaceView.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr float degree = std::numbers::pi_v<float> / 180;

} // namespace

void SurfaceView::turn(float byYaw, float byPitch) {
    yaw = std::fmod(yaw + byYaw, 360.F);
    pitch = std::clamp(pitch + byPitch, -30.F, 80.F);
}

Point3D SurfaceView::seen(Point3D point) const {
    const float sine = std::sin(yaw * degree), cosine = std::cos(yaw * degree);
    const float right = point.z * sine - point.x * cosine, near = point.x * sine + point.z * cosine;
    const float tipSine = std::sin(pitch * degree), tipCosine = std::cos(pitch * degree);
    return {right, point.y * tipCosine - near * tipSine, point.y * tipSine + near * tipCosine};
}

TableCell SurfaceView::stepInTable(TableCell onScreen) const {
    const float sine = std::sin(yaw * degree), cosine = std::cos(yaw * degree);
    const float alongColumns = -float(onScreen.x) * cosine - float(onScreen.y) * sine;
    const float alongRows = float(onScreen.x) * sine - float(onScreen.y) * cosine;
    // The axis with the larger share wins, columns on a tie, so exactly one coordinate changes.
    if (std::abs(alongColumns) >= std::abs(alongRows)) return {alongColumns < 0 ? -1 : 1, 0};
    return {0, alongRows > 0 ? 1 : -1};
}

ViewExtent::ViewExtent(int width, int height, bool isCubic) : x(0.8), y(0.8) {
    if (!isCubic) return;
    // The shorter side always shows 0.85: 800 by 400 pixels give 1.7 by 0.85. The lower bound of 1
    // keeps an empty picture from dividing by zero.
    const double perPixel = 0.85 / std::max(std::min(width, height), 1);
    x = width * perPixel;
    y = height * perPixel;
}
