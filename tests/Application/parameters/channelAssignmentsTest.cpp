/*
 * Checks who uses which output and input, through three views of the same settings:
 * channelAssignments lists the users of a channel, findPinFaults finds settings that clash, and
 * wiringReportHtml shows the pins. A test sets variables by raw value and asks through the helpers
 * row, conflictsOf, clashesBroughtBy and wiringOf. SetUp gives the common start. Settings stay in
 * the map until it runs again, so the tests that loop over cases call it for each case.
 */
#include "Application/parameters/channelUsers.h"
#include "Application/parameters/faults.h"
#include "Application/parameters/wiringReport.h"
#include "Application/userLogic/canStreamTable.h"
#include "Application/userLogic/userFunctions.h"
#include "Foundation/helpers/runMode.h"
#include "support/common/configTrees.h"
#include "support/common/foundation.h"
#include "support/common/fullDisk.h"

#include <gmock/gmock.h>
#include <wx/filename.h>

namespace {

using testing::AllOf;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

class Assignments : public testing::Test {
protected:
    /// Nothing selects an output or an input.
    void SetUp() override {
        // Each channel setting goes to the first value of its own list, so that list must not be
        // empty.
        for (eMemoryMapEntry& variable : definition.map.variables())
            if (selectsOutput(variable) || selectsInput(variable))
                variable.setRawValue(variable.values.items.front().value);
        for (const char* mode : {"idleValveType", "dbwMode", "boostControlType", "useBuiltInMap"})
            set(mode, 0);
        set("ppsFunction", 1);
        set("numCylinders", 8);
        int event = 0;
        // Cylinder 1 is event 1, cylinder 2 is event 4 and cylinder 4 is event 5. Cylinders 1 and
        // 4 are thus four of eight events apart, half a cycle, and may share a coil in the tests
        // below.
        for (const int cylinder : {1, 8, 7, 2, 4, 5, 6, 3})
            definition.map.setRawValueByName(wxString::Format("firingOrder%d", ++event), cylinder);
    }

    void set(const char* variable, int raw) { definition.map.setRawValueByName(variable, raw); }

    // Takes the first channel whose name begins with the text, so a user name in brackets behind
    // it does not matter. Where one name begins another, as with Fn 1 and Fn 12, the order of the
    // list decides. Without a match the row is empty.
    ChannelAssignment row(ChannelKind kind, const wxString& channel) {
        for (const ChannelAssignment& row : channelAssignments(kind, definition.map, definition.tree))
            if (row.channel.StartsWith(channel)) return row;
        return {};
    }
    wxString conflictsOf(const char* variable) {
        return faultOf(*definition.map.getVariable(variable), findPinFaults(definition.map, definition.tree));
    }
    /// The clashes that these settings bring together.
    wxString clashesBroughtBy(std::initializer_list<std::pair<const char*, int>> settings) {
        // The faults are collected before the change so that older ones can be left out of the
        // answer. The settings remain afterwards, so several calls in a test build on one another.
        const auto before = findPinFaults(definition.map, definition.tree);
        for (const auto& [variable, raw] : settings)
            set(variable, raw);
        return describeNewFaults(before, findPinFaults(definition.map, definition.tree));
    }
    /// The row of a channel in the wiring report.
    std::string wiringOf(const std::string& channel) {
        const std::string html = wiringReportHtml(definition.map, definition.tree).utf8_string();
        // The closing tag makes the match exact, unlike in row: "Fn 1" does not find "Fn 12". The
        // text returned ends where the table row ends and is empty for a channel that the report
        // does not list.
        const std::size_t start = html.find("<td>" + channel + "</td>");
        return start == std::string::npos ? "" : html.substr(start, html.find("</tr>", start) - start);
    }

    TestFoundation foundation;
    TestDefinition definition;
};

} // namespace

TEST_F(Assignments, ShowHBridgesThatAreTakenTwice) {
    set("idleValveType", 5);
    set("boostControlType", 2);
    int free = 0;
    for (const ChannelAssignment& row :
         channelAssignments(ChannelKind::output, definition.map, definition.tree)) {
        // Idle type 5 and boost type 2 meet on the second H-bridge. The first one has the idle
        // actuator as its single user, so it is taken but not in conflict.
        EXPECT_EQ(row.conflict, row.channel.StartsWith("HBRIDGE2")) << row.channel << ": " << row.users;
        free += row.users.empty();
    }
    EXPECT_EQ(free, 18);
    EXPECT_EQ(row(ChannelKind::output, "HBRIDGE1 A").users, "Idle/Airflow/Actuator/Actuator type");
    EXPECT_THAT(conflictsOf("idleValveType").utf8_string(), HasSubstr("Boost/Parameters/EWG"));
}

