#pragma once

class EcuSender;
class eConfigTreeStructure;
class eMemoryMap;
class eMemoryMapTblEntry;
struct MapImages;

bool hasChanged(const eMemoryMapTblEntry& table, const MapImages& before);

/// Keeps the surfaces of all tables in shape whose breakpoints an edit has changed since `before`: each table
/// gets its old surface, looked up at the present breakpoints, and is sent. A table that the edit has sent
/// itself has its cells from there.
void rescaleTables(eMemoryMap& map, const eConfigTreeStructure& tree, const MapImages& before,
                   EcuSender& ecu);
