/*
 * Checks the texts that are found for settings which contradict each other. The fixture holds a
 * whole definition: set() writes raw values into its map and faults() works the list out anew from
 * map and tree, so a test changes settings, asks again and compares. faultAt() reads the text of
 * one row, describeNewFaults() tells what a second list has over a first one, and firstOf() makes
 * a short line of a list. The tests of CAN messages and user functions also load log channels, by
 * which their items name an input.
 */
#include "Application/parameters/faults.h"

#include "Application/liveData/logMap.h"
#include "Application/parameters/canFaults.h"
#include "Application/userLogic/canStreamEdit.h"
#include "Application/userLogic/operatorForm.h"
#include "Application/userLogic/userFunctions.h"
#include "support/common/configTrees.h"
#include "support/common/foundation.h"
#include "support/common/paths.h"

#include <gmock/gmock.h>

namespace {

using testing::HasSubstr;

class Faults : public testing::Test {
protected:
    using Settings = std::vector<std::pair<const char*, int>>;

    // Writes past the edit functions, so no rule adjusts other variables and a case has just the
    // values it lists. The order matters if a name is listed twice: the later value stays.
    void set(const Settings& settings) {
        for (const auto& [variable, raw] : settings)
            definition.map.setRawValueByName(variable, raw);
    }
    // Computed on each call and returned by value, so a list kept from before a change can be
    // compared with one from after it.
    std::vector<Fault> faults() { return findFaults(definition.map, definition.tree); }
    // The variable is dereferenced unchecked, so the name has to exist in the definition. The
    // tests take an empty text to mean that the row has no fault.
    wxString faultAt(const char* variable) {
        return faultOf(*definition.map.getVariable(variable), faults());
    }

    TestFoundation foundation;
    TestDefinition definition;
};

} // namespace

