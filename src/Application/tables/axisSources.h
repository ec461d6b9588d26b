#pragma once

#include "Application/memoryMap/memoryMapTable.h"

#include <vector>

class eMemoryMap;

/// What the breakpoints of an axis table mean. Many tables have axes that the user picks, so the definition
/// file's description of such an axis is only where it starts.
struct AxisSource {
    const char* description; ///< in UTF-8, as the two others
    const char* channel;     ///< name of the live channel that moves along the axis
    const char* unit;
    int divider;
    int min; ///< of the raw numbers
    int max;
};

/// Describes an axis anew; its cells stay. Its range ends where its storage does.
void setAxisSource(eMemoryMapTblEntry& axis, const AxisSource& source);

/// The same for a source by its number, which projects keep in variables such as
/// `pwmTableXAxisType`. A number without a meaning leaves the axis as it is.
void getAxisTypeNames(eMemoryMapTblEntry& axis, int sourceType);

inline constexpr const char* fuelTrimAxisVariables[] = {"fuelTrimCustomAxes", "fuelTrimXAxisType",
                                                        "fuelTrimYAxisType", "fuelingType"};
/// Describes the axes of the fuel trim tables as the map's variables choose them.
void selectFuelTrimAxes(eMemoryMap& map);

/// The limits for cells that come from a file, for as long as this lives. They never depend on what a window
/// has shown: a table whose meaning the user picks takes whatever its storage holds, since the file may bring
/// another choice, and every other table has the limits of its definition.
class FileLimits {
public:
    explicit FileLimits(eMemoryMap& map);
    ~FileLimits();
    FileLimits(const FileLimits&) = delete;
    FileLimits& operator=(const FileLimits&) = delete;

private:
    eMemoryMap& m_map;
    std::vector<eMemoryMapTblEntry::Limits> m_shown;
};
