#pragma once

#include "Application/dyno/dynoRows.h"
#include "Application/plot/chartCanvas.h"

/// What the user wants to see of a run.
struct DynoDisplay {
    enum class Mixture { none, lambda, afr };
    enum class Pressure { none, boost, manifold };

    static DynoDisplay of(const eMemoryMap& map);
    bool operator==(const DynoDisplay&) const = default;

    int minRpm = 0;
    int maxRpm = 0;
    Mixture mixture = Mixture::none;
    Pressure pressure = Pressure::none;
    bool showsIat = false;
    bool speedFromRpm = false;
    bool isImperial = false;
};

/// Draws the sheet of a run:
///
///       60    80    100   km/h
///     ┌──────────────────┐
///     │ peaks or warning │        Nm and kW share the left scale, which fits their peaks;
///     │ torque, power,   │        the right one is fixed, in kPa
///     │ pressure         │
///     └──────────────────┘
///      2000  3000  4000           rpm
///     │ mixture, IAT     │        a quarter of the height, when either is wanted
///
/// False when the range of engine speeds or the picture is too narrow for it; the picture then says so.
bool drawDynoChart(PixelBuffer& picture, const ChartFormat& format, Typefaces& faces, const DynoRows& result,
                   const DynoDisplay& display);

/// Between the marks of the two scales.
int dynoRpmStep(int range);
int dynoValueStep(int fullScale);
