#pragma once

#include "Application/desktops/pixelRect.h"

#include <vector>

/// Places for `count` windows that share an area without a gap, in nearly as many lines as each line has
/// windows. Lying windows are stacked above each other first, the others put side by side.
std::vector<PixelRect> tilePlaces(int areaWidth, int areaHeight, int count, bool lying);
