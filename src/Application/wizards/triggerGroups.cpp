/*
 * Moves chosen groups of engine settings from a preset map into the project's map and on to the
 * ECU, compares two maps group by group, and words the result for the user. One constant table,
 * indexed by `TriggerGroup`, tells which variables and curves make up a group and where the user
 * finds them; copying, comparison and the list of places all read it. The summary takes firing
 * order and outputs from the map as it is at that moment, so it shows the new wiring only when
 * composed after the copying.
 */
#include "Application/wizards/triggerGroups.h"

#include "Application/memoryMap/ecuSender.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/ecuPins.h"
#include "Application/tables/axisRules.h"
#include "Application/tables/tableSnapshot.h"
#include "Foundation/texts/textNames.h"

#include <wx/arrstr.h>

#include <algorithm>
#include <set>

namespace {

struct GroupRow {
    const char* label;
    const char* symbols; ///< variables and tables of one row, between blanks
    const char* places;  ///< where the user finds them
};

// The rows stand in the order of `TriggerGroup`, which is their index. The literals of one row
// join into a single string, so each piece but the last needs its blank at the end, or two names
// would run together.
constexpr GroupRow groupRows[triggerGroupCount] = {
    {"Apply to primary trigger",
     "primTrigSensorType primTrigAdaptive primTrigPullup primTrigInputFilter primTrigerType primTrigEdge "
     "numTeeth firstTriggerTooth triggerAngle gapDetectionScaleCranking ignSyncCrankWithCam ignCAMToothMin "
     "ignCAMToothMax primTrigInputDelay",
     "-Ignition/Triggers/Primary trigger\n"
     "-Sensor and inputs/Digital inputs/Primary trigger\n"},
    {"Apply to secondary trigger",
     "secTrigSensorType secTrigPullup secTrigInputFilter secTrigerPattern secTrigerEdge disableCamSyncOver "
     "nissanCamSyncWindowWidth camLongerFactor camShorterFactor cam1ToothMin cam1ToothMax "
     "secTriggerSensitivity camSequenceInRange1Min camSequenceInRange1Max camSequenceInRange2Min "
     "camSequenceInRange2Max",
     "-Ignition/Triggers/Secondary trigger\n"
     "-Sensor and inputs/Digital inputs/CAM #1\n"
     "-Sensor and inputs/Digital inputs/CAM #1 sensitivity table\n"},
    {"Apply to CAM#2 trigger",
     "cam2SensorType cam2Pullup cam2InputFilter cam2Pattern cam2Edge cam2ToothRangeMin cam2ToothRangeMax "
     "cam2Sensitivity",
     "-Ignition/Triggers/CAM #2\n"
     "-Sensor and inputs/Digital inputs/CAM #2\n"
     "-Sensor and inputs/Digital inputs/CAM #2 sensitivity table\n"},
    {"Apply to firing order",
     "numCylinders firingOrder1 firingOrder2 firingOrder3 firingOrder4 firingOrder5 firingOrder6 "
     "firingOrder7 firingOrder8 ignInvertPhase",
     "-Ignition/Firing order\n"},
    {"Apply to ignition outputs",
     "sparkDistribution ignOutputsMode ignCyl1 ignCyl2 ignCyl3 ignCyl4 ignCyl5 ignCyl6 ignCyl7 ignCyl8",
     "-Ignition/Coils/Ignition outputs\n"},
    {"Apply to injector phase",
     "injAngleCtrl injCyl1 injCyl2 injCyl3 injCyl4 injCyl5 injCyl6 injCyl7 injCyl8 fireInjectorTwicePerCycle",
     "-Fueling/Injectors/Injectors phase\n"},
    {"Apply to coil dwell time", "dwellTime", "-Ignition/Coils/Coil dwell table\n"},
    {"Apply to VVTi CAMs offsets", "vvtCam1TriggerOffset vvtCam2TriggerOffset",
     "-VVTi/CAM#1/Parameters/CAM offset\n"
     "-VVTi/CAM#2/Parameters/CAM offset\n"},
};

using GroupOrder = std::array<TriggerGroup, triggerGroupCount>;
// Both orders have to list each group once. A group that is left out here would be passed over
// without a message, and a list that is too short is filled up with 0, which is
// `primaryTriggerGroup`.
constexpr GroupOrder sendingOrder = {primaryTriggerGroup, secondaryTriggerGroup, secondCamGroup,
                                     firingOrderGroup,    ignitionOutputsGroup,  injectorPhaseGroup,
                                     camOffsetsGroup,     coilDwellGroup};
constexpr GroupOrder summaryOrder = {primaryTriggerGroup, secondaryTriggerGroup, secondCamGroup,
                                     firingOrderGroup,    ignitionOutputsGroup,  coilDwellGroup,
                                     injectorPhaseGroup,  camOffsetsGroup};

// The rows above name cylinders 1 to 8, so a larger `numCylinders` must not lead to names such as
// "firingOrder9".
constexpr int mostCylinders = 8;

/// The tables are curves, each over an axis that it may share with others.
void copySymbol(const wxString& name, eMemoryMap& preset, eMemoryMap& map, const eConfigTreeStructure& tree,
                EcuSender& ecu) {
    // A name is looked up as a variable first and then as a table. One that the map has as neither
    // is skipped.
    if (eMemoryMapEntry* const variable = map.getVariable(ifDefined(name))) {
        variable->setRawValue(preset.getRawValueByName(name));
        ecu.sendVariable(*variable);
    } else if (eMemoryMapTblEntry* const table = map.getTable(name)) {
        // The axis itself is not overwritten, because other curves may depend on it. The preset's
        // values are therefore read together with the preset's axis and fitted to the breakpoints
        // present in the map, and the curve alone is sent.
        const TableAxes made{preset.getTable(table->xBins)}, present{map.getTable(table->xBins)};
        fillTable(*table, present, takeSnapshot(*preset.getTable(name), made), tree);
        ecu.sendTable(*table);
    }
}

/// The values of "name1", "name2" … for the cylinders that the engine has.
std::vector<int> byCylinder(const eMemoryMap& map, const char* name) {
    std::vector<int> values;
    // With `numCylinders` 4 this reads "name1" to "name4", with 12 it stops at 8, and with 0 the
    // list stays empty.
    for (int cylinder = 1; cylinder <= std::min(map.getRawValueByName("numCylinders"), mostCylinders);
         ++cylinder)
        values.push_back(map.getRawValueByName(wxString(name) << cylinder));
    return values;
}

wxString firingOrder(const eMemoryMap& map) {
    wxString text;
    // The dash goes before each cylinder but the first, and a blank after each: 1, 3, 4, 2 gives
    // "1 -3 -4 -2 ".
    for (const int cylinder : byCylinder(map, "firingOrder"))
        text << (text.empty() ? "" : "-") << cylinder << ' ';
    return text;
}

/// With the names and pins that the pages show.
wxString assignments(const eMemoryMap& map, const char* name) {
    // The entry of cylinder 1 supplies the texts for the outputs of all cylinders, so the map has
    // to define it.
    const eMemoryMapEntry& list = *map.getVariable(wxString(name) << 1);
    wxString text;
    int cylinder = 0;
    for (const int output : byCylinder(map, name))
        text << localizedText(Text::cylinder, ++cylinder) << " - "
             << labelWithOwnPin(list.getValueText(output)) << '\n';
    return text;
}

/// Who shares a coil depends on the firing order. Where the map keeps its own, the preset's outputs go to the
/// cylinders that fire in the same places there.
void shareCoilsAsIn(const eMemoryMap& map, eMemoryMap& preset) {
    const std::vector<int> order = byCylinder(map, "firingOrder"), made = byCylinder(preset, "firingOrder");
    const std::vector<int> outputs = byCylinder(preset, "ignCyl");
    // The set drops duplicates, so it is smaller as soon as two cylinders have the same output.
    // Without sharing, the outputs stay with their cylinders; with different numbers of cylinders
    // the firing events cannot be paired.
    const bool areShared = std::set(outputs.begin(), outputs.end()).size() < outputs.size();
    if (!areShared || order.size() != made.size()) return;
    // The loop overwrites outputs that a later event still has to read, hence the copy. Say the
    // preset fires 1-4-3-2 with output 5 on cylinders 1 and 3, and 6 on 2 and 4, while the map
    // fires 1-3-4-2. Cylinder 3 then takes 6 from cylinder 4, and cylinder 4 takes the 5 that
    // cylinder 3 had before. Now 1 and 4 share output 5, and 2 and 3 share 6, each pair again two
    // events apart.
    const eMemoryMap before(preset);
    for (std::size_t event = 0; event < order.size(); ++event)
        preset.setRawValueByName(ifDefined(wxString("ignCyl") << order[event]),
                                 before.getRawValueByName(ifDefined(wxString("ignCyl") << made[event])));
}

} // namespace

