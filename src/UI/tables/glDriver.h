#pragma once

#include <thread>

/// Loads the OpenGL driver in a thread of its own, while the program starts.
///
/// The first desktop shows a surface, and a driver takes as long to load as the main frame takes to build. A
/// surface that comes too early simply waits for it.
[[nodiscard]] std::jthread preloadGlDriver();
