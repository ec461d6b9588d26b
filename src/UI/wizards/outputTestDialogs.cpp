#include "UI/wizards/outputTestDialogs.h"

#include "Application/liveData/engineState.h"
#include "Application/liveData/liveData.h"
#include "Application/parameters/ecuPins.h"
#include "Application/shell/commandTable.h"
#include "Core/actuators/outputTester.h"
#include "Core/link/communication.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/inputGrab.h"
#include "UI/framework/messageBoxes.h"
#include "UI/properties/propertyWindow.h"
#include "UI/properties/rowTints.h"
#include "UI/wizards/programActuators.h"
#include "UI/wizards/wizardRows.h"

#include <algorithm>

namespace {

/// The ECU knows them by the same numbers as in user functions.
std::vector<wxString> outputs() {
    std::vector<wxString> labels = outputLabels("None");
    for (wxString& label : labels)
        if (label.StartsWith("Ignition")) label += " (limited to 20ms)";
    return labels;
}

/// Tells the user when not.
bool mayTest(wxWindow* parent) {
    const Text obstacle = !communication().isConnected() ? Text::ecuNotConnected
                          : communication().isLocked()   ? Text::ecuIsLocked
                          : !isEngineStopped(liveData()) ? Text::turnOffEngineFirst
                                                         : Text::none;
    if (obstacle != Text::none) showWarning(parent, obstacle, Text::message);
    return obstacle == Text::none;
}

/// Its OK button starts a test with the values of the rows.
template <typename Values>
class TestWindow : public ePropertyWindow {
public:
    TestWindow(wxWindow* parent, const wxString& title, const wxString& verb, OutputTester::Kind kind,
               Values& values, PropertyRows (*rows)(Values&))
        : ePropertyWindow(parent, title, [&values, rows] { return rows(values); }, {.ok = verb}),
          m_values(values), m_tester(actuatorParts(), kind) {
        letEcuReturnUnder(*this);
    }

private:
    void onOk() override {
        if (mayTest(this)) m_tester.start(m_values);
    }

    Values& m_values;
    OutputTester m_tester;
};

PropertyRows pulseRows(OutputPulses& pulses) {
    return {
        choiceRow("Output", pulses.output, choicesOf(outputs(), std::identity())).tinted(Tints::peach),
        numberRow("Num cycles", pulses.cycles, {.minimum = 10, .maximum = 2000, .step = 10})
            .tinted(Tints::sky),
        numberRow("Cycle on time  (ms) ", pulses.onMilliseconds, {.minimum = 1, .maximum = 500})
            .tinted(Tints::lime),
        numberRow("Cycle off time (ms) ", pulses.offMilliseconds, {.minimum = 1, .maximum = 1000, .step = 50})
            .tinted(Tints::lime)};
}

PropertyRows bleedRows(BleedCycles& bleed) {
    const auto timeRow = [](const char* label, double& seconds, double shortest, double longest) {
        return numberRow(label, seconds,
                         {.minimum = shortest, .maximum = longest, .step = 0.1, .decimals = 1})
            .tinted(Tints::green);
    };
    return {numberRow("Num cycles", bleed.cycles, {.minimum = 2, .maximum = 10}).tinted(Tints::peach),
            timeRow("Cycle on time  (s) ", bleed.onSeconds, 0.5, 5),
            timeRow("Cycle off time (s) ", bleed.offSeconds, 1, 10)};
}

} // namespace

void testOutputs(wxWindow* parent) {
    static OutputPulses pulses; // as the user left them
    if (mayTest(parent))
        TestWindow(parent, commandTitle(Command::testOutputs, "Output test"), "Test",
                   OutputTester::Kind::pulses, pulses, pulseRows)
            .layoutAndShow(520, 170);
}

void bleedDifferentialOil(wxWindow* parent) {
    BleedCycles bleed;
    if (mayTest(parent))
        TestWindow(parent, commandTitle(Command::oilBleed, "Differential oil bleed"), "Bleed",
                   OutputTester::Kind::bleed, bleed, bleedRows)
            .layoutAndShow(350, 200);
}