wxString triggerGroupLabel(int group) {
    return groupRows[group].label;
}

bool agreeIn(TriggerGroup group, const eMemoryMap& one, const eMemoryMap& other) {
    return std::ranges::all_of(wxSplit(groupRows[group].symbols, ' '), [&](const wxString& name) {
        if (name == "numCylinders") return true;
        const eMemoryMapTblEntry* const table = one.getTable(ifDefined(name));
        // Raw contents are compared, and for a curve just its own cells: the same values over
        // different breakpoints count as agreement.
        return table ? std::ranges::equal(table->bytes(), other.getTable(name)->bytes())
                     : one.getRawValueByName(ifDefined(name)) == other.getRawValueByName(ifDefined(name));
    });
}

void copyTriggerGroups(TriggerGroups groups, eMemoryMap& preset, eMemoryMap& map,
                       const eConfigTreeStructure& tree, EcuSender& ecu) {
    // This has to come before the loop, which reads the outputs from the preset, and it changes
    // the caller's preset. When the firing order is copied too, the preset's outputs already fit
    // it.
    if (!groups[firingOrderGroup]) shareCoilsAsIn(map, preset);
    for (const TriggerGroup group : sendingOrder)
        if (groups[group])
            for (const wxString& name : wxSplit(groupRows[group].symbols, ' '))
                copySymbol(name, preset, map, tree, ecu);
}

