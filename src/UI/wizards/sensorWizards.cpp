#include "UI/wizards/sensorWizards.h"

#include "Application/configTree/treeNodes.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/wizards/batteryCurves.h"
#include "Application/wizards/pressureTable.h"
#include "Application/wizards/temperatureSensor.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/errorWindow.h"
#include "UI/framework/messageBoxes.h"
#include "UI/properties/propertyWindow.h"
#include "UI/properties/rowTints.h"
#include "UI/wizards/wizardRows.h"

namespace {

/// The names of parts are long.
constexpr int wizardWidth = 560;
constexpr char presetLabel[] = "Predefined sensors";

void showCurveWizard(wxWindow* parent, const eParamBlock& node, const CurveWizard& wizard) {
    int preset = WizardState(mainMemoryMap(), node, 1).bytes[0];
    const ePropertyEnumList choices = choicesOf(calibrationManager().*wizard.list, &BatteryCurve::name);
    ePropertyWindow window(parent, node.windowName,
                           [&] { return PropertyRows{choiceRow(wizard.listLabel, preset, choices)}; });
    if (window.layoutAndShow(wizardWidth, 160))
        showFailure(parent, applyBatteryCurve(mainMemoryMap(), node, wizard, calibrationManager(), preset));
}

void addTableRow(PropertyRows& rows, const eParamBlock& node, int& table,
                 std::span<const SensorTableChoice> tables) {
    if (!isGenericWizard(node)) return;
    rows.push_back(choiceRow("Sensor cal. table", table, choicesOf(tables, &SensorTableChoice::label))
                       .tinted(Tints::turquoise));
}

class ePressureWizard : public ePropertyWindow {
public:
    ePressureWizard(wxWindow* parent, const eParamBlock& node)
        : ePropertyWindow(parent, node.windowName, [this] { return rows(); }), m_node(node) {}

private:
    PropertyRows rows() {
        ePropertyEnumList presets = choicesOf(m_list, &ePressureCal::name);
        presets.push_back({"User defined", PressureSensor::userDefined});
        const auto choose = [this](int entry) { m_sensor.choose(entry, m_list); };
        PropertyRows rows{choiceRow(presetLabel, {m_sensor.preset, choose}, presets)};
        addTableRow(rows, m_node, m_sensor.table, pressureTables);
        for (int i = 0; i < 2; ++i) {
            rows.push_back(pointRow("Voltage %1d [V]", i, m_sensor.volts[i], {.maximum = 5, .step = 0.01}));
            rows.push_back(pointRow("Pressure %1d [bar]", i, m_sensor.bar[i], {.maximum = 100, .step = 0.1}));
        }
        return rows;
    }

    ePropertyItem pointRow(const wxString& label, int point, float& value, const NumberRules& rules) {
        const auto store = [this, &value](float entered) {
            value = entered;
            m_sensor.preset = PressureSensor::userDefined;
        };
        return numberRow(wxString::Format(label, point), {value, store}, rules).tinted(pointTints[point]);
    }

    void onOk() override {
        if (!m_sensor.isLine()) {
            showError(this, Text::wrongValuesEntered);
            return showErrorWindow(this, "Error!",
                                   "Cannot generate sensor calibration. Please check entered values!");
        }
        const auto table = findSensorTable(mainMemoryMap(), m_node, pressureTables[m_sensor.table]);
        if (showFailure(this, table)) return;
        showFailure(this, applyPressureSensor(mainMemoryMap(), m_node, *table, m_sensor));
        if (const auto tilting = findTiltingBreakpoint(*table, m_sensor))
            showWarning(this, localizedText(Text::pressureLineTilted, tilting->volts, tilting->voltsAtLimit),
                        Text::warning);
        ePropertyWindow::onOk();
    }