TEST_F(Faults, AreInTheRowsThatTheyAreAbout) {
    struct Case {
        const char* row;
        Settings settings;
        const char* reason; ///< empty when all is well
    };
    // Settings are differences from the defaults, and neighbouring cases change one thing to show
    // what decides. With 7 cylinders, 60 teeth leave 4 over (8 * 7 + 4), yet 7 teeth, which divide
    // evenly, are refused as well. A row may also report a setting made elsewhere: protOilEnable
    // is named in its own row and in that of oilPressureInput.
    const Case cases[] = {
        {"numTeeth", {{"numTeeth", 60}, {"numCylinders", 7}}, "incorrect"},
        {"numTeeth", {{"numTeeth", 7}, {"numCylinders", 7}}, "incorrect"},
        {"numTeeth", {{"numTeeth", 0}}, "greater than zero"},
        {"firstTriggerTooth", {{"firstTriggerTooth", 28}}, "missing tooth gap"},
        {"firstTriggerTooth", {{"firstTriggerTooth", 20}}, ""},
        {"firstTriggerTooth", {{"firstTriggerTooth", 28}, {"primTrigerType", 2}}, ""},
        {"firstTriggerTooth", {{"firstTriggerTooth", 18}, {"numCylinders", 3}}, "missing tooth gap"},
        {"triggerAngle", {{"triggerAngle", 181}}, "180 degrees"},
        {"injAngleCtrl", {{"injAngleCtrl", 1}, {"fireInjectorTwicePerCycle", 1}}, "Squirt Twice"},
        {"cam2Pattern", {{"cam2Pattern", 1}, {"drivenAxleSource", 4}}, "CAM"},
        {"cam2Pattern", {{"cam2Pattern", 0}, {"drivenAxleSource", 4}}, ""},
        {"rpmLimit", {{"numTeeth", 0}}, ""},
        {"overrunRPMActive", {{"overrunRPMActive", 900}}, "End below RPM"},
        {"numCylinders", {{"numCylinders", 6}}, "from 1 to 6"},
        {"firingOrder3", {{"firingOrder3", 2}}, "from 1 to 4"},
        {"firingOrder3", {{"firingOrder3", 2}, {"firingOrder4", 4}}, ""},
        {"fuelCutAbovePressure", {{"fuelCutAbovePressure", 400}}, "ends at 260 kPa"},
        {"triggerAngle", {{"triggerAngle", 25}}, "larger than the greatest advance"},
        {"ignOutputsMode", {{"ignOutputsMode", 0}}, "cam sensor"},
        {"ignOutputsMode", {{"ignOutputsMode", 0}, {"secTrigerPattern", 1}}, ""},
        {"ignOutputsMode", {{"ignOutputsMode", 0}, {"sparkDistribution", 1}}, ""},
        {"ignOutputsMode", {{"sparkDistribution", 1}}, "'Single spark'"},
        {"protOilEnable", {{"protOilEnable", 1}}, "Oil pressure"},
        {"oilPressureInput", {{"protOilEnable", 1}}, "Protection"},
        {"protOilEnable", {{"protOilEnable", 1}, {"oilPressureInput", 227}}, ""},
        {"vvtCam1ControlType", {{"vvtCam1ControlType", 1}, {"vvtCam1Output1", 9}}, "CAM #1 pattern"},
        {"lcEnableInput", {{"lcEnableInput", 14}}, "Clutch pedal switch"},
        {"lcEnableInput", {{"lcEnableInput", 14}, {"clutchSwitchInput", 1}}, ""},
        {"lcEnableInput", {{"lcEnableInput", 14}, {"clutchSwitchInput", 14}}, "Clutch pedal switch"},
        {"tcMode", {{"tcMode", 1}}, "Non-driven axle"},
        {"secInjType", {{"secInjType", 1}}, "Output bank 1"},
        {"secInjType", {{"secInjType", 1}, {"secInjBank2", 9}}, ""},
        {"dbwMode", {{"dbwMode", 1}}, "Function: Pedal of the electronic throttle"},
        {"ppsInputCheck", {{"dbwMode", 1}}, "Check signal"},
        {"tpsInputCheck", {{"dbwMode", 1}}, "Check signal"},
        {"flatShiftEnableInput", {{"flatShiftEnableInput", 32}, {"vssSource", 0}}, "Vehicle speed/Source"},
        {"flatShiftEnableInput",
         {{"flatShiftEnableInput", 32}, {"vssSource", 0}, {"flatShiftVssLimit", 0}},
         ""},
        {"ralEnableInput", {{"ralEnableInput", 32}, {"vssSource", 0}}, "Vehicle speed/Source"},
        {"vssSource", {{"ralEnableInput", 32}, {"vssSource", 0}}, "Rolling start/Parameters: 'Activation"},
        {"mapAnalogIn", {{"useBuiltInMap", 0}}, "'Use the internal MAP sensor: No' needs"},
        {"lcCANInput", {{"lcCANInput", 32}, {"vssSource", 0}, {"lcControlType", 2}}, "Vehicle speed/Source"},
        {"lcCANInput", {{"lcCANInput", 32}, {"vssSource", 0}}, ""},
        {"gearDetectionType", {{"vssSource", 0}}, ""},
        {"tablesSwitchVE", {{"tablesSwitchInput", 10}}, ""},
        {"nitrousMaxRPM", {{"nitrousArmInput", 32}, {"rpmLimit", 6400}}, "fuel at 6400 RPM"},
        {"nitrousMaxRPM", {{"nitrousArmInput", 32}, {"rpmLimit", 6400}, {"revLimit1CutType", 0}}, ""},
        {"revLimit2Target", {{"nitrousArmInput", 32}, {"revLimit2Input", 33}}, "fuel at 5000 RPM"},
        {"lockIgnition", {{"lockIgnition", 1}}, "10"},
        {"sparkDistribution", {{"sparkDistribution", 1}, {"rpmLimit", 9000}}, ""},
        {"sparkDistribution",
         {{"sparkDistribution", 1}, {"numCylinders", 8}, {"rpmLimit", 9000}},
         "5500 RPM"},
        {"rpmLimit", {{"sparkDistribution", 1}, {"numCylinders", 8}, {"rpmLimit", 5400}}, "5400 RPM"},
        {"rpmLimit", {{"sparkDistribution", 1}, {"numCylinders", 8}, {"rpmLimit", 5000}}, ""},
        {"useBuiltInMap", {{"mapAnalogIn", 4}}, "'Use the internal MAP sensor'"},
        {"mapAnalogIn", {{"mapAnalogIn", 4}, {"useBuiltInMap", 0}}, ""},
        {"tpsMax", {{"tpsMin", 28}, {"tpsMax", 26}}, "'Open throttle'"},
        {"tpsMax", {{"tpsMin", 230}, {"tpsMax", 26}}, ""},
        {"wboAFRAt5V",
         {{"oxygenSensorType", 3}, {"wboExtCtrlInput", 1}, {"wboAFRAt5V", 1000}},
         "'AFR at 0 V'"},
        {"wboAFRAt5V", {{"wboAFRAt5V", 1000}}, ""},
        {"ppsMin", {{"dbwMode", 1}, {"ppsFunction", 1}, {"ppsMin", 214}, {"ppsMax", 41}}, "foot off"},
        {"ppsMin",
         {{"dbwMode", 1}, {"ppsFunction", 1}, {"ppsInputCheck", 7}, {"ppsMin", 214}, {"ppsMax", 41}},
         ""},
        {"fuelCutAbovePressure", {{"useBuiltInMap", 0}, {"fuelCutAbovePressure", 320}}, "300 kPa"},
        {"lgMinMAP", {{"useBuiltInMap", 0}, {"lgEnable", 1}, {"lgMinMAP", 310}}, "300 kPa"},
        {"lgMinMAP", {{"useBuiltInMap", 0}, {"lgEnable", 0}, {"lgMinMAP", 310}}, ""},
        {"boostControlType", {{"fuelCutAbovePressure", 150}}, "'Boost target 1' asks for 150 kPa"},
        {"boostControlType", {{"fuelCutAbovePressure", 150}, {"boostControlType", 0}}, ""},
        {"lgEnable", {{"oxygenSensorType", 0}, {"lgEnable", 1}}, "Sensor type: LSU 4.9"},
        {"lgEnable", {{"oxygenSensorType", 3}, {"wboExtCtrlInput", 1}, {"lgEnable", 1}}, ""},
        {"shortTermEnable", {{"oxygenSensorType", 0}, {"shortTermEnable", 1}}, "120 kPa"},
        {"shortTermEnable", {{"oxygenSensorType", 0}, {"shortTermEnable", 1}, {"shortTermMaxMAP", 70}}, ""},
    };
    for (const Case& each : cases) {
        // Without this the settings of one case would stay in the map for the next.
        definition.map.setDefaults();
        // Compared with an empty list, any fault counts as new. A fault in the defaults would blur
        // all the cases that follow, so the test stops here instead of going on.
        ASSERT_EQ(describeNewFaults({}, faults()), "") << "the defaults run";
        set(each.settings);
        const wxString reason = faultAt(each.row);
        // Needed beside the check below, because every text contains the empty string: a case that
        // expects no fault would pass there whatever was found.
        EXPECT_EQ(reason.empty(), !*each.reason) << each.row << ": " << reason;
        EXPECT_THAT(reason.utf8_string(), HasSubstr(each.reason));
        // The same fault is asked for again in the other units, so a pressure written into a text
        // with a fixed unit shows up here.
        foundation.settings.setValue(Option::usedUnits, 1);
        EXPECT_FALSE(faultAt(each.row).Contains("kPa")) << each.row;
        // The settings belong to the fixture and setDefaults() acts on the map, so the units have
        // to be put back here. Later cases expect kPa in their texts.
        foundation.settings.setValue(Option::usedUnits, 0);
    }
}

