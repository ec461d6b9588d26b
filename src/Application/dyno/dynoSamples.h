#pragma once

#include "Foundation/helpers/programObject.h"
#include "Foundation/helpers/result.h"

#include <vector>

struct LiveData;

/// The car at one moment of a run on the road, or at one engine speed of the result. Always metric.
struct eDynoSample {
    float time = 0; ///< seconds since the run began
    float rpm = 0;
    float map = 0;   ///< kPa
    float boost = 0; ///< kPa above the ambient pressure
    float iat = 0;   ///< °C
    float afr = 0;
    float lambda = 0;
    float vssSpeed = 0; ///< m/s, as the sensor measures it

    // Only in results:
    float rpmSpeed = 0; ///< m/s, as it follows from the engine speed
    float power = 0;    ///< kW
    float torque = 0;   ///< Nm
};

constexpr float metresPerSecondInKmh = 0.2777778f;

/// The samples of the recorded frames between two indexes, in any order; the higher one is left out.
///
/// Time follows the ECU's frame stamps, so lost frames leave their gap and a repeated one is passed over.
/// Fails without stamp or engine speed among the channels; any other that is missing reads 0.
Result<std::vector<eDynoSample>> collectDynoSamples(const LiveData& live, int from, int to);

/// The run that the user last took from a log. It outlives the dyno window.
struct DynoRun {
    std::vector<eDynoSample> samples;
    wxString log;     ///< its title
    int revision = 0; ///< grows with every new run
};

inline DynoRun& dynoRun() {
    return ProgramObject<DynoRun>::get();
}
