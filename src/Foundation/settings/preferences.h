#pragma once

#include "Foundation/helpers/rgb.h"

class eAppSettings;

/// The working copy of the settings that the Preferences window edits. Numbers mean what they mean in
/// `Option` and `eAppSettings`.
struct Preferences {
    /// Takes the stored values, and brings those that no row could show into its range.
    explicit Preferences(const eAppSettings& settings);

    /// Answers whether language or appearance changed, which only a new start shows.
    bool storeIn(eAppSettings& settings) const;

    int language, appearance, units, panelSize;
    bool windowsSnap, showToolbar, markModifiedCells, loadEcuDesktops, autoposition;

    int table2dSize;
    Rgb table2dColour;
    bool filledTables;

    int colourScheme, axesPosition, table3dAppearance, table3dSize, historyTime;
    bool loadOnYAxis, squareTables, cubicGraph;

    bool stopLoggingWhenPaused, autosaveLogs, systemTime, minMarks, maxMarks, channelFrequency;
    int gaugeSize, gaugeType, gaugeStyle;
    int autotuneAlgorithm, autotuneDelay, autotunePower, autotuneLockTime;
    bool dontAskOnExit;
};
