#pragma once

class EcuSender;
class eMemoryMap;
struct MapImages;

/// Keeps what the stages of nitrous do when their type has changed since `before`. Fuel is a share of the
/// engine's own, in %, or a dose in g/min: what the engine burns at full load turns one into the other. Over
/// another axis nobody knows which cell is which, so all get the most fuel, and the latest spark. A table
/// that the edit has sent itself has its numbers from there.
void followNitrousType(eMemoryMap& map, const MapImages& before, EcuSender& ecu);
