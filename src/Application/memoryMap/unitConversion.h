#pragma once

#include <wx/string.h>

#include <span>

/// What a unit measures, as far as it has an imperial counterpart.
enum class UnitKind {
    none,
    temperature, ///< °C
    kilopascal,  ///< kPa, kPa g
    bar,
    speed,  ///< km/h
    torque, ///< Nm
    power   ///< kW
};

UnitKind unitKindOf(const wxString& unit);

/// The unit's imperial counterpart; a unit without one comes back as it is.
wxString imperialUnit(const wxString& unit);

/// Converts a value between its metric unit and the imperial one. A temperature difference (a hysteresis,
/// a spread) scales without the 32 degrees between the zero points.
float toImperial(UnitKind kind, float value, bool temperatureDifference = false);
void toImperial(UnitKind kind, std::span<float> values, bool temperatureDifference = false);
float fromImperial(UnitKind kind, float value, bool temperatureDifference = false);
