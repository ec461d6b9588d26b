/*
 * Links each optional strategy to its setting and tells from the current settings whether a
 * top-level item is to be shown.
 */
#include "Application/configTree/strategyFilter.h"

#include "Foundation/settings/appSettings.h"

#include <algorithm>

std::span<const Strategy> strategies() {
    // Static, because the returned span only refers to the table and must stay valid after the
    // call.
    static constexpr Strategy table[] = {
        {Option::availableStrategyKS, "Show knock sensor control", "Knock sensors"},
        {Option::availableStrategyBoost, "Show boost control", "Boost"},
        {Option::availableStrategyDBW, "Show DBW control", "DBW"},
        {Option::availableStrategyTC, "Show traction control", "Traction control"},
        {Option::availableStrategyVVT, "Show VVT control", "VVT"},
        {Option::availableStrategyNitrous, "Show nitrous control", "Nitrous"},
        {Option::availableStrategyDSG, "Show DSG control", "DSG Gearbox"},
        {Option::availableStrategyTimers, "Show timers options", "Timers"},
    };
    return table;
}

bool isStrategyGroupAvailable(const wxString& itemName) {
    // An item without a row here, such as "Fueling", matches nothing and is therefore available.
    // Only a setting of exactly 0 hides an item.
    return std::ranges::none_of(strategies(), [&](const Strategy& strategy) {
        return itemName == strategy.item && appSettings().getValue(strategy.option) == 0;
    });
}
