#include "Application/parameters/listChoices.h"

#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/channelCatalogue.h"
#include "Application/userLogic/userFunctions.h"
#include "Foundation/helpers/runMode.h"

namespace {

/// Labels that name a connector pin. The older edition has another connector.
struct PinLabel {
    const char* label;
    const char* onVetrano;
};
constexpr PinLabel pinLabels[] = {
    {"Ignition output 4 (15A, B14)", "Ignition output 4 (15A, B16)"},
    {"Ignition output 5 (15A, B1)", "Ignition output 5 (15A, B8)"},
    {"Analog input 1 (B31)", "Analog input 1 (B20)"},
    {"Analog input 2 (B4)", "Analog input 2 (B3)"},
    {"Analog input 3 (B17)", "Analog input 3 (B11)"},
    {"Analog input 4 (B30)", "Analog input 4 (B19)"},
};

wxString editionPinLabel(const wxString& label) {
    if (isVetrano())
        for (const PinLabel& row : pinLabels)
            if (label == row.label) return row.onVetrano;
    return label;
}

} // namespace

std::vector<ListChoice> listChoices(const eMemoryMapEntry& variable, eMemoryMap& map) {
    const eUserFunctions functions(map);
    const bool namesChannels = selectsOutput(variable) || selectsInput(variable);
    std::vector<ListChoice> choices;
    for (const ValueListItem& item : variable.values.items) {
        if (!item.isAvailable() || item.is8HP) continue;
        wxString label = editionPinLabel(item.text());
        const int function = label.StartsWith("Fn ") ? functionIndexFromName(label) : -1;
        if (function >= 0 && function < eUserFunctionsTable::functionCount)
            label = functions.functionLabel(function);
        if (namesChannels) label = map.userNames.labelWithUserName(label, eUserNames::LabelStyle::nameFirst);
        choices.push_back({label, item.value});
    }
    return choices;
}
