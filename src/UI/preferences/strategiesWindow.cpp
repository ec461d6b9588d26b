/*
 * Shows a switch for each strategy and, once confirmed, writes the choices to the settings and
 * saves them. Until then the switches work on a map of copies, so cancelling changes nothing.
 */
#include "UI/preferences/strategiesWindow.h"

#include "Application/configTree/strategyFilter.h"
#include "Application/shell/commandTable.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/optionsFile.h"
#include "UI/framework/messageBoxes.h"
#include "UI/properties/propertyWindow.h"

#include <map>

bool showAvailableStrategiesWindow(wxWindow* parent) {
    std::map<Option, bool> shown;
    for (const Strategy& strategy : strategies())
        shown[strategy.option] = appSettings().getValue(strategy.option) != 0;
    ePropertyWindow window(parent, commandTitle(Command::availableStrategies, "Available strategies"), [&] {
        PropertyRows rows;
        // The map already holds all these options, so `[]` inserts nothing here.
        for (const Strategy& strategy : strategies())
            rows.push_back(switchRow(strategy.label, shown[strategy.option]));
        return rows;
    });
    if (!window.layoutAndShow(290, 210)) return false;
    for (const auto& [option, isShown] : shown)
        appSettings().setValue(option, isShown);
    // A failed save is reported, yet the result stays true because the settings have changed.
    showFailure(parent, saveConfig());
    return true;
}
