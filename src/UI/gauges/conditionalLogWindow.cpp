#include "UI/gauges/conditionalLogWindow.h"

#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/optionsFile.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/messageBoxes.h"
#include "UI/properties/measureRow.h"
#include "UI/properties/propertyWindow.h"

#include <array>

namespace {

constexpr Text caption = Text::conditionalLogTitle;

struct Limit {
    const char* label;
    const char* channel;
    Option option;
    int step;
};
constexpr std::array limits{
    Limit{"Minimum RPM", "RPM", Option::conditionalLoggingMinRPM, 10},
    Limit{"Maximum RPM", "RPM", Option::conditionalLoggingMaxRPM, 10},
    Limit{"Minimum TPS", "TPS", Option::conditionalLoggingMinTPS, 1},
    Limit{"Maximum TPS", "TPS", Option::conditionalLoggingMaxTPS, 1},
    Limit{"Minimum MAP", "MAP", Option::conditionalLoggingMinMAP, 1},
    Limit{"Maximum MAP", "MAP", Option::conditionalLoggingMaxMAP, 1},
};

} // namespace

void editConditionalLogging() {
    eAppSettings& settings = appSettings();
    bool enabled = settings.getValue(Option::conditionalLoggingEnabled) != 0;
    std::array<int, limits.size()> values;
    for (std::size_t i = 0; i < limits.size(); ++i)
        values[i] = settings.getValue(limits[i].option);

    ePropertyWindow window(nullptr, localizedText(caption), [&] {
        PropertyRows rows{switchRow("Enable conditional logging", enabled)};
        for (std::size_t i = 0; i < limits.size(); ++i)
            rows.push_back(measureRow(
                limits[i].label, limits[i].channel, values[i],
                {.maximum = 1.0 * rangeOf(limits[i].option).highest, .step = 1.0 * limits[i].step}));
        return rows;
    });
    if (!window.layoutAndShow(450, 220)) return;
    settings.setValue(Option::conditionalLoggingEnabled, enabled);
    for (std::size_t i = 0; i < limits.size(); ++i)
        settings.setValue(limits[i].option, values[i]);
    showFailure(nullptr, saveConfig(), caption);
}
