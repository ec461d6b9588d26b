/*
 * Shows the wizards for injectors, coils, pressure sensors and temperature sensors, which turn a
 * listed part or entered points into settings and tables of the ECU. Injectors and coils share
 * showCurveWizard(), where a CurveWizard tells them apart; the two sensor wizards derive from
 * SensorWizard and edit its m_sensor. Rows are built from the current state, and their callbacks
 * change only that state. The memory map is written after OK: by showCurveWizard() through
 * changeWithConsent(), by the sensor wizards in onOk().
 */
#include "UI/wizards/sensorWizards.h"

#include "Application/configTree/treeNodes.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/dependentSettings.h"
#include "Application/tables/cellText.h"
#include "Application/wizards/batteryCurves.h"
#include "Application/wizards/pressureTable.h"
#include "Application/wizards/temperatureSensor.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/changeConsent.h"
#include "UI/framework/errorWindow.h"
#include "UI/framework/messageBoxes.h"
#include "UI/properties/propertyWindow.h"

namespace {

/// The rows of a sensor's first, second and third point.
constexpr Rgb pointTints[] = {Tints::sky, Tints::lime, Tints::salmon};

/// The names of parts are long.
constexpr int wizardWidth = 560;

// The lambdas share the locals of this function as the state of the window, and the change is made
// from them once the window has closed with OK.
void showCurveWizard(wxWindow* parent, const eParamBlock& node, const CurveWizard& wizard) {
    const std::vector<BatteryCurve>& list = calibrationManager().*wizard.list;
    const int inUse = findBatteryCurve(mainMemoryMap(), node, wizard, calibrationManager());
    // Null when the node names no such variable. The window then offers the list without rows for
    // a setting.
    const eMemoryMapEntry* const setting = mainMemoryMap().getVariable(ifDefined(node.wndParam3));
    const int present = setting ? setting->getRawValue() : 0;
    // The raw setting that a part brings. No entry, or a part without a setting of its own, yields
    // the present one, so a difference from `present` means a real change.
    const auto settingOf = [&](int entry) {
        return entry == noEntry ? present
                                : settingOfPart(list[entry], wizard, mainMemoryMap()).value_or(present);
    };
    int preset = inUse;
    // When the ECU holds another coil type than the listed coil calls for, a separate igniter is
    // assumed. With no listed coil in use the two are equal, and the switch starts off.
    bool hasIgniter = wizard.isOfCoils && settingOf(inUse) != present;
    bool takesSetting = false;
    // Going back to the injector in use clears takesSetting, so its present flow stays. A coil
    // brings its type with it whenever it is chosen.
    const auto choose = [&](int chosen) {
        preset = chosen;
        takesSetting = wizard.isOfCoils || chosen != inUse; // people measure the flow of theirs
    };
    // Marks the setting as taken, so that OK has an effect even when the coil itself stays the
    // same.
    const auto drive = [&](bool byIgniter) {
        hasIgniter = byIgniter;
        takesSetting = true;
    };
    const auto describe = [&] {
        PropertyRows rows{
            choiceRow(wizard.listLabel, {preset, choose}, choicesOf(list, &BatteryCurve::name))};
        if (preset != noEntry && list[preset].name.Contains("low impedance"))
            rows.push_back(noteRow(localizedText(Text::lowImpedanceInjector)));
        if (!setting) return rows;
        const int next = settingOf(preset);
        if (wizard.isOfCoils) {
            // A coil that is itself of the amplified type gets no switch. For others the switch
            // decides which type is shown below: amplified when on, the coil's own when off.
            if (preset != noEntry && next != amplifiedCoil)
                rows.push_back(switchRow("With a separate igniter", {hasIgniter, drive}));
            rows.push_back(infoRow("Coil type", setting->getValueText(hasIgniter ? amplifiedCoil : next)));
            return rows;
        }
        const auto flowText = [&](int flow) {
            return wxString::Format("%d ", flow) + parameterUnit(*setting, mainMemoryMap());
        };
        rows.push_back(infoRow("Present injector flow", flowText(present)));
        // Without a flow in the list there is nothing to compare or take.
        if (preset == noEntry || !list[preset].setting) return rows;
        rows.push_back(infoRow("Flow of this injector", flowText(next)));
        // Offered only for a flow that differs. If the present flow is 440 and the listed one 550,
        // the user can take the curves and still keep 440.
        if (next != present) rows.push_back(switchRow("Take this flow", takesSetting));
        return rows;
    };
    ePropertyWindow window(parent, node.windowName, describe);
    // Nothing is written after Cancel, nor when the part in use was kept and no setting is to be
    // taken.
    if (!window.layoutAndShow(wizardWidth, 220) || (preset == inUse && !takesSetting)) return;
    const auto sent = changeWithConsent(
        parent,
        [&](eMemoryMap& map) {
            return applyBatteryCurve(map, node, wizard, calibrationManager(), preset, takesSetting,
                                     hasIgniter);
        },
        ChangeSource::wizard);
    // Empty when the change was not made, in which case there is no outcome to show.
    if (sent) showFailure(parent, *sent);
}

/// A metric number that the user reads and enters in his units, with the unit behind its label.
ePropertyItem measuredRow(const wxString& label, const wxString& metricUnit, const Bound<double>& number,
                          NumberRules rules) {
    // Serves only to convert between the metric unit and that of the user. The limits are
    // converted as well: a maximum of 120 °C becomes 248 for a user who reads °F. Step and
    // decimals stay as given and so count in the displayed unit.
    eMemoryMapEntry measure;
    measure.setUnit(metricUnit);
    rules.minimum = measure.toDisplayUnits(float(rules.minimum));
    rules.maximum = measure.toDisplayUnits(float(rules.maximum));
    // Copies both the converter and the store, since the row calls this long after measuredRow()
    // has returned and `number` is gone.
    const auto store = [=, store = number.store](double entered) {
        store(measure.fromDisplayUnits(float(entered)));
    };
    return numberRow(label + " [" + measure.getUnitText() + "]",
                     {double{measure.toDisplayUnits(float(number.value))}, store}, rules);
}

/// As the table of the MAP sensor shows it.
wxString mapPressure(float bar) {
    const eMemoryMapTblEntry& table = *mainMemoryMap().getTable("mapSensorCal");
    // The factor turns bar into kPa: 1.5 bar goes in as 150.
    return cellText(table, table.toDisplayUnits(100 * bar)) + " " + table.getUnitText();
}

/// What the wizards of sensors share: a sensor of the list or one of the user's own, and the table that it is
/// for. Until the user has chosen or entered one it is the table's own.
template <typename Sensor, typename Known>
class SensorWizard : public ePropertyWindow {
protected:
    // The row builder calls a virtual method and reads members that are initialised later, so it
    // may run only once the derived wizard is complete.
    SensorWizard(wxWindow* parent, const eParamBlock& node, std::span<const Known> list)
        : ePropertyWindow(parent, node.windowName, [this] { return rows(); }), m_node(node), m_list(list) {}

