/*
 * Checks what an edit on a parameter page does to the map, its undo steps and the ECU, and how
 * rows are described afterwards. Page finds a block in a definition and passes edits and
 * descriptions on to the functions under test, while an EcuRecorder in place of the ECU notes what
 * is sent. Tests often write raw values first, which runs no rules, and then make one edit so that
 * the rules adjust dependent values. The ends of the tests compare raw values, texts and the list
 * of writes.
 */
#include "Application/parameters/parameterPage.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/parameters/channelCatalogue.h"
#include "Application/parameters/parameterEdit.h"
#include "Application/parameters/parameterRules.h"
#include "support/common/configTrees.h"
#include "support/common/ecuRecorder.h"
#include "support/common/foundation.h"

#include <gmock/gmock.h>

namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

/// One page of a definition, as the window uses it.
class Page {
public:
    // Keeps references to the definition and to the block in its tree, so the definition has to
    // outlive the page.
    Page(TestDefinition& definition, const wxString& item, const wxString& windowName)
        : m_definition(definition), m_block(definition.page(item, windowName)) {}

    // The row is looked up by its label and dereferenced unchecked, so the label has to exist in
    // the block.
    ParameterChange edit(const wxString& row, const ParameterValue& value) {
        return editParameter(m_block, *m_block.findParam(row), value, m_definition.map);
    }
    std::vector<ParameterRow> rows() {
        return describeParameters(m_block, m_definition.map, m_definition.tree);
    }
    /// The row as it is shown now; one without a variable when it is hidden.
    ParameterRow row(const wxString& name) {
        // Describes the whole page anew each time, so the result reflects the latest edit. A copy
        // is returned because the list ends with the loop.
        for (const ParameterRow& row : rows())
            if (row.param->name == name) return row;
        return {};
    }

private:
    TestDefinition& m_definition;
    const eParamBlock& m_block;
};

class ParameterPage : public testing::Test {
protected:
    // From here on, what the map sends ends up in the recorder, where a test can read or clear it.
    void SetUp() override { definition.map.ecu = &ecu; }

    Page page(const wxString& item, const wxString& windowName) { return {definition, item, windowName}; }
    // The text the recorder notes for a variable: its offset and size. It doesn't hold the value,
    // so tests check that in the map.
    wxString write(const char* variable) const {
        const eMemoryMapEntry* entry = definition.map.getVariable(variable);
        return wxString::Format("variables %d %d", entry->byteOffset, entry->getStorageSize());
    }
    // Raw cells of the first row, which is all there is to compare in the one-row tables used
    // here.
    std::vector<int> cellsOf(const char* table) const {
        std::vector<int> cells;
        for (int x = 0; x < definition.map.getTable(table)->width; ++x)
            cells.push_back(definition.map.getTable(table)->getRawCell(x, 0));
        return cells;
    }

    TestFoundation foundation;
    TestDefinition definition;
    EcuRecorder ecu;
};

} // namespace

TEST_F(ParameterPage, EditChangesMapUndoAndEcu) {
    Page trigger = page("Ignition", "Primary trigger");
    // A tooth count that the trigger type will replace, so both the adjustment and its undoing can
    // be seen.
    definition.map.setRawValueByName("numTeeth", 12);
    const std::uint32_t initMask = definition.map.initMaskOf(*definition.map.getVariable("primTrigerType"));
    // With a mask of zero the last write expected below would say nothing about which part starts
    // anew.
    ASSERT_NE(initMask, 0u);

    const ParameterChange change = trigger.edit("Trigger type", 3.0);
    EXPECT_TRUE(change.sent);
    EXPECT_EQ(definition.map.getRawValueByName("numTeeth"), 60);
    // The order counts: first the edited variable, then the one that follows from it, and last the
    // mask, so that the part starts anew when both values have arrived.
    EXPECT_THAT(ecu.writes, ElementsAre(write("primTrigerType"), write("numTeeth"),
                                        wxString::Format("mask %u", initMask)));
    // Both variables changed in one step, so a single undo brings back the 12 teeth.
    ASSERT_EQ(definition.map.undo.stepCount(), 1);
    EXPECT_EQ(definition.map.undo.stepName(0), "Change value of Primary trigger/Trigger type");
    EXPECT_TRUE(definition.map.undo.undo());
    EXPECT_EQ(definition.map.getRawValueByName("numTeeth"), 12);

    // Not every type sets the number of teeth: this one leaves the 12 alone.
    trigger.edit("Trigger type", 1.0);
    EXPECT_EQ(definition.map.getRawValueByName("numTeeth"), 12);
}

