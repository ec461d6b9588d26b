#pragma once

#include "Application/desktops/pixelRect.h"

#include <span>

/// Where a new window of this size goes in an area of width × height pixels: on an 8-pixel grid the first
/// place, row by row, that no other window covers; without one the place with the least covered. A window
/// that is larger than the area goes to the top left.
PixelRect freePlace(int areaWidth, int areaHeight, std::span<const PixelRect> others, int width, int height);