    virtual PropertyRows rows() = 0;

    PropertyRows choices(const ePropertyEnumList& sensors, std::span<const SensorTableChoice> tables) {
        const auto choose = [this](int entry) {
            m_sensor.choose(entry, m_list);
            m_edited = true;
        };
        PropertyRows rows{choiceRow("Predefined sensors", {m_sensor.preset, choose}, sensors)};
        // Before any edit, another table means reading the sensor that this table holds. After an
        // edit, the entries are kept and only their destination changes.
        const auto chooseTable = [this](int table) {
            if (m_edited)
                m_sensor.table = table;
            else
                m_sensor = Sensor::inUse(mainMemoryMap(), m_node, m_list, table);
        };
        if (isGenericWizard(m_node))
            rows.push_back(choiceRow("Sensor cal. table", {m_sensor.table, chooseTable},
                                     choicesOf(tables, &SensorTableChoice::label))
                               .tinted(Tints::turquoise));
        return rows;
    }

    /// A number that makes the sensor the user's own.
    template <typename Number>
    Bound<double> point(Number& number) {
        // Writes through a reference, so `number` must live as long as the rows; callers pass
        // parts of m_sensor. Changing a single value of a listed sensor is enough to make it user
        // defined.
        return {number, [this, &number](Number entered) {
                    number = entered;
                    m_sensor.preset = Sensor::userDefined;
                    m_edited = true;
                }};
    }