    const eParamBlock& m_node;
    std::span<const ePressureCal> m_list = calibrationManager().pressureSensors;
    PressureSensor m_sensor = PressureSensor::remembered(mainMemoryMap(), m_node, m_list);
};

std::optional<ThermistorRanges> askRanges(wxWindow* parent) {
    ThermistorRanges ranges;
    const NumberRules volts{.minimum = 0.099, .maximum = 4.9, .step = 0.01};
    const NumberRules celsius{.minimum = -50, .maximum = 300, .decimals = 1};
    ePropertyWindow window(parent, "Ranges", [&] {
        return PropertyRows{
            numberRow("Sensor voltage min", ranges.lowestVolts, volts).tinted(pointTints[0]),
            numberRow("Sensor voltage max", ranges.highestVolts, volts).tinted(pointTints[0]),
            numberRow(L"Temperature min [°C]", ranges.lowestCelsius, celsius).tinted(pointTints[1]),
            numberRow(L"Temperature max [°C]", ranges.highestCelsius, celsius).tinted(pointTints[1])};
    });
    return window.layoutAndShow(450, 200) ? std::optional(ranges) : std::nullopt;
}

class eTemperatureWizard : public ePropertyWindow {
public:
    eTemperatureWizard(wxWindow* parent, const eParamBlock& node)
        : ePropertyWindow(parent, node.windowName, [this] { return rows(); }), m_node(node) {}

private:
    PropertyRows rows() {
        const auto choose = [this](int entry) {
            m_sensor.choose(entry, m_list);
            m_edited = false;
        };
        const int shown = m_edited ? -1 : m_sensor.preset;
        PropertyRows rows{choiceRow(presetLabel, {shown, choose}, choicesOf(m_list, &eTemperatureCal::name))};
        addTableRow(rows, m_node, m_sensor.table, temperatureTables);
        rows.push_back(
            numberRow("Rx value (pullup) [Ohm]", m_sensor.pullUpOhms, {.minimum = 100, .maximum = 20000})
                .tinted(Tints::violet));
        for (int i = 0; auto& [celsius, ohms] : m_sensor.points) {
            rows.push_back(
                pointRow(L"Temperature point %1d [°C]", i, celsius, {.minimum = -40, .maximum = 120}));
            rows.push_back(
                pointRow("Sensor R %1d [Ohm]", i++, ohms, {.minimum = 50, .maximum = 131070, .step = 2}));
        }
        return rows;
    }

    ePropertyItem pointRow(const wxString& label, int point, int& value, const NumberRules& rules) {
        const auto store = [this, &value](int entered) {
            value = entered;
            m_edited = true;
        };
        return numberRow(wxString::Format(label, point), {value, store}, rules).tinted(pointTints[point]);
    }

    void onOk() override {
        const auto table = findSensorTable(mainMemoryMap(), m_node, temperatureTables[m_sensor.table]);
        if (showFailure(this, table)) return;
        const auto ranges = askRanges(this);
        if (!ranges) return;
        const SteinhartHartCoefficients curve = steinhartHartCoefficients(m_sensor.points);
        if (!curve.describesNtc())
            return showErrorWindow(
                this, "Error!",
                "Calculator is for NTC sensors only.\nCannot generate sensor calibration.\n"
                "Please check entered values!\n" +
                    curve.toText());
        const auto columns = buildTemperatureTable(curve, *table, float(m_sensor.pullUpOhms), *ranges);
        if (showFailure(this, columns)) return;
        showFailure(this, applyTemperatureSensor(mainMemoryMap(), m_node, *table, m_sensor, *columns));
        ePropertyWindow::onOk();
    }

    const eParamBlock& m_node;
    std::span<const eTemperatureCal> m_list = calibrationManager().temperatureSensors;
    TemperatureSensor m_sensor = TemperatureSensor::remembered(mainMemoryMap(), m_node, m_list);
    bool m_edited = false; ///< the points are no longer the preset's
};

} // namespace

void showInjectorsWizard(wxWindow* parent, const eParamBlock& node) {
    showCurveWizard(parent, node, injectorsWizard);
}

void showCoilsWizard(wxWindow* parent, const eParamBlock& node) {
    showCurveWizard(parent, node, coilsWizard);
}

void showPressureWizard(wxWindow* parent, const eParamBlock& node) {
    ePressureWizard(parent, node).layoutAndShow(wizardWidth, 160);
}

void showTemperatureWizard(wxWindow* parent, const eParamBlock& node) {
    eTemperatureWizard(parent, node).layoutAndShow(wizardWidth, 200);
}