TEST_F(Faults, BoostIsOnlyAskedForWhereTheIgnitionTableReaches) {
    struct Case {
        int last; ///< breakpoint of the ignition table
        Settings settings;
        const char* reason;
    };
    // By default 'Boost target 1' asks for 150 kPa: a table that ends at 150 is enough and one
    // that ends at 140 is not. The rows with 170 show that the second target counts as soon as an
    // input or the table switch can select it, as it asks for more than the first.
    const Case cases[] = {
        {150, {}, ""},
        {140, {}, "'Ignition angle 1' ends at 140 kPa"},
        {140, {{"fuelingType", 1}}, ""},
        {140, {{"fuelingType", 4}}, "'Ignition angle 1' ends at 140 kPa"},
        {140, {{"boostControlType", 0}}, ""},
        {170, {{"boostTarget2Input", 1}}, "'Ignition angle 1' ends at 170 kPa"},
        {170, {{"tablesSwitchBoost", 1}}, "'Ignition angle 1' ends at 170 kPa"},
    };
    for (const auto& [last, settings, reason] : cases) {
        definition.map.setDefaults();
        // Cell 15 is the last breakpoint, so this alone sets how far the ignition table reaches.
        // It has to follow setDefaults(), which would overwrite it.
        definition.map.getTable("mapBins")->setRawCell(15, 0, last);
        definition.map.getTable("boostTarget2")->setRawCell(0, 0, 75); // nothing chooses it
        set(settings);
        const std::string found = faultAt("boostControlType").utf8_string();
        // The text has to begin with the table's name, not just contain it. As every text starts
        // with the empty string, a case without a reason asks for an empty text instead.
        EXPECT_TRUE(*reason ? found.starts_with(reason) : found.empty()) << last << ": " << found;
    }
}

