#pragma once

class eMemoryMap;
struct MapImages;

/// Whether an earlier state had the present values of all that scales the fuel of the whole engine: the
/// injectors' flow, their opening times and the like. A VE table is right only together with them.
bool hasPresentFuelSettings(const MapImages& state, const eMemoryMap& map);