wxString triggerPlaces(TriggerGroups groups) {
    wxString text;
    for (const TriggerGroup group : summaryOrder)
        if (groups[group]) text += groupRows[group].places;
    return text;
}

wxString triggerSummary(TriggerGroups groups, const eMemoryMap& map, const TriggerComments& comments,
                        const Result<void>& sent) {
    wxString text = comments.warnings.empty() ? wxString() : comments.warnings + "\n";
    text += localizedText(Text::triggerWizardDisclaimer) + localizedText(Text::triggerWizardSupport);
    text += comments.heading.empty() ? localizedText(Text::summaryHeading) : "\n" + comments.heading + "\n\n";
    // A failure replaces the list of places by its reason. The firing order and the assignments
    // below follow either way, since they describe what the map holds now.
    text += sent ? localizedText(Text::parametersSetHeading) + triggerPlaces(groups) : sent.error() + "\n";
    text += localizedText(Text::firingOrderHeading) + firingOrder(map);
    text += localizedText(Text::injectorAssignmentHeading) + assignments(map, "injCyl");
    // Output 0 stands for no injector. The remark appears once, however many cylinders lack one.
    if (std::ranges::count(byCylinder(map, "injCyl"), 0))
        text += localizedText(Text::cylinderWithoutInjector) + "\n";
    text += localizedText(Text::coilAssignmentHeading) + assignments(map, "ignCyl");
    return text;
}