// Coils are shared by 1 and 4 and by 2 and 3. Four cylinders fire half a crank turn apart, so two
// on one coil have to be two places apart in the firing order; cylinder 4 in second place breaks
// that. While an order is typed cylinder by cylinder, such states come up in passing.
TEST_F(Faults, AFiringOrderIsTypedWithoutQuestionsAboutItsCoils) {
    const auto before = faults();
    set({{"ignCyl1", 1}, {"ignCyl4", 1}, {"ignCyl2", 2}, {"ignCyl3", 2}, {"firingOrder2", 4}});
    EXPECT_THAT(faultAt("ignCyl1").utf8_string(),
                testing::AllOf(HasSubstr("one crank turn apart"), HasSubstr("Cylinder 4")));
    // The same two lists give a text or none depending on the source of the change: an edit on a
    // page leaves this fault out, while the default source reports it.
    EXPECT_EQ(describeNewFaults(before, faults(), ChangeSource::page), "");
    EXPECT_THAT(describeNewFaults(before, faults()).utf8_string(), HasSubstr("Cylinder 4"));
    set({{"fuelPumpOutput", 17}});
    // A page edit is not silent about everything: the fault of the fuel pump's output is still
    // reported, although the one of the coils stays out.
    EXPECT_THAT(describeNewFaults(before, faults(), ChangeSource::page).utf8_string(),
                HasSubstr("Fuel pump"));
}

// Faults of the CAN stream are asked for by index: of(message) is about the message itself,
// of(message, item) about one of its items.
TEST_F(Faults, MessagesKnowTheBusAndTheirChannels) {
    eLogMap channels;
    // Stops the test if the file can't be read, as the channels looked up further down are
    // dereferenced.
    ASSERT_TRUE(channels.parseXMLFile(sourceFolder() + "/data/XML/log/version3_075.xml"));
    eUserCANStreamTable& stream = *canStreamOf(definition.map);
    // Made before the stream is filled. The later answers differ with each change of stream or
    // map, so the check reads the state at the time of the call.
    const CanFaults check{definition.map, definition.tree, &channels};
    // Emptied first, so that the message and the item added next both have index 0.
    stream = {};
    stream.appendMessage({});
    eUserCANItem item;
    item.setChannel(channels.findChannel("oilPressure")->guid);
    ASSERT_TRUE(stream.insertItem(0, item));
    // The item sends a channel whose sensor has no input yet, and the text names the page and row
    // where one is chosen. Giving oilPressureInput a value ends the fault.
    EXPECT_THAT(check.of(0, 0).utf8_string(), HasSubstr("Other pressures/Oil pressure"));
    set({{"oilPressureInput", 227}});
    EXPECT_EQ(check.of(0, 0), "");

    EXPECT_EQ(check.of(0), "");
    // An id that the built-in dashboard stream uses as well. With canDashType at 0 that stream is
    // off and the same id is free.
    stream.messages[0].id = 0x600;
    EXPECT_THAT(check.of(0).utf8_string(), HasSubstr("Dashboard stream"));
    set({{"canDashType", 0}});
    EXPECT_EQ(check.of(0), "");
}

