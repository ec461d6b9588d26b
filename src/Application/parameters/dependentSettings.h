#pragma once

#include "Application/memoryMap/editFollower.h"
#include "Application/memoryMap/valuesHome.h"
#include "Application/tables/axisRenewal.h"
#include "Application/tables/tableRescale.h"

class eConfigTreeStructure;
class eMemoryMap;
class eMemoryMapEntry;

/// What follows from the values of the open project: the teeth of a trigger wheel, the tables of a fuel rail,
/// the prime pulse of other injectors or cylinders, the breakpoints of an axis that measures something else,
/// the tables over an axis, the unit of nitrous fuel, the torque scale of a gearbox.
class DependentSettings : public EditFollower {
public:
    /// From now on, and for as long as this lives, they follow every edit of the map.
    DependentSettings(eMemoryMap& map, const eConfigTreeStructure& tree);
    ~DependentSettings() override;

    void follow(const MapImages& before, EcuSender& ecu) override;
    bool carryOver(const eMemoryMapTblEntry& table, const MapImages& before, MapImages& state) override;

private:
    /// Those before engine or injectors were typed, perhaps several times until they were right, and those
    /// that follow from them.
    struct PrimePulses {
        double fuelTime = 0;
        std::vector<int> cells, following;
    };
    void followFuelTime(const MapImages& before, EcuSender& ecu);

    eMemoryMap& m_map;
    const eConfigTreeStructure& m_tree;
    FormerBreakpoints m_formerBreakpoints;
    FittedSurfaces m_fittedSurfaces;
    PrimePulses m_primePulses;
    ValuesHome::Listener m_forgetsThem;
};

/// The most that `dsgMDNorm` may be with the gearbox that the map has.
int largestGearboxTorque(const eMemoryMap& map);

/// The unit of a variable, for the few whose unit depends on another setting; all others keep their own.
wxString parameterUnit(const eMemoryMapEntry& variable, const eMemoryMap& map);
