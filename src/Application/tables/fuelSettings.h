#pragma once

#include "Application/liveData/fuelScale.h"

#include <span>

class eMemoryMap;
struct MapImages;

/// What an ECU makes of its settings for the fuel of the whole engine, with the values in these images of its
/// memory: injectors and rail, sensors and their calibration, and all else together with which a VE table is
/// right. What is switched off does not count.
FuelScale fuelScaleOf(const eMemoryMap& map, std::span<const std::uint8_t> variables,
                      std::span<const std::uint8_t> tables);
/// With the open values.
FuelScale fuelScaleOf(const eMemoryMap& map);
/// The same as logs of older programs have it, which know no corrections for the temperature of air and
/// engine. No scale with these looks like one without.
FuelScale olderFuelScaleOf(const eMemoryMap& map);

/// Whether an earlier state gives the same fuel for the same VE.
bool hasPresentFuelSettings(const MapImages& state, const eMemoryMap& map);