    const eParamBlock& m_node;
    std::span<const Known> m_list;
    // Reads m_node and m_list, which therefore have to be declared before it.
    Sensor m_sensor = Sensor::inUse(mainMemoryMap(), m_node, m_list);
    // Set by a choice of sensor or an entered number, not by a choice of table. onOk() uses it to
    // tell whether there is something new to write.
    bool m_edited = false;
};

class ePressureWizard : public SensorWizard<PressureSensor, ePressureCal> {
public:
    ePressureWizard(wxWindow* parent, const eParamBlock& node)
        : SensorWizard(parent, node, calibrationManager().pressureSensors) {}

private:
    PropertyRows rows() override {
        ePropertyEnumList sensors = choicesOf(m_list, &ePressureCal::name);
        sensors.push_back({"User defined", PressureSensor::userDefined});
        PropertyRows rows = choices(sensors, pressureTables);
        for (int i = 0; i < 2; ++i) {
            rows.push_back(measuredRow(wxString::Format("Voltage %1d", i), "V", point(m_sensor.volts[i]),
                                       {.maximum = 5, .step = 0.01})
                               .tinted(pointTints[i]));
            rows.push_back(measuredRow(wxString::Format("Pressure %1d", i), "bar", point(m_sensor.bar[i]),
                                       {.maximum = 100, .step = 0.1})
                               .tinted(pointTints[i]));
        }
        return rows;
    }

    // Checks come before the write, and each failed one leaves the window open for correction.
    // Without an edit it closes and writes nothing.
    void onOk() override {
        if (!m_edited) return ePropertyWindow::onOk();
        if (!m_sensor.isLine()) return showError(this, Text::sensorPointsNoLine);
        // The user-defined preset is ruled out first, as it is no index into m_list. A listed
        // sensor that does not suit the table is refused, and the message gives both its points in
        // the units of the MAP table.
        if (m_sensor.preset != PressureSensor::userDefined &&
            !mayMeasure(m_list[m_sensor.preset], pressureTables[m_sensor.table]))
            return showError(this, localizedText(Text::absoluteSensorIsForMap, mapPressure(m_sensor.bar[0]),
                                                 m_sensor.volts[0], mapPressure(m_sensor.bar[1]),
                                                 m_sensor.volts[1]));
        const auto table = findSensorTable(mainMemoryMap(), m_node, pressureTables[m_sensor.table]);
        if (showFailure(this, table)) return;
        // The window closes after this even if the write failed; the user has then seen the
        // message.
        showFailure(this, applyPressureSensor(mainMemoryMap(), m_node, *table, m_sensor));
        ePropertyWindow::onOk();
    }
};

// Works on its own copy of the ranges, so Cancel leaves those of the caller as they were and
// returns nothing.
std::optional<ThermistorRanges> askRanges(wxWindow* parent, ThermistorRanges ranges) {
    const NumberRules volts{.minimum = 0.019, .maximum = 5, .step = 0.01, .decimals = 3};
    const NumberRules celsius{.minimum = -50, .maximum = 300, .decimals = 1};
    ePropertyWindow window(parent, localizedText(Text::rangesTitle), [&] {
        return PropertyRows{
            numberRow("Sensor voltage min", ranges.lowestVolts, volts).tinted(pointTints[0]),
            numberRow("Sensor voltage max", ranges.highestVolts, volts).tinted(pointTints[0]),
            measuredRow("Temperature min", L"°C", ranges.lowestCelsius, celsius).tinted(pointTints[1]),
            measuredRow("Temperature max", L"°C", ranges.highestCelsius, celsius).tinted(pointTints[1])};
    });
    return window.layoutAndShow(450, 200) ? std::optional(ranges) : std::nullopt;
}

class eTemperatureWizard : public SensorWizard<TemperatureSensor, eTemperatureCal> {
public:
    eTemperatureWizard(wxWindow* parent, const eParamBlock& node)
        : SensorWizard(parent, node, calibrationManager().temperatureSensors) {}

private:
    PropertyRows rows() override {
        PropertyRows rows = choices(choicesOf(m_list, &eTemperatureCal::name), temperatureTables);
        // Goes through takePullUp() because the sensor needs the table for it. If the table is not
        // found, the entered number is dropped and the old pull-up stays.
        const auto takePullUp = [this](int ohms) {
            if (const auto table = findTable()) m_sensor.takePullUp(ohms, *table);
            m_edited = true;
        };
        rows.push_back(numberRow("Rx value (pullup) [Ohm]", {m_sensor.pullUpOhms, takePullUp},
                                 {.minimum = TemperatureSensor::lowestPullUp,
                                  .maximum = TemperatureSensor::highestPullUp})
                           .tinted(Tints::violet));
        // Bound by reference, so that point() stores into m_sensor and not into a copy. pointTints
        // has three colours, which limits this to three points.
        for (int i = 0; auto& [celsius, ohms] : m_sensor.points) {
            rows.push_back(measuredRow(wxString::Format("Temperature point %1d", i), L"°C", point(celsius),
                                       {.minimum = -40, .maximum = 120, .decimals = 1})
                               .tinted(pointTints[i]));
            rows.push_back(numberRow(wxString::Format("Sensor R %1d [Ohm]", i), point(ohms),
                                     {.minimum = 50, .maximum = 131070, .step = 2, .decimals = 0})
                               .tinted(pointTints[i]));
            ++i;
        }
        return rows;
    }

