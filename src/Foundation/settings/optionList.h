#pragma once

#include <algorithm>
#include <limits>
#include <span>

/// The numbered options of the client. Each has a row in optionList.cpp.
enum class Option {
    autopositionWindows = 0,
    autosaveLog = 1,
    gaugesSize = 2,         ///< of a new gauge: 0 small, 1 medium, 2 big
    gaugesStyle = 3,        ///< of round gauges: 1 to 3
    table2dColour = 4,      ///< a packed colour, see Rgb
    table2dDefaultSize = 5, ///< 0 small, 1 medium, 2 big
    availableStrategyKS = 6,
    availableStrategyBoost = 7,
    availableStrategyDBW = 8,
    availableStrategyTC = 9,
    availableStrategyVVT = 10,
    availableStrategyNitrous = 11,
    availableStrategyDSG = 12,
    availableStrategyEP = 13,
    availableStrategyTimers = 14,
    displaySystemTime = 15,
    conditionalLoggingEnabled = 16,
    conditionalLoggingMinTPS = 17,
    conditionalLoggingMaxTPS = 18,
    conditionalLoggingMinMAP = 19,
    conditionalLoggingMaxMAP = 20,
    conditionalLoggingMinRPM = 21,
    conditionalLoggingMaxRPM = 22,
    stopLoggingWhenPaused = 23,
    enableToolbar = 24,
    realTimeAutotuneAlgorithm = 25, ///< 0 and 2 nearest cell, 1 all neighbours
    realTimeAutotuneDelay = 26,     ///< milliseconds
    realTimeKpower = 27,            ///< percent
    logDisplayMinMark = 28,
    logDisplayMaxMark = 29,
    usedUnits = 30, ///< 0 metric, else imperial
    helpFormat = 31,
    markModifiedCells = 32,
    qubic3DGraph = 33,
    dontAskOnExit = 34,
    defaultGaugeType = 35, ///< 0 round gauge, 1 value, 2 bar
    loadECUDesktops = 36,
    helpLanguage = 37,
    logDisplayFrequency = 39,
    filled2DTables = 40,
    table3dHistoryLineTime = 41, ///< seconds
    table3dHistoryLinesVisible = 42,
    uiLanguage = 43,               ///< see localizedTexts.h
    table3dAxesPosition = 44,      ///< 0 right and bottom, 1 left and bottom, 2 left and top
    realTimeAutotuneLockTime = 45, ///< milliseconds
    end
};

/// What a setting may be. A switch needs no limits: all but 0 is on.
struct SettingRange {
    int lowest = std::numeric_limits<int>::min();
    int highest = std::numeric_limits<int>::max();

    int nearest(int value) const { return std::clamp(value, lowest, highest); }
};

struct OptionRow {
    Option id;
    const char* key; ///< names the option in the options file
    int defaultValue;
    SettingRange range{};
};

/// All options in the order in which the options file holds them.
std::span<const OptionRow> optionList();
SettingRange rangeOf(Option option);