// User functions are checked through the channels their operators read. The channel table has to
// be passed to findFaults() for this, which the fixture's faults() does not do.
TEST_F(Faults, AFunctionThatWaitsForAnInputWhichNobodyConnectedIsNamed) {
    eLogMap channels;
    ASSERT_TRUE(channels.parseXMLFile(sourceFolder() + "/data/XML/log/version3_075.xml"));
    eUserFunctions functions(definition.map);
    eUserOperatorRecord isRequested = OperatorForm::proposal();
    writeField(isRequested, OperatorField::channel1, channels.findChannel("acRequest")->guid);
    // Functions are counted from zero here and from one in the texts, so index 1 is reported as
    // "Fn 2".
    ASSERT_TRUE(functions.insertOperator(1, 0, isRequested));
    // Takes an empty list as the earlier state, so all present faults are described, and works
    // them out again on each call.
    const auto described = [&] {
        return describeNewFaults({}, findFaults(definition.map, definition.tree, &channels)).utf8_string();
    };
    EXPECT_THAT(described(), HasSubstr("Fn 2: 'AC request' needs"));
    EXPECT_THAT(described(), HasSubstr("Air conditioning/Activation input"));
    set({{"acActivation", 1}});
    EXPECT_THAT(described(), testing::Not(HasSubstr("AC request")));

    // A reference to the stored operator: the changes below act on the function itself without
    // inserting it again.
    eUserOperatorRecord& changed = functions.operatorAt(1, 0);
    changed.operation = int(UserOperation::setResetLatch);
    EXPECT_THAT(described(), testing::Not(HasSubstr("Fn 2"))) << "a latch that nothing resets";
    // Channel 0 stands for none chosen. Unlike a latch without a reset, this is reported.
    writeField(changed, OperatorField::channel1, 0);
    EXPECT_THAT(described(), HasSubstr("Fn 2: An operator has no channel"));
}

// No fault gives an empty line and a single one its own text without a count. Once the two
// protections lack their sensors as well, the number at the end counts the faults beside the one
// shown.
TEST_F(Faults, TheFirstAndTheNumberOfOthersFitIntoALine) {
    EXPECT_EQ(firstOf(faults()), "");
    set({{"lockIgnition", 1}});
    EXPECT_THAT(firstOf(faults()).utf8_string(), testing::EndsWith("whatever the load."));
    set({{"protOilEnable", 1}, {"protFuelEnable", 1}});
    EXPECT_THAT(firstOf(faults()).utf8_string(), testing::EndsWith(" (+2)"));
}

// The fuel pump has output 1 by default, so the fan clashes with it from the start. That fault is
// already in the first list and is not repeated until a third user joins.
TEST_F(Faults, OnlyNewOnesAreAskedAbout) {
    set({{"coolantFanOutput", 1}, {"overrunRPMActive", 900}});
    const auto before = faults();
    EXPECT_EQ(describeNewFaults(before, faults()), "");
    set({{"tachoOutput", 1}});
    EXPECT_THAT(describeNewFaults(before, faults()).utf8_string(), HasSubstr("Aux 1: "));
    // Kept as the new starting point: moving the tachometer from 1 to 6 changes the clash from
    // three users to two, and a smaller clash must not count as a new one.
    const auto three = faults();
    set({{"tachoOutput", 6}});
    EXPECT_EQ(describeNewFaults(three, faults()), "") << "fewer clash than before";

    set({{"protOilEnable", 1}});
    // Compared with the list from before the tachometer was moved, so the missing sensor is the
    // one thing that could be reported. The default source names its page and row.
    EXPECT_EQ(describeNewFaults(before, faults(), ChangeSource::page), "") << "the page shows it in red";
    EXPECT_THAT(describeNewFaults(before, faults()).utf8_string(),
                HasSubstr("Engine protection/Oil pressure: "));
}