TEST_F(ParameterPage, TellsWhenTheEcuMissedAnEdit) {
    // One refusal is made good by another try, so the edit still counts as sent. Two in a row use
    // that up.
    ecu.refusals = 1;
    EXPECT_TRUE(page("Ignition", "Rev limiter 1").edit("RPM limit", 6000.0).sent);
    ecu.refusals = 2;
    const ParameterChange change = page("Ignition", "Rev limiter 1").edit("RPM limit", 7000.0);
    EXPECT_FALSE(change.sent);
    // The map keeps the new value although the ECU missed it, so the two differ until it is sent
    // again.
    EXPECT_EQ(definition.map.getRawValueByName("rpmLimit"), 7000);

    // Without a connection there is nobody to miss the edit: it counts as sent, yet nothing is
    // written.
    ecu.connected = false;
    ecu.writes.clear();
    EXPECT_TRUE(page("Ignition", "Rev limiter 1").edit("RPM limit", 6500.0).sent);
    EXPECT_THAT(ecu.writes, IsEmpty());
}

TEST_F(ParameterPage, ListsOfOutputsTellWhichAreFree) {
    definition.map.setRawValueByName("tachoOutput", 1);
    const std::vector<ListChoice> outputs = page("Outputs", "Coolant fan").row("Output").choices;
    // The list is indexed by raw value. Output 1 has two other users, the fuel pump and the
    // tachometer; the first is named and the other counted.
    EXPECT_EQ(outputs[1].users, ": Outputs/Fuel pump/Output +1");
    EXPECT_EQ(outputs[2].users, "") << "its own";
    EXPECT_EQ(outputs[6].users, "") << "free";
}

TEST_F(ParameterPage, ListsOfInputsLeaveOutWhatWaitsForTheirOwnRow) {
    Page pedals = page("Sensors and inputs", "Clutch, brake");
    // Collects the labels as a sorted set, so the order of the choices and repeated entries don't
    // matter.
    const auto offers = [&](const char* row) {
        std::set<wxString> names;
        for (const ListChoice& choice : pedals.row(row).choices)
            if (choice.label.Contains("pedal")) names.insert(choice.label);
        return names;
    };
    EXPECT_THAT(offers("Clutch pedal switch"), ElementsAre("Brake pedal"));
    // Now the clutch pedal takes its signal from the brake pedal. Offering it in the brake pedal's
    // row would make the two wait for each other, so that list becomes empty.
    definition.map.setRawValueByName("clutchSwitchInput", 15);
    EXPECT_THAT(offers("Clutch pedal switch"), ElementsAre("Brake pedal"));
    EXPECT_THAT(offers("Brake pedal switch"), IsEmpty()) << "the clutch pedal waits for the brake pedal";
}

TEST_F(ParameterPage, VetoedValueChangesNothing) {
    Page trim = page("Fueling", "Short term trim parameters");
    const double highest = trim.row("Maximum RPM").number;
    // Equal values are refused too: the minimum has to stay below the maximum, and one less is
    // accepted at the end.
    EXPECT_EQ(trim.edit("Minimum RPM", highest).refusal, "Minimum RPM has to be less than Maximum RPM");
    EXPECT_LT(trim.row("Minimum RPM").number, highest);
    // A refusal comes before anything is written, so there is no undo step and no message to the
    // ECU.
    EXPECT_EQ(definition.map.undo.stepCount(), 0);
    EXPECT_THAT(ecu.writes, IsEmpty());
    EXPECT_EQ(trim.edit("Minimum RPM", highest - 1).refusal, "");
}

// The gearbox that is on wins: turning on the other is refused and does not switch the first one
// off. It works once the first has been turned off.
TEST_F(ParameterPage, OneGearboxIsOnAtATime) {
    Page gearbox = page("DSG Gearbox", "DSG parameters");
    EXPECT_EQ(gearbox.edit("DKG gearbox", 1.0).refusal, "");
    EXPECT_EQ(gearbox.edit("DSG gearbox", 16.0).refusal,
              "DSG gearbox has to stay off while DKG gearbox is on");
    EXPECT_EQ(definition.map.getRawValueByName("dsgEnable"), 0);
    EXPECT_EQ(gearbox.edit("DKG gearbox", 0.0).refusal, "");
    EXPECT_EQ(gearbox.edit("DSG gearbox", 16.0).refusal, "");
}

