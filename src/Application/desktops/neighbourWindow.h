#pragma once

#include "Application/desktops/pixelRect.h"

#include <span>

enum class Direction { right, down, left, up };

/// The window next to `current` in a direction: the one whose facing edge has its middle nearest to the
/// middle of the edge that `current` turns there. Only windows whose top left corner lies further in that
/// direction count. Returns the index, the first of equals, or -1.
int neighbourWindow(const PixelRect& current, std::span<const PixelRect> others, Direction direction);
