#pragma once

class EcuSender;
class eMemoryMap;
struct MapImages;

/// Keeps the fuel of the nitrous stages when their unit has changed since `before`. It is a share of the
/// engine's own fuel, in %, or a dose in g/min: what the engine burns at full load turns one into the other.
/// A table that the edit has sent itself has its numbers from there.
void convertNitrousFuel(eMemoryMap& map, const MapImages& before, EcuSender& ecu);