TEST_F(ParameterPage, LimitsNumbersAndTexts) {
    Page limiter = page("Ignition", "Rev limiter 1");
    const ParameterRow limit = limiter.row("RPM limit");
    // Far beyond either end the number is set to the limit instead of being refused.
    limiter.edit("RPM limit", 1e9);
    EXPECT_EQ(limiter.row("RPM limit").number, limit.maximum);
    limiter.edit("RPM limit", -1e9);
    EXPECT_EQ(limiter.row("RPM limit").number, limit.minimum);
    Page throttle = page("DBW", "DBW PID");
    throttle.edit("I gain above limp home", 1e9); // in steps of 1/262
    // The shown maximum has to be a value that the steps can hold; otherwise the number read back
    // would differ from it.
    EXPECT_EQ(throttle.row("I gain above limp home").number, throttle.row("I gain above limp home").maximum);

    // A definition of its own with one text variable. It has no recorder attached, so the test is
    // about the map and the row alone.
    TestDefinition own("<variables><symbol name='password' storage='string16'/></variables>",
                       "<item name='Other'><paramblock name='Password'>"
                       "<param name='Device password' variable='password'/></paramblock></item>");
    Page password(own, "Other", "Password");
    password.edit("Device password", wxString("secret"));
    EXPECT_EQ(own.map.getVariable("password")->getStringValue(), "secret");
    // The row shows one dot for each of the six characters, while the map keeps the text itself.
    EXPECT_EQ(password.row("Device password").text, wxString(L"●●●●●●"));
}

TEST_F(ParameterPage, LimitsTheTorqueOfAGearboxThatTakesNoMore) {
    // Written raw, so that the gearbox is on before the edit whose limit depends on it.
    definition.map.setRawValueByName("dsgEnable", 16);
    // 600 is not refused but lowered to 509, and a notice tells the user about it. The map has to
    // hold the lowered value.
    const ParameterChange change =
        page("DSG Gearbox", "DSG parameters").edit("Nominal gearbox torque", 600.0);
    ASSERT_THAT(change.notices, SizeIs(1));
    EXPECT_THAT(change.notices[0].text.utf8_string(), HasSubstr("509"));
    EXPECT_EQ(definition.map.getRawValueByName("dsgMDNorm"), 509);
    EXPECT_EQ(ecu.writes.front(), write("dsgMDNorm"));
}

// The notice comes with turning the setting on. Turning it off again gives none.
TEST_F(ParameterPage, WarnsOfWhatCanHurt) {
    Page trigger = page("Ignition", "Primary trigger");
    EXPECT_THAT(trigger.edit("High precision trigger", 1.0).notices, SizeIs(1));
    EXPECT_THAT(trigger.edit("High precision trigger", 0.0).notices, IsEmpty());
}

TEST_F(ParameterPage, SaysWhyATriggerAngleIsWrong) {
    Page trigger = page("Ignition", "Primary trigger");
    // Four cylinders share 720 degrees, which leaves 180 for each: 180 is still right and 181 is
    // not.
    trigger.edit("Trigger angle", 180.0);
    EXPECT_EQ(trigger.row("Trigger angle").conflict, "");
    trigger.edit("Trigger angle", 181.0);
    // Unlike a refused value this one is stored. The conflict is shown in its own row and not in
    // that of the trigger type.
    EXPECT_EQ(definition.map.getRawValueByName("triggerAngle"), 181);
    EXPECT_THAT(trigger.row("Trigger angle").conflict.utf8_string(),
                AllOf(HasSubstr("4 cylinders"), HasSubstr("180 degrees")));
    EXPECT_EQ(trigger.row("Trigger type").conflict, "");
}

// The row of the output stays enabled while the function is off, whereas the delay is disabled
// until then.
TEST_F(ParameterPage, AnOutputCanBeChosenBeforeItsFunctionGoesOn) {
    Page air = page("Outputs", "Air conditioning");
    EXPECT_TRUE(air.row("Clutch output").enabled);
    EXPECT_FALSE(air.row("Clutch delay").enabled);
    air.edit("Clutch output", 1.0); // the fuel pump's
    EXPECT_EQ(air.row("Clutch output").conflict, "") << "it is off";
    air.edit("Activation input", 99.0);
    // An activation input turns the function on, and from then on sharing the output with the fuel
    // pump is a conflict.
    EXPECT_NE(air.row("Clutch output").conflict, "");
}

