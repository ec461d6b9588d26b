#pragma once

#include "Application/channels/gaugeScale.h"

struct LiveData;

/// How a gauge looks. The numbers stand in options and layout files.
enum class GaugeType { round = 0, value = 1, bar = 2 };

/// All that a gauge shows. Gauges with equal contents look alike.
struct GaugeContent {
    wxString name = "None";
    wxString unit = {};
    GaugeScale scale = {};

    bool hasValue = false;
    bool isPast = false; ///< the value is of a log, not the engine's present one
    bool isAlarm = false;
    float value = 0;       ///< in the user's units
    wxString text = "---"; ///< the value as written on this type of gauge, without the unit
    wxString widest = {};  ///< the longest text to expect: digits keep their size while the value changes

    bool operator==(const GaugeContent&) const = default;
};

/// Reads a channel of the live log map for a gauge.
GaugeContent readGauge(LiveData& liveData, int channel, GaugeType type);
