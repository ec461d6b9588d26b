#pragma once

#include "Foundation/helpers/rgb.h"

#include <span>

/// The fields of the status bar, by their places in it.
namespace StatusField {
enum : int {
    link = 0,
    ignition = 1,
    ecuState = 2,
    firstFlag = 3, ///< lights of live channels, up to the next field named here
    conditionalLogging = 30,
    savingLog = 31,
    temperature = 32,
    definition = 33
};
} // namespace StatusField

struct FieldColours {
    Rgb text, background;
    bool operator==(const FieldColours&) const = default;
};
inline constexpr FieldColours offColours{{255, 255, 255}, {0, 0, 0}};
inline constexpr FieldColours inverseColours{{0, 0, 0}, {255, 255, 255}};
inline constexpr FieldColours functionOnColours{{255, 255, 255}, {0, 128, 0}};
inline constexpr FieldColours cutOnColours{{0, 0, 0}, {255, 176, 0}};
inline constexpr FieldColours faultOnColours{{255, 255, 255}, {208, 0, 0}};
/// Of the fields that lie in the bar's own ground.
constexpr FieldColours barColours(bool darkMode) {
    return darkMode ? FieldColours{{255, 255, 255}, {32, 32, 32}} : FieldColours{{0, 0, 0}, {208, 208, 208}};
}

/// How a field looks when the program starts, and which live channel it follows.
struct StatusFieldRow {
    const char* hint;
    const char* label;
    int width; ///< at 96 DPI
    const char* channel = "";
    const char* text = "";
    FieldColours on = functionOnColours; ///< while the channel is not 0
    int faultState = -1;                 ///< the one that a text shows in red
};
std::span<const StatusFieldRow> statusFieldTable();

/// The factor for the table's widths at which all fields fit into `room` pixels: the display scale at most,
/// and not so small that they could not be read.
double statusFieldScale(int room, double displayScale);
