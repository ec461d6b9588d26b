/*
 * Sample windows for the property tests, with rows built afresh from plain values whenever the
 * page asks for them. The dialog writes its edits straight to the caller's settings and on OK also
 * notes the voltage it applied. The sheet shows a vector of numbers as switches, lists and number
 * rows in turn, and follows the vector at the next rebuild. Both keep references, so settings and
 * vector must outlive their window.
 */
#pragma once

#include "UI/childWindows/childFrame.h"
#include "UI/properties/propertyWindow.h"

/// A dialog whose rows follow each other: a choice fills the points below it, an edited point makes the
/// choice "User defined", and some rows are there only for one kind of sensor.
struct SensorSettings {
    int preset = 0; ///< 255 is "User defined"
    double voltage = 0.5;
    double pressure = 0;
    bool filtered = false;
    int filterTime = 20;
    wxString name = "Oil pressure";
};

class SensorDialog : public ePropertyWindow {
public:
    // The base gets the function for the rows before m_settings is bound, so it may not call it
    // while it is being constructed.
    SensorDialog(wxWindow* parent, SensorSettings& settings)
        : ePropertyWindow(parent, "Pressure sensor", [this] { return rows(); }), m_settings(settings) {}

    // Stays -1 until an OK has gone through.
    int appliedVoltage = -1; ///< in millivolts

private:
    PropertyRows rows() {
        // Pairs a point with a setter that also switches the choice to "User defined". The setter
        // refers to the point in the settings, not to a copy.
        const auto edited = [this](double& point) {
            return Bound<double>{point, [this, &point](double value) {
                                     point = value;
                                     m_settings.preset = 255;
                                 }};
        };
        PropertyRows rows{
            choiceRow("Predefined sensors", {m_settings.preset, [this](int preset) { usePreset(preset); }},
                      {{"5 bar", 0}, {"10 bar", 1}, {"User defined", 255}}),
            numberRow("Voltage", edited(m_settings.voltage), {.maximum = 5, .step = 0.01, .units = "V"})
                .tinted({226, 247, 254}),
            numberRow("Pressure", edited(m_settings.pressure), {.step = 0.1, .units = "bar"})
                .tinted({226, 247, 254}),
            textRow("Name", m_settings.name, 16),
            switchRow("Filter", m_settings.filtered),
        };
        if (m_settings.filtered)
            rows.push_back(numberRow("Filter time", m_settings.filterTime, {.maximum = 500, .units = "ms"}));
        return rows;
    }

    void usePreset(int preset) {
        m_settings.preset = preset;
        // Preset 0 gives 0.5 V and preset 1 gives 1.5 V; "User defined" leaves the points alone.
        // Writing directly here avoids the setter that would put the preset back to 255.
        if (preset != 255) m_settings.voltage = 0.5 + preset;
    }

    void onOk() override {
        // At 0 volts OK does nothing: the base is not called and the window stays open.
        if (m_settings.voltage == 0) return;
        appliedVoltage = static_cast<int>(m_settings.voltage * 1000);
        ePropertyWindow::onOk();
    }

    SensorSettings& m_settings;
};

/// A child window with many parameters of all kinds, as those of the configuration.
class ParameterSheet : public eChildFrame {
public:
    ParameterSheet(MdiArea& area, std::vector<double>& values)
        : eChildFrame(area, {.title = "Parameters", .size = {360, 500}}), m_values(values) {
        // The page is created before m_values is bound, so its rows are first read here, where
        // both are ready.
        rebuild();
    }
    void rebuild() override { page->refresh(); }
    void applyColourScheme() override { page->applyColourScheme(); }

    PropertyPage* const page = new PropertyPage(this, [this] { return rows(); });

private:
    PropertyRows rows() {
        PropertyRows rows{categoryRow("Parameters")};
        for (std::size_t i = 0; i < m_values.size(); ++i)
            rows.push_back(
                row(wxString::Format("Parameter %zu", i), m_values[i], i % 4).tinted(tints[i / 4 % 3]));
        return rows;
    }

    // The setters keep a reference to the element, so the vector must not move its contents while
    // these rows are in use.
    static ePropertyItem row(const wxString& label, double& value, std::size_t kind) {
        switch (kind) {
        case 0:
            return switchRow(label, {value != 0, [&value](bool on) { value = on; }});
        case 1:
            return choiceRow(label, {static_cast<int>(value), [&value](int choice) { value = choice; }},
                             inputs());
        default:
            return numberRow(label, value, {.maximum = 1000, .step = 0.1, .units = "kPa"});
        }
    }

    static ePropertyEnumList inputs() {
        ePropertyEnumList inputs{{"Unassigned", 0}};
        // Entry and value are the same number, from 0 for "Unassigned" up to 40.
        for (int i = 1; i <= 40; ++i)
            inputs.push_back({wxString::Format("Analog input %d", i), i});
        return inputs;
    }

    static constexpr Rgb tints[] = {{255, 255, 255}, {226, 247, 254}, {254, 226, 252}};
    std::vector<double>& m_values;
};