    // Looked up at each call, because the user can change m_sensor.table at any time.
    Result<SensorTable> findTable() const {
        return findSensorTable(mainMemoryMap(), m_node, temperatureTables[m_sensor.table]);
    }

    void onOk() override {
        const auto table = findTable();
        if (showFailure(this, table)) return;
        // True when the user changed nothing and the table already holds this sensor. Only then
        // can OK end without a write after the ranges have been asked.
        const bool isThere = !m_edited && m_sensor.isIn(*table);
        // The table holds something else and the user has entered nothing, so replacing it needs
        // his word. If he declines, the window closes with the table untouched. After an edit this
        // question is skipped.
        if (!m_edited && !isThere && !confirm(this, {.text = Text::askReplaceSensorTable}))
            return ePropertyWindow::onOk();
        const ThermistorRanges proposed = usualRanges(*table);
        const auto ranges = askRanges(this, proposed);
        // Cancel in the window of the ranges leads back to the wizard, with its entries kept.
        if (!ranges) return;
        // Same sensor and same ranges would only write what is there. Changed ranges alone are
        // enough to build the table again.
        if (isThere && *ranges == proposed) return ePropertyWindow::onOk();
        const SteinhartHartCoefficients curve = steinhartHartCoefficients(m_sensor.points);
        // The resistance of an NTC sensor falls as it warms: 2500 Ohm at 20 °C and 300 Ohm at 80
        // °C can pass, the reverse cannot. The wizard stays open, so the points can be corrected.
        if (!curve.describesNtc())
            return showErrorWindow(
                this, "Error!",
                "Calculator is for NTC sensors only.\nCannot generate sensor calibration.\n"
                "Please check entered values!\n" +
                    curve.toText());
        // The whole table is computed before anything is written, so a failure here leaves the map
        // as it was.
        const auto columns = buildTemperatureTable(curve, *table, float(m_sensor.pullUpOhms), *ranges);
        if (showFailure(this, columns)) return;
        showFailure(this, applyTemperatureSensor(mainMemoryMap(), m_node, *table, m_sensor, *columns));
        ePropertyWindow::onOk();
    }
};

} // namespace

void showInjectorsWizard(wxWindow* parent, const eParamBlock& node) {
    showCurveWizard(parent, node, injectorsWizard);
}

void showCoilsWizard(wxWindow* parent, const eParamBlock& node) {
    showCurveWizard(parent, node, coilsWizard);
}

void showPressureWizard(wxWindow* parent, const eParamBlock& node) {
    // The wizard lives until layoutAndShow() returns. Its result is not needed, since onOk() has
    // done the writing by then.
    ePressureWizard(parent, node).layoutAndShow(wizardWidth, 160);
}

void showTemperatureWizard(wxWindow* parent, const eParamBlock& node) {
    eTemperatureWizard(parent, node).layoutAndShow(wizardWidth, 200);
}