TEST_F(Assignments, FindEveryUserOfAChannel) {
    eUserFunctions functions(definition.map);
    // Functions count from 0 here and from 1 in the names: function(2) is Fn 3, and the operator
    // goes into Fn 12, where it reads Fn 2.
    functions.function(2).output = 2;
    ASSERT_TRUE(functions.insertOperator(11, 0, {.channel = 283, .inUse = 1}));
    set("fuelPumpOutput", 2);
    set("ignCyl1", 1);
    set("ignCyl4", 1);
    set("tcMode", 1);
    set("tcOffInput", 63);            // CAN switch 12 inverted
    set("latchingSwitch1Source", 31); // Fn 12
    definition.map.userNames.setUserName(7, "PUMP");

    const ChannelAssignment pump = row(ChannelKind::output, "Aux 2");
    EXPECT_EQ(pump.channel, "Aux 2 (PUMP)");
    EXPECT_EQ(pump.users, "Outputs/Fuel pump/Output, Fn 3");
    EXPECT_TRUE(pump.conflict);
    // Cylinders 1 and 4 both use this output and both are listed, but they lie half a cycle apart,
    // so two users make no conflict here.
    EXPECT_FALSE(row(ChannelKind::output, "Ignition output 1").conflict);
    EXPECT_THAT(row(ChannelKind::output, "Ignition output 1").users.utf8_string(),
                HasSubstr(", Ignition/Coils"));
    EXPECT_NE(row(ChannelKind::input, "CAN switch 12").users, "");
    EXPECT_EQ(row(ChannelKind::input, "Fn 2").users, "Fn 12");
    EXPECT_NE(row(ChannelKind::input, "Fn 12").users, "");
}

TEST_F(Assignments, ADistributorHasOneCoil) {
    for (const auto& [variable, output] : {std::pair{"ignCyl1", 1}, {"ignCyl2", 2}})
        set(variable, output);
    EXPECT_NE(row(ChannelKind::output, "Ignition output 2").users, "");
    set("sparkDistribution", 1);
    EXPECT_NE(row(ChannelKind::output, "Ignition output 1").users, "");
    // ignCyl2 still holds 2, but with this distribution the first output serves the whole engine
    // and the second loses its user.
    EXPECT_EQ(row(ChannelKind::output, "Ignition output 2").users, "");
}

