#pragma once

class eMemoryMap;
class eMemoryMapTblEntry;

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

/// Describes an axis anew; its cells stay.
void setAxisSource(eMemoryMapTblEntry& axis, const AxisSource& source);

/// The same for a source by its number (`eAxisSourceType`), which projects keep in variables such as
/// `pwmTableXAxisType`. A number without a meaning leaves the axis as it is.
void getAxisTypeNames(eMemoryMapTblEntry& axis, int sourceType);

/// Describes the axes of the fuel trim tables as the map's variables choose them.
void selectFuelTrimAxes(eMemoryMap& map);

/// For values from a file, which may bring another choice of axes: everything whose meaning the user picks
/// takes whatever its storage holds, until it is described anew.
void widenCustomAxes(eMemoryMap& map);
