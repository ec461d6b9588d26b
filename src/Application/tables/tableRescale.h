#pragma once

#include "Application/memoryMap/mapImages.h"
#include "Application/tables/tableSnapshot.h"

#include <wx/string.h>

#include <map>

class EcuSender;
class eConfigTreeStructure;
class eMemoryMap;
class eMemoryMapTblEntry;

/// Breakpoints are typed one after the other. For as long as nobody else changes a table, all of them fit the
/// surface that it had before the first.
struct FittedSurface {
    eTableSnapshot first;
    eTableSnapshot fitted; ///< as the table was left
};
using FittedSurfaces = std::map<wxString, FittedSurface>; ///< by table and kind of its axes

/// Keeps the surfaces of all tables in shape whose breakpoints an edit has changed since `before`: each table
/// gets its old surface, fitted to the present breakpoints, and is sent. A table that the edit has sent
/// itself has its cells from there, and the line of a sensor keeps its own.
void rescaleTables(eMemoryMap& map, const eConfigTreeStructure& tree, const MapImages& before,
                   FittedSurfaces& memory, EcuSender& ecu);

/// Takes what has changed in the cells of a table since `before` over into a stored state, which may have
/// other breakpoints. Each of its cells follows the change at its own load and speed, by no more than that,
/// and not where it already lies further: a tuner that raises the 40 % of an import has not found the former
/// 90 % wrong. Beyond the present breakpoints nobody has found anything. A state in which the table measures
/// something else, or lies on other fuel settings, keeps its cells. False for what is no surface.
bool carryCellsOver(const eMemoryMapTblEntry& table, eMemoryMap& map, const eConfigTreeStructure& tree,
                    const MapImages& before, MapImages& state);
