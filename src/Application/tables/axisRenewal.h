#pragma once

class EcuSender;
class eConfigTreeStructure;
class eMemoryMap;
struct MapImages;

/// Gives new numbers to axes that measure something else since `before`, where the old ones make no sense:
/// 3000 … 7000 RPM are no breakpoints for a duty. An axis has those of its definition when it measures what
/// it does there, and is else spread evenly. The cells over it stay as they are. An axis that the edit has
/// sent itself is as it wants to have it.
void renewAxes(eMemoryMap& map, const eConfigTreeStructure& tree, const MapImages& before, EcuSender& ecu);
