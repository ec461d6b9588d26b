/*
 * Holds the pins of inputs and outputs for two kinds of unit and puts the right ones into labels.
 * EcuPin::name picks between the two, and both hasInput and the label functions rely on it, so the
 * result depends on the unit that is set when they are called.
 */
#include "Application/parameters/ecuPins.h"

#include "Application/parameters/channelCatalogue.h"
#include "Foundation/helpers/runMode.h"

namespace {

constexpr EcuPin inputs[] = {
    {"CLT input", "B5", "B4", "Coolant temperature sensor (CLT)"},
    {"IAT input", "B32", "B21", "Intake air temperature sensor (IAT)"},
    {"TPS", "B18", "B12"},
    {"Analog input 1", "B31", "B20"},
    {"Analog input 2", "B4", "B3"},
    {"Analog input 3", "B17", "B11"},
    {"Analog input 4", "B30", "B19"},
    {"Analog input 5", "B35", ""},
    {"Analog input 6", "B37", ""},
    {"Switch 1", "B10", ""},
    {"Switch 2", "B23", ""},
    {"Switch 3", "B36", ""},
};

// outputLabels reads this table and ecuOutputs() with the same index, so both must keep the same
// order.
constexpr EcuPin outputs[] = {
    {"Injector 1", "G7", "G7", "5A"},
    {"Injector 2", "G15", "G15", "5A"},
    {"Injector 3", "G23", "G23", "5A"},
    {"Injector 4", "G6", "G6", "5A"},
    {"Injector 5", "G14", "G14", "5A"},
    {"Injector 6", "G22", "G22", "5A"},
    {"Aux 1", "G21", "G21", "5A"},
    {"Aux 2", "G13", "G13", "5A"},
    {"Aux 3", "G5", "G5", "5A"},
    {"Aux 4", "G20", "G20", "5A"},
    {"Aux 5", "G12", "G12", "5A"},
    {"Aux 6", "G4", "G4", "5A"},
    {"HBRIDGE1 A", "G2", "G2", "6A"},
    {"HBRIDGE1 B", "G10", "G10", "6A"},
    {"HBRIDGE2 A", "G3", "G3", "6A"},
    {"HBRIDGE2 B", "G11", "G11", "6A"},
    {"Ignition output 1", "G8", "G8", "15A"},
    {"Ignition output 2", "G16", "G16", "15A"},
    {"Ignition output 3", "G9", "G9", "15A"},
    {"Ignition output 4", "B14", "B16", "15A"},
    {"Ignition output 5", "B1", "B8", "15A"},
    {"Ignition output 6", "G1", "G1", "15A"},
};

} // namespace

wxString EcuPin::name() const {
    return isVetrano() ? vetrano : nerox;
}

std::span<const EcuPin> inputPins() {
    return inputs;
}

// A channel that the table lacks, such as "CAM #2 input", counts as present; a listed one does not
// if its pin is empty.
bool hasInput(const wxString& channel) {
    for (const EcuPin& pin : inputs)
        if (channel == pin.channel) return !pin.name().empty();
    return true;
}

std::span<const EcuPin> outputPins() {
    return outputs;
}

// Turns "Analog input 1 (B31)" into "Analog input 1 (B20)" on the unit with the other pins. The
// bracket in the test keeps a channel from matching a longer name that begins like it, and labels
// of unknown channels come back unchanged.
wxString labelWithOwnPin(wxString label) {
    for (const auto pins : {inputPins(), outputPins()})
        for (const EcuPin& pin : pins)
            if (label.StartsWith(wxString(pin.channel) + " ("))
                label.Replace(wxString(pin.nerox) + ")", pin.name() + ")");
    return label;
}

std::vector<wxString> outputLabels(const wxString& none) {
    // The index is the output's code, and numbers that no output has keep the text none. Codes
    // must stay below 23, the 22 outputs and one more. An entry reads "Injector 1 (5A, G7)".
    std::vector<wxString> labels(std::size(outputs) + 1, none);
    for (std::size_t i = 0; i < std::size(outputs); ++i)
        labels[ecuOutputs()[i].code] =
            wxString::Format("%s (%s, %s)", outputs[i].channel, outputs[i].info, outputs[i].name());
    return labels;
}
