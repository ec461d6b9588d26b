#pragma once

#include "Foundation/helpers/programObject.h"

#include <wx/string.h>

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

class wxXmlNode;

/// A thermistor by three points of its curve.
struct eTemperatureCal {
    std::int8_t temp1, temp2, temp3;      ///< °C
    std::uint16_t value1, value2, value3; ///< ohms
    wxString name;
};

/// A linear pressure sensor by two points.
struct ePressureCal {
    std::uint16_t temp1, temp2;   ///< voltages, in 1/256 V
    std::uint16_t value1, value2; ///< pressures, in 1/256 bar
    wxString name;
};

/// An injector's dead times or a coil's dwell times, one for each battery voltage from 6 to 17 V.
struct BatteryCurve {
    static constexpr int length = 12;
    static constexpr int lowestVolts = 6;

    std::array<float, length> milliseconds;
    wxString name;
    /// The setting that belongs to the part: an injector's flow at 3 bar in cc/min, a coil's type.
    std::optional<int> setting{};
};

/// The sensors, injectors and coils that the wizards offer, from data/XML/sensors.xml, which describes its
/// format. The ECU remembers an entry by its position in the list.
class eCalibrationManager {
public:
    /// A file that cannot be read leaves the lists empty.
    explicit eCalibrationManager(const wxString& file);

    std::vector<eTemperatureCal> temperatureSensors;
    std::vector<BatteryCurve> injectors;
    std::vector<BatteryCurve> coils;
    std::vector<ePressureCal> pressureSensors;

private:
    void parseTempSensors(const wxXmlNode& section);
    void parseInjectors(const wxXmlNode& section);
    void parseCoils(const wxXmlNode& section);
    void parsePressureSensors(const wxXmlNode& section);
};

inline const eCalibrationManager& calibrationManager() {
    return ProgramObject<eCalibrationManager>::get();
}
