#pragma once

#include "Application/memoryMap/memoryMap.h"
#include "Core/converter/serialConverter.h"
#include "Core/link/ecuLine.h"

/// What the bytes of both images need on the line.
inline double wireSeconds(const eMemoryMap& map) {
    const double bytesPerSecond = linkBaudRate(Edition::nerox) / 10.0; // 8 bits, start and stop
    return (map.variableSize() + map.tablesSize()) / bytesPerSecond;
}
