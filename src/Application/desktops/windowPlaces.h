#pragma once

#include "Application/desktops/pixelRect.h"

#include <span>
#include <vector>

/// Where a new window of this size goes in an area of width × height pixels: on an 8-pixel grid the first
/// place, row by row, that no other window covers; without one the place with the least covered. A window
/// that is larger than the area goes to the top left.
///
/// One that gives way has a least size. It takes the largest free place before it covers others, as long as
/// it keeps that, and half of its width and of its height.
PixelRect freePlace(int areaWidth, int areaHeight, std::span<const PixelRect> others, int width, int height,
                    int leastWidth = 0, int leastHeight = 0);

/// Places for `count` windows that share an area without a gap, in nearly as many lines as each line has
/// windows. Lying windows are stacked above each other first, the others put side by side.
std::vector<PixelRect> tilePlaces(int areaWidth, int areaHeight, int count, bool lying);

enum class Direction { right, down, left, up };

/// The window next to `current` in a direction: the one whose facing edge has its middle nearest to the
/// middle of the edge that `current` turns there. Only windows whose top left corner lies further in that
/// direction count. Returns the index, the first of equals, or -1.
int neighbourWindow(const PixelRect& current, std::span<const PixelRect> others, Direction direction);
