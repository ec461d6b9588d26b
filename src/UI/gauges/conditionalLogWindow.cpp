/*
 * Builds and shows a dialog that edits the limits of conditional logging. The table of limits
 * drives it: the constructor, rows and onOk walk it by index, and m_values holds the edited number
 * under the same index. The options are read once when the window is made and are written only in
 * onOk, after the pairs have passed its check.
 */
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
/// Each minimum with its maximum behind it.
constexpr std::array limits{
    Limit{"Minimum RPM", "RPM", Option::conditionalLoggingMinRPM, 10},
    Limit{"Maximum RPM", "RPM", Option::conditionalLoggingMaxRPM, 10},
    Limit{"Minimum TPS", "TPS", Option::conditionalLoggingMinTPS, 1},
    Limit{"Maximum TPS", "TPS", Option::conditionalLoggingMaxTPS, 1},
    Limit{"Minimum MAP", "MAP", Option::conditionalLoggingMinMAP, 1},
    Limit{"Maximum MAP", "MAP", Option::conditionalLoggingMaxMAP, 1},
};

class ConditionalLogWindow : public ePropertyWindow {
public:
    ConditionalLogWindow() : ePropertyWindow(nullptr, localizedText(caption), [this] { return rows(); }) {
        for (std::size_t i = 0; i < limits.size(); ++i)
            m_values[i] = appSettings().getValue(limits[i].option);
    }

private:
    PropertyRows rows() {
        PropertyRows rows{switchRow("Enable conditional logging", m_enabled)};
        for (std::size_t i = 0; i < limits.size(); ++i)
            rows.push_back(measureRow(
                limits[i].label, limits[i].channel, m_values[i],
                {.maximum = 1.0 * rangeOf(limits[i].option).highest, .step = 1.0 * limits[i].step}));
        return rows;
    }

    void onOk() override {
        // Minimum and maximum are neighbours in the table, so steps of 2 visit the pairs. A
        // minimum RPM of 3000 with a maximum of 2000 ends here with a message, before any option
        // is written; equal values pass. With logging switched off the pairs are not compared.
        for (std::size_t i = 0; m_enabled && i < limits.size(); i += 2)
            if (m_values[i] > m_values[i + 1])
                return showError(
                    this, localizedText(Text::nothingWouldBeRecorded, limits[i].label, limits[i + 1].label),
                    caption);
        appSettings().setValue(Option::conditionalLoggingEnabled, m_enabled);
        for (std::size_t i = 0; i < limits.size(); ++i)
            appSettings().setValue(limits[i].option, m_values[i]);
        // The options are already set by now, so a failed save is reported but does not keep the
        // base class's onOk from running.
        showFailure(this, saveConfig(), caption);
        ePropertyWindow::onOk();
    }

    bool m_enabled = appSettings().getValue(Option::conditionalLoggingEnabled) != 0;
    std::array<int, limits.size()> m_values;
};

} // namespace

void editConditionalLogging() {
    ConditionalLogWindow().layoutAndShow(450, 220);
}