TEST_F(ParameterPage, FuelRailTablesFollowTheBasePressure) {
    struct Case {
        int type;
        double pressure;
        std::vector<int> pressures;
        std::vector<int> corrections;
    };
    // Pressures rise evenly to the base pressure and then by 50. For 300 the step is (300 - 50) /
    // 4 = 62.5, cut to 112 and 237. Flow follows the root of the pressure, so a correction is 100
    // * sqrt(base / pressure): at 50 that is 100 * sqrt(6), or 245, and at the base 100.
    const Case cases[] = {
        {0, 300, {50, 112, 175, 237, 300, 350, 400, 450}, {245, 164, 131, 113, 100, 93, 87, 82}},
        {2, 400, {70, 136, 202, 268, 334, 400, 450, 500}, {239, 171, 141, 122, 109, 100, 94, 89}},
    };
    for (const Case& rail : cases) {
        // Set raw, which leaves the tables alone. The edit of the base pressure is what computes
        // them, using this type.
        definition.map.setRawValueByName("fuelRailType", rail.type);
        page("Fueling", "Injector parameters").edit("Base fuel pressure", rail.pressure);
        EXPECT_EQ(cellsOf("fprDelta"), rail.pressures);
        EXPECT_EQ(cellsOf("fprDeltaCorrection"), rail.corrections);
    }
    ecu.writes.clear();
    // The same pressure that the last case left, so the tables come out as they were.
    page("Fueling", "Injector parameters").edit("Base fuel pressure", 400.0);
    EXPECT_THAT(ecu.writes, SizeIs(2)) << "unchanged tables are not sent again";
}

TEST_F(ParameterPage, LargerInjectorsPrimeWithTheSameFuel) {
    const std::vector<int> pulses = cellsOf("primePulseTable");
    // Fixes the starting flow without touching the pulses, so that the edit to 1000 doubles it and
    // halves them.
    definition.map.setRawValueByName("injectorsSize", 500);
    page("Fueling", "Injector parameters").edit("Injector flow", 1000.0);
    for (std::size_t x = 0; x < pulses.size(); ++x)
        EXPECT_EQ(cellsOf("primePulseTable")[x], pulses[x] / 2);
    // From 1000 the pulses would grow 20 times, shrink 100 times and grow 10 times, which makes up
    // for the halving. Rounding or limits on the way must not leave a trace, since the table has
    // to match the original exactly.
    for (const double flow : {50.0, 5000.0, 500.0}) // with a digit too few, and one too many
        page("Fueling", "Injector parameters").edit("Injector flow", flow);
    EXPECT_EQ(cellsOf("primePulseTable"), pulses);
    page("Fueling", "Fueling general").edit("Engine displacement", 1000.0);
    for (std::size_t x = 0; x < pulses.size(); ++x)
        EXPECT_EQ(cellsOf("primePulseTable")[x], pulses[x] / 2) << "smaller cylinders";
}

TEST_F(ParameterPage, TorqueScaleFollowsTheLargestCell) {
    eMemoryMapTblEntry& torque = *definition.map.getTable("engineTorqueNm");
    const auto update = [&](int largest) {
        // Zeroed first, so that the cell written next is certain to be the largest.
        std::ranges::fill(torque.bytes(), 0);
        ecu.writes.clear();
        // The sender is left unused, so the torque cell itself isn't sent. What the recorder notes
        // comes from the values that are adjusted after the edit.
        EXPECT_TRUE(
            editMap(definition.map, noUndoStep, [&](EcuSender&) { torque.setRawCell(2, 5, largest); }));
    };
    update(500);
    EXPECT_EQ(definition.map.getRawValueByName("maxEngineTrqNmINV"), 13);
    // In tenths: 500 gives 5000 and 480 gives 4800. The 13 holds for both torques and the cell
    // stays in row 5, so the second update has a single value to send.
    EXPECT_EQ(definition.map.getRawValueByName("dsgMaxEngineTorque"), 5000);
    EXPECT_EQ(definition.map.getRawValueByName("maxVeRpm"), 5);
    EXPECT_THAT(ecu.writes, SizeIs(2));
    update(480);
    EXPECT_EQ(definition.map.getRawValueByName("dsgMaxEngineTorque"), 4800);
    EXPECT_THAT(ecu.writes, SizeIs(1)) << "the other two are still right";
}