TEST_F(Assignments, PinFaultsKnowAllNumberings) {
    struct Case {
        const char* variable;
        int raw;
        const char* other;
        int otherRaw;
        bool conflict;
    };
    // One pin has different numbers in different settings. Ignition output 3 is 16 + 3 = 19 for
    // the fuel pump and injector 2 is 6 + 2 = 8, while 9 as an injector is what the pump calls 3.
    // Among the inputs, 7 and 227 can mean the same one. Equal numbers alone do not make a clash,
    // as 99 twice shows.
    const Case cases[] = {
        {"ignCyl1", 3, "fuelPumpOutput", 19, true},
        {"ignCyl1", 3, "ignCyl4", 3, false},
        {"ignCyl1", 3, "ignCyl2", 3, true}, // fires into its fresh mixture
        {"injCyl1", 2, "fuelPumpOutput", 8, true},
        {"injCyl1", 9, "fuelPumpOutput", 3, true},
        {"injCyl1", 1, "injCyl5", 1, false},
        {"fuelPumpOutput", 99, "coolantFanOutput", 99, false},
        {"fuelPumpOutput", 13, "dbwMode", 1, true},
        {"fuelPumpOutput", 15, "dbwMode", 1, false},
        {"fuelPumpOutput", 16, "idleValveType", 3, true},
        {"oilTempInput", 7, "mapAnalogIn", 7, true},
        {"oilTempInput", 7, "oilPressureInput", 227, true},
        {"ppsInputMain", 7, "ppsInputCheck", 7, true},
        {"tpsInputMain", 0, "ppsInputMain", 1, true}, // both on "TPS"
        {"oilTempInput", 7, "dbwBlendCharactSrc", 14, false},
        {"drivenAxleSource", 5, "flexFuelSensorSource", 1, true},
        {"drivenAxleSource", 4, "nonDrivenAxleSource", 4, false},
        {"drivenAxleSource", 4, "cam2Pattern", 1, true},
        {"clutchSwitchInput", 1, "lcEnableInput", 1, false},
        {"clutchSwitchInput", 1, "brakeSwitchInput", 1, true},
        {"clutchSwitchInput", 1, "oilPressureInput", 1, true},
    };
    for (const Case& each : cases) {
        // Drops the settings of the former case. The first setting alone must be without a fault,
        // so that a fault found later comes from the pair, and both settings must then report it.
        SetUp();
        set(each.variable, each.raw);
        EXPECT_EQ(conflictsOf(each.variable), "") << each.variable;
        set(each.other, each.otherRaw);
        EXPECT_EQ(!conflictsOf(each.variable).empty(), each.conflict) << each.variable << " " << each.other;
        EXPECT_EQ(!conflictsOf(each.other).empty(), each.conflict) << each.other << " " << each.variable;
    }
    SetUp();
    set("fuelPumpOutput", 2);
    set("coolantFanOutput", 2);
    // The setting that was asked about stands in the heading, and the list below it names just the
    // others.
    EXPECT_EQ(conflictsOf("fuelPumpOutput"), "The following entries have the same value as Outputs/Fuel "
                                             "pump/Output \n\n- Outputs/Coolant fan/Output \n");
}

TEST_F(Assignments, WhatIsSwitchedOffHasNoPin) {
    struct Case {
        const char* variable;
        // In the numbering of the fan: 2 matches 2 for most outputs here, but injector 2 is 8.
        int fanOutput; ///< the same one
        const char* mode;
        int off, on;
    };
    const Case cases[] = {
        {"boostOutput", 2, "boostControlType", 0, 1},
        {"boostOutput", 2, "boostControlType", 2, 1}, // the wastegate has an H-bridge
        {"vvtCam2Output1", 2, "vvtCam2ControlType", 0, 1},
        {"idlePWMOutput", 2, "idleValveType", 6, 8},
        {"injCyl5", 8, "numCylinders", 4, 6},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.variable);
        SetUp();
        set(each.mode, each.off);
        // Both settings point to one channel while the mode leaves the first one unused, so the
        // fan has it to itself. With four cylinders, for example, injCyl5 drives nothing.
        // Switching the mode brings the clash without touching either output.
        EXPECT_EQ(clashesBroughtBy({{each.variable, 2}, {"coolantFanOutput", each.fanOutput}}), "");
        EXPECT_EQ(conflictsOf("coolantFanOutput"), "");
        EXPECT_NE(clashesBroughtBy({{each.mode, each.on}}), "");
        EXPECT_NE(conflictsOf("coolantFanOutput"), "");
    }
}

TEST_F(Assignments, TellOnlyOfClashesThatAChangeBrings) {
    // Injector 5 is 5 for injCyl5 and 6 + 5 = 11 for the fan.
    EXPECT_THAT(
        clashesBroughtBy({{"injCyl5", 5}, {"coolantFanOutput", 11}}).utf8_string(),
        HasSubstr(
            "\n\nInjector 5: Fueling/Injectors/Injectors phase/Cylinder 5, Outputs/Coolant fan/Output\n\n"));
    EXPECT_EQ(clashesBroughtBy({{"fuelPumpOutput", 1}}), "");
    // Writes into the map outside clashesBroughtBy, so the clash between Fn 3 and the fuel pump on
    // Aux 1 is already there when the next call takes its first look.
    eUserFunctions(definition.map).function(2).output = 1;
    EXPECT_EQ(clashesBroughtBy({{"acActivation", 0}}), "") << "both were there before";
    // Aux 1 was in conflict before, but a third user makes it news again, and the text then lists
    // all three.
    EXPECT_THAT(clashesBroughtBy({{"tachoOutput", 1}}).utf8_string(),
                HasSubstr("\n\nAux 1: Fn 3, Outputs/Fuel pump/Output, Outputs/Tachometer and speedometer/"
                          "Tachometer output\n\n"));
    EXPECT_NE(clashesBroughtBy({{"dsgEnable", 1}, {"dkgEnable", 1}}), "");
}

