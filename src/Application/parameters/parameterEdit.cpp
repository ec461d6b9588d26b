/*
 * Carries out what the user does on a page of settings: one edited row, or the whole page back to
 * defaults. An entered number is limited, checked against the page's rules and only then stored
 * and sent within `editMap`; a text skips these checks. The result holds either a refusal, with
 * the map untouched, or the outcome of sending together with notices for the user.
 */
#include "Application/parameters/parameterEdit.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/dependentSettings.h"
#include "Application/parameters/parameterRules.h"
#include "Foundation/texts/textNames.h"

#include <wx/log.h>

#include <algorithm>

namespace {

struct SafetyNotice {
    const char* variable;
    Text text;
    Text caption;

    ParameterNotice notice() const { return {localizedText(text), localizedText(caption)}; }
};
constexpr SafetyNotice dangerousFunctions[] = {
    {"cruiseControlEnable", Text::cruiseControlWarning, Text::cruiseControlWarningTitle},
    {"etcEnable", Text::dbwWarning, Text::dbwWarningTitle},
    {"highPrecisionTrigger", Text::highPrecisionTriggerWarning, Text::warningExclaimed},
};

/// The raw number that comes next to what the user entered, within the variable's limits.
int rawFor(const eMemoryMapEntry& variable, double entered) {
    // Other types, such as lists, come as raw numbers already and have no display limits to keep.
    if (variable.getType() != "value") return static_cast<int>(entered);
    const double lowest = variable.getMinDisplay();
    // The lower limit is applied last, so it wins if the two should ever cross.
    const double limited = std::max(std::min(entered, double{variable.getMaxDisplay()}), lowest);
    return variable.toRaw(variable.fromDisplayUnits(static_cast<float>(limited)));
}

} // namespace

ParameterChange editParameter(const eParamBlock& page, const eParamBlockItem& row,
                              const ParameterValue& value, eMemoryMap& map) {
    ParameterChange change;
    eMemoryMapEntry* variable = map.getVariable(row.variable);
    if (!variable) {
        wxLogStatus("%s variable not found !!!", row.variable);
        return change;
    }

    const wxString* text = std::get_if<wxString>(&value);
    // Starts as the present torque, so that the comparison at the end also notices when an edit of
    // another setting has lowered it.
    int raw = 0, wantedTorque = map.getRawValueByName("dsgMDNorm");
    if (!text) {
        raw = rawFor(*variable, std::get<double>(value));
        if (variable->name == "dsgMDNorm") {
            wantedTorque = raw;
            // Limited before the veto, so that the rules judge the number that would be stored. If
            // 500 is asked for and 400 is possible, 400 is stored, `wantedTorque` stays 500 and
            // the user gets the notice.
            raw = std::min(raw, largestGearboxTorque(map));
        }
        // A refusal has to leave before `editMap`, as nothing has been changed or sent up to here.
        change.refusal = findVeto(page, row, raw, map);
        if (!change.refusal.empty()) return change;
        for (const SafetyNotice& function : dangerousFunctions)
            if (variable->name == function.variable && raw != 0) change.notices.push_back(function.notice());
    }

    change.sent = editMap(map, "Change value of " + page.windowName + "/" + row.name, [&](EcuSender& ecu) {
        if (text)
            variable->setStringValue(*text);
        else
            variable->setRawValue(raw);
        // `sendVariable` gets no value, only the variable, so the new value must be in it by now.
        ecu.sendVariable(*variable);
        ecu.finishWithInitMask(map.initMaskOf(*variable));
    });
    if (map.getRawValueByName("dsgMDNorm") < wantedTorque)
        change.notices.push_back({localizedText(Text::mqbTorqueLimited), localizedText(Text::message)});
    return change;
}

Result<void> restoreParameterDefaults(const eParamBlock& page, eMemoryMap& map) {
    // The page is one edit under one name, not one for each row. Rows whose variable the map lacks
    // are skipped.
    return editMap(map, "Restore to defaults " + page.windowName, [&](EcuSender& ecu) {
        for (const eParamBlockItem& row : page.params)
            if (eMemoryMapEntry* const variable = map.getVariable(row.variable)) {
                variable->setDefault();
                ecu.sendVariable(*variable);
            }
    });
}

// Looks at the values as they stand, whoever set them, and keys each notice by its variable, so
// that a caller can tell which function it is about.
std::map<wxString, ParameterNotice> safetyNotices(const eMemoryMap& map) {
    std::map<wxString, ParameterNotice> notices;
    for (const SafetyNotice& function : dangerousFunctions)
        if (map.getRawValueByName(ifDefined(function.variable)) != 0)
            notices.emplace(function.variable, function.notice());
    return notices;
}
