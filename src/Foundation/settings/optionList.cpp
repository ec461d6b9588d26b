/*
 * Holds the one table that ties each numbered option to its key in the options file, its default
 * and its limits. Reading, writing and comparing options all walk this table through optionList,
 * so a new option needs only its number and a row here. The rows stand in the order of the file,
 * not of the numbers, which is why rangeOf searches by id.
 */
#include "Foundation/settings/optionList.h"

#include "Foundation/helpers/completeTable.h"

namespace {

// The keys have to keep their spelling, odd as some are: existing options files carry them, and a
// renamed key would no longer be found, so the user's value would be lost. A row without limits
// takes any integer. With limits, a stored value moves to the nearest end: a realTimeAutotuneDelay
// of 50 is read as 200.
constexpr OptionRow rows[] = {
    {Option::autopositionWindows, "autopositionWindows", 1},
    {Option::autosaveLog, "autosaveLog", 0},
    {Option::gaugesSize, "gaugesSize", 1, {0, 2}},
    {Option::gaugesStyle, "gaugesStyle", 1, {1, 3}},
    {Option::table2dColour, "table2dColour", 255, {0, 0xFFFFFF}},
    {Option::table2dDefaultSize, "table2dDefaultSize", 1, {0, 2}},
    {Option::displaySystemTime, "displaySystemTIme", 0},
    {Option::stopLoggingWhenPaused, "stopLoggingWhenPaused", 0},
    {Option::enableToolbar, "enableToolbar", 1},
    {Option::conditionalLoggingEnabled, "conditionalLogingEnabled", 0},
    {Option::conditionalLoggingMinTPS, "conditionalLogingMinTPS", 0, {0, 100}},
    {Option::conditionalLoggingMaxTPS, "conditionalLogingMaxTPS", 100, {0, 100}},
    {Option::conditionalLoggingMinMAP, "conditionalLogingMinMAP", 0, {0, 600}},
    {Option::conditionalLoggingMaxMAP, "conditionalLogingMaxMAP", 600, {0, 600}},
    {Option::conditionalLoggingMinRPM, "conditionalLogingMinRPM", 0, {0, 15000}},
    {Option::conditionalLoggingMaxRPM, "conditionalLogingMaxRPM", 15000, {0, 15000}},
    {Option::realTimeAutotuneAlgorithm, "realTimeAutotuneAlgorithm", 1, {0, 2}},
    {Option::realTimeAutotuneDelay, "realTimeAutotuneDelay", 600, {200, 2000}},
    {Option::realTimeAutotuneLockTime, "realTimeAutotuneLockTime", 2000, {200, 10000}},
    {Option::realTimeKpower, "realTimeKpower", 50, {10, 200}},
    {Option::logDisplayMinMark, "logDisplayMinMark", 1},
    {Option::logDisplayMaxMark, "logDisplayMaxMark", 1},
    {Option::logDisplayFrequency, "logDisplayFrequency", 1},
    {Option::usedUnits, "usedUnits", 0, {0, 1}},
    {Option::helpFormat, "helpFormat", 0},
    {Option::markModifiedCells, "markModifiedCells", 1},
    {Option::qubic3DGraph, "qubic3DGraph", 0},
    {Option::table3dAxesPosition, "table3dAxesPosition", 0, {0, 2}},
    {Option::table3dHistoryLineTime, "table3dHistoryLineTime", 5, {0, 10}},
    {Option::table3dHistoryLinesVisible, "table3dHistoryLinesVisible", 1},
    {Option::dontAskOnExit, "dontAskOnExit", 0},
    {Option::defaultGaugeType, "defaultGaugeType", 0, {0, 2}},
    {Option::loadECUDesktops, "loadECUDesktops", 1},
    {Option::helpLanguage, "helpLanguage", 0},
    {Option::uiLanguage, "uiLanguage", 0},
    {Option::filled2DTables, "filled2DTables", 0},
    {Option::availableStrategyKS, "availableStrategyKS", 1},
    {Option::availableStrategyBoost, "availableStrategyBoost", 1},
    {Option::availableStrategyDBW, "availableStrategyDBW", 1},
    {Option::availableStrategyTC, "availableStrategyTC", 1},
    {Option::availableStrategyVVT, "availableStrategyVVT", 1},
    {Option::availableStrategyNitrous, "availableStrategyNitrous", 1},
    {Option::availableStrategyDSG, "availableStrategyDSG", 1},
    {Option::availableStrategyTimers, "availableStrategyTimers", 1},
    {Option::availableStrategyEP, "availableStrategyEP", 1},
};
// The enumeration jumps from 37 to 39. The check is told of this gap, since no row can exist for
// it.
constexpr auto unusedNumber = static_cast<Option>(38);
static_assert(isComplete(rows, &OptionRow::id, unusedNumber), "an Option lacks its row");

} // namespace

std::span<const OptionRow> optionList() {
    return rows;
}

// The result of the search is used without a test, which holds because every named option has a
// row. Neither Option::end nor the unused number may be passed.
SettingRange rangeOf(Option option) {
    return std::ranges::find(rows, option, &OptionRow::id)->range;
}
