#pragma once

class EcuSender;
class eConfigTreeStructure;
class eMemoryMap;
class eMemoryMapTblEntry;
struct MapImages;

/// Keeps the surfaces of all tables in shape whose breakpoints an edit has changed since `before`: each table
/// gets its old surface, looked up at the present breakpoints, and is sent. A table that the edit has sent
/// itself has its cells from there.
void rescaleTables(eMemoryMap& map, const eConfigTreeStructure& tree, const MapImages& before,
                   EcuSender& ecu);

/// Takes the cells of a table that have changed since `before` over into a stored state. One with the same
/// breakpoints gets them as they are; a cell that another edit has changed in between comes as much nearer as
/// this change has moved it, so that a tuner's slight touch does not keep the whole of that edit. With other
/// breakpoints those cells in whose middle a changed one lies get the value that the table has there now. A
/// state in which the table measures something else keeps its cells. False for what is no surface.
bool carryCellsOver(const eMemoryMapTblEntry& table, eMemoryMap& map, const eConfigTreeStructure& tree,
                    const MapImages& before, MapImages& state);