TEST_F(ParameterPage, DescribingChangesNothing) {
    // Copies of both images, compared byte for byte at the end, so a description that writes
    // anything to the map is noticed whichever row caused it.
    const auto variables = definition.map.variablesImage;
    const auto tables = definition.map.tablesImage;
    int rows = 0;
    for (const char* item : {"Fueling", "Ignition", "Idle", "Boost", "DBW"})
        for (const auto& child : definition.tree.findTopItem(item)->children)
            if (child->kind == eTreeNodeKind::paramblock)
                rows += static_cast<int>(
                    page(item, static_cast<const eParamBlock&>(*child).windowName).rows().size());
    // Makes sure that the loops reached some pages; with none the comparisons below would pass
    // without testing anything.
    EXPECT_GT(rows, 20);
    EXPECT_EQ(definition.map.variablesImage, variables);
    EXPECT_EQ(definition.map.tablesImage, tables);
    EXPECT_THAT(ecu.writes, IsEmpty());
}

// A pin has to stay reachable so that it can be chosen before its function goes on. The whole tree
// is searched for rules that would control or disable such a row.
TEST_F(ParameterPage, NoRuleHidesARowThatHoldsAPin) {
    // A std::function instead of auto, because it calls itself for the children of a group.
    const std::function<void(const eTreeNode&)> check = [&](const eTreeNode& node) {
        if (node.isGroup()) {
            for (const auto& child : static_cast<const eTreeGroup&>(node).children)
                check(*child);
            return;
        }
        // What isn't a group is taken to be a parameter block; the cast is not checked, so another
        // kind of leaf would need a branch of its own.
        const auto& block = static_cast<const eParamBlock&>(node);
        for (const eParamBlockRule& rule : block.rules) {
            if (rule.action != eRuleAction::control && rule.action != eRuleAction::disable) continue;
            for (const wxString& target : rule.targets) {
                const eMemoryMapEntry& row = *definition.map.getVariable(block.findParam(target)->variable);
                // Rows that select an output and rows whose list is one of the analog inputs count
                // as holding a pin.
                EXPECT_FALSE(selectsOutput(row) || row.listName().StartsWith("analogInputs")) << row.name;
            }
        }
    };
    for (const eItem* item : definition.tree.items())
        check(*item);
}

// The fixture starts with the defaults, so the number read before the edit is the one that has to
// come back.
TEST_F(ParameterPage, RestoresDefaults) {
    Page limiter = page("Ignition", "Rev limiter 1");
    const double before = limiter.row("RPM limit").number;
    limiter.edit("RPM limit", 4000.0);
    EXPECT_TRUE(restoreParameterDefaults(definition.page("Ignition", "Rev limiter 1"), definition.map));
    EXPECT_EQ(limiter.row("RPM limit").number, before);
}

TEST_F(ParameterPage, DefaultsAreOneStepAndStartTheirPartOfTheEcuAnew) {
    page("Ignition", "Primary trigger").edit("First trigger tooth", 12.0);
    const auto steps = definition.map.undo.stepCount();
    const std::uint32_t mask = definition.map.initMaskOf(*definition.map.getVariable("firstTriggerTooth"));
    // The first round changes a value and ends with the mask that starts the part anew. The second
    // finds the defaults in place: variables are still sent, but no mask follows.
    for (const char* last : {"mask", "variables"}) { // the second time nothing changes
        ecu.writes.clear();
        EXPECT_TRUE(restoreParameterDefaults(definition.page("Ignition", "Primary trigger"), definition.map));
        EXPECT_TRUE(ecu.writes.back().StartsWith(last)) << ecu.writes.back();
        // The comparison yields 1 in the first round and 0 in the second, which is how often the
        // mask is expected.
        EXPECT_EQ(std::ranges::count(ecu.writes, wxString::Format("mask %u", mask)), last[0] == 'm');
        // One step for the whole block after the first round, and none added by the second.
        EXPECT_EQ(definition.map.undo.stepCount(), steps + 1);
    }
}