TEST_F(Assignments, AnInputThatIsOnlyReadIsNotFree) {
    eUserFunctions functions(definition.map);
    constexpr int logicalAnd = static_cast<int>(UserOperation::logicalAnd);
    ASSERT_TRUE(functions.insertOperator(0, 0, {.value = 6, .channel = 10, .operation = logicalAnd}));
    EXPECT_EQ(row(ChannelKind::input, "Analog input 4").users, "Fn 1");
    EXPECT_THAT(wiringOf("Analog input 4"), HasSubstr("<td>Fn 1</td><td>Assigned</td>"));

    // With this operation the value is a channel number too, so putting 423 there makes Fn 1 a
    // reader of Analog input 5.
    functions.operatorAt(0, 0).value = 423; // "Analog input 5 value"
    EXPECT_EQ(row(ChannelKind::input, "Analog input 5").users, "Fn 1");

    set("pwmTableOutput", 3);
    set("pwmTableXAxisType", 9); // "Analog Input #6"
    EXPECT_EQ(row(ChannelKind::input, "Analog input 6").users, "Outputs/PWM 1/Parameters/X axis");

    // The stream works on the bytes of the table itself, so what is added here is in the map at
    // once. The message with index 0 appears as "CAN message 1".
    auto& stream = *eUserCANStreamTable::in(definition.map.getTable("userCANStream")->bytes());
    stream.appendMessage({});
    eUserCANItem item;
    item.setChannel(274);
    ASSERT_TRUE(stream.insertItem(0, item));
    EXPECT_EQ(row(ChannelKind::input, "Switch 3").users, "CAN message 1");
}

TEST_F(Assignments, WiringReportTellsPinsOfTheEdition) {
    set("tpsInputCheck", 1);
    set("fuelPumpOutput", 20);
    set("coolantFanOutput", 20);
    // Slot 19 belongs to Ignition output 4, the output that fuel pump and fan both reach as 16 + 4
    // = 20. The angle brackets test that a name cannot break the markup of the report.
    definition.map.userNames.setUserName(19, "A, <b>");
    EXPECT_THAT(wiringOf("Ignition output 4"),
                AllOf(HasSubstr("<td>B14</td><td>A, &lt;b&gt;</td>"), HasSubstr("Output<br>Outputs/Coolant"),
                      HasSubstr("Multiple assignments")));
    EXPECT_THAT(wiringOf("TPS input"), AllOf(HasSubstr("main signal"), HasSubstr("check signal")));
    EXPECT_THAT(wiringOf("Analog input 6"), HasSubstr("<td>B37</td><td></td><td>Unassigned</td>"));
    EXPECT_THAT(wiringOf("Switch 1"), HasSubstr("B10"));
    EXPECT_THAT(wiringOf("CLT input"), HasSubstr("Assigned"));

    runMode().edition = Edition::vetrano;
    EXPECT_THAT(wiringOf("Ignition output 4"), HasSubstr("<td>B16</td>"));
    // The other edition has no such rows, so wiringOf finds nothing for either channel.
    EXPECT_THAT(wiringOf("Analog input 5") + wiringOf("Switch 1"), IsEmpty());
    EXPECT_THAT(wiringReportHtml(definition.map, definition.tree).utf8_string(),
                AllOf(HasSubstr("Controller: Qor Vetrano"), Not(HasSubstr("Nerox"))));
    // The edition is kept outside the fixture's map, so it is put back for what runs next. The
    // checks above are EXPECTs, which do not leave the test, so this line is reached even when one
    // of them fails.
    runMode().edition = Edition::nerox;
}

TEST_F(Assignments, WiringReportIsWrittenWholeOrNotAtAll) {
    const wxString path = foundation.folder.write("wiring.html", "old report");
    {
        // Lives until the end of the block, so the second write finds room again. The failed write
        // must leave the old file as it was: 10 is the length of "old report".
        const FullDisk full(1000);
        EXPECT_FALSE(writeWiringReport(path, definition.map, definition.tree));
    }
    EXPECT_EQ(wxFileName::GetSize(path), 10);
    EXPECT_TRUE(writeWiringReport(path, definition.map, definition.tree));
    EXPECT_GT(wxFileName::GetSize(path), 5000);
}
