#pragma once

#include "Application/quickTune/mixtureBar.h"
#include "Application/quickTune/quickTuneGrid.h"

#include <array>

class eLogMap;
struct LiveData;

/// All that the tune display shows at one moment.
struct QuickTuneContent {
    struct Cell {
        wxString label;
        wxString value; ///< with its unit
        bool isLit = false;
        bool operator==(const Cell&) const = default;
    };
    /// When this changes, all looks different.
    struct Look {
        QuickTuneGrid grid;
        bool isPast = false; ///< the values are those of a log
        Rgb darkGround;
        Rgb darkLabel;
        bool operator==(const Look&) const = default;
    };

    Look look;
    MixtureBar mixture;
    std::array<Cell, QuickTuneGrid::most * QuickTuneGrid::most> cells; ///< those outside the grid are empty
};

/// The record index of a cell's channel; `noChannel` without one, or when the definition lacks it.
int quickTuneChannel(const eAppSettings& settings, const eLogMap& map, int cell);

/// A cell whose value sets off its channel's alarm blinks.
QuickTuneContent readQuickTune(LiveData& live, const eAppSettings& settings, bool alarmsLit);
