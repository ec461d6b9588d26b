/*
 * Finds trigger presets in a folder, applies them to a delivered project and checks what the user
 * is told about it. The presets are short XML texts written to a temporary folder or files from
 * the program's own triggers folder. Applying one changes the memory map, and the tests then look
 * at raw values, table cells, the summary, the groups left out and new faults. The set of wanted
 * groups steers what is taken, so several tests leave one group out and check that its values
 * stay.
 */
#include "Project/presets/triggerPreset.h"

#include "Application/parameters/faults.h"
#include "Foundation/texts/textNames.h"
#include "support/common/configTrees.h"
#include "support/common/ecuRecorder.h"
#include "support/common/foundation.h"

#include <gmock/gmock.h>
#include <wx/filefn.h>

using testing::HasSubstr;
using testing::Not;

namespace {

class TriggerPresets : public testing::Test {
protected:
    // Writes the XML as mine.xml and applies it as the sole preset, index 0 in a list of one. A
    // second call in the same test replaces the file but works on the map as the first call left
    // it. Without the second argument every group is wanted.
    Result<AppliedTrigger> apply(const std::string& file, TriggerGroups wanted = TriggerGroups().set()) {
        const TriggerPreset preset{"mine", folder.write("mine.xml", file)};
        return applyTriggerPreset(map, delivered.tree, delivered.page("Ignition", "Trigger wizard"),
                                  {&preset, 1}, 0, wanted);
    }

    TestFoundation foundation;
    TempFolder folder;
    TestDefinition delivered;
    // Refers into delivered and so must be declared after it, because members are initialised in
    // the order of their declaration.
    eMemoryMap& map = delivered.map;
};

} // namespace

TEST_F(TriggerPresets, AreListedByNameWhereverTheyLie) {
    wxMkdir(folder.path("more"));
    // Empty files will do, as the listing goes by name and not by content. notes.txt is not
    // counted, and b comes between A and C although plain byte order would put it last.
    for (const char* name : {"C.xml", "more/b.xml", "A.xml", "notes.txt"})
        folder.write(name, "");
    const auto presets = listTriggerPresets(folder.path());
    ASSERT_EQ(presets.size(), 3u);
    EXPECT_EQ(presets[0].name + presets[1].name + presets[2].name, "AbC");
    EXPECT_EQ(presets[1].path, folder.path("more/b.xml"));
}

TEST_F(TriggerPresets, DeliveredOnesBringNoFault) {
    for (const int version : {3070, 3075})
        for (const TriggerPreset& preset : listTriggerPresets(foundation.program.triggersFolder())) {
            // A new project for each preset keeps the faults of one from being blamed on the next.
            TestDefinition project(version);
            ASSERT_TRUE(applyTriggerPreset(project.map, project.tree,
                                           project.page("Ignition", "Trigger wizard"), {&preset, 1}, 0,
                                           TriggerGroups().set()));
            EXPECT_EQ(describeNewFaults({}, findFaults(project.map, project.tree), ChangeSource::wizard)
                          .utf8_string(),
                      "")
                << version << preset.name;
        }
}

TEST_F(TriggerPresets, OnlyWhatIsWantedAndOfferedIsTaken) {
    const int teeth = map.getRawValueByName("numTeeth");
    const int angleControl = map.getRawValueByName("injAngleCtrl");
    // Flipping the lowest bit makes the value differ from the one delivered, so finding the old
    // number again below shows that applying the preset put it back.
    map.setRawValueByName("injAngleCtrl", angleControl ^ 1);
    map.setRawValueByName("cam2ToothRangeMax", 7);
    // Every group but the primary trigger is wanted. The file names both numTeeth and
    // numCylinders, yet only numCylinders may change, to 3.
    const auto applied =
        apply("<p><settings><symbol name='cam2' value='false'/><symbol name='comment' value='Mind the "
              "gap'/></settings>"
              "<variables><symbol name='numTeeth' value='12'/><symbol name='numCylinders' value='3'/>"
              "<symbol name='injCyl3' value='0'/></variables></p>",
              TriggerGroups().set().reset(primaryTriggerGroup));
    EXPECT_EQ(map.getRawValueByName("numCylinders"), 3);
    EXPECT_EQ(map.getRawValueByName("numTeeth"), teeth);
    EXPECT_EQ(map.getRawValueByName("cam2ToothRangeMax"), 7);
    EXPECT_EQ(map.getRawValueByName("injAngleCtrl"), angleControl) << "what it does not name has its default";
    EXPECT_THAT(applied->summary.ToStdString(),
                testing::AllOf(HasSubstr("Cylinder 3 - None\nA cylinder with 'None'"),
                               testing::StartsWith("Mind the gap\n"), Not(HasSubstr("Primary trigger")),
                               Not(HasSubstr("Triggers/CAM #2"))));
    // One left-out group can cover several pages: each is a line with a leading dash, and an empty
    // line ends the list.
    EXPECT_EQ(applied->leftOut, localizedText(Text::leftOutOfPreset) +
                                    "-Ignition/Triggers/Primary trigger\n"
                                    "-Sensor and inputs/Digital inputs/Primary trigger\n\n");
}

TEST_F(TriggerPresets, CoilsStayWhatTheyAreAndASecondCamThatThePresetLacksEnds) {
    map.setRawValueByName("coilsType", 1);
    map.setRawValueByName("cam2Pattern", 1);
    // The file asks for coilsType 0, but the 1 in the map outlasts it. Its cam2='false' does
    // count: cam2Pattern goes from 1 to 0 and the summary tells of it.
    const auto applied = apply("<p><settings><symbol name='cam2' value='false'/></settings><variables>"
                               "<symbol name='coilsType' value='0'/></variables></p>");
    EXPECT_EQ(map.getRawValueByName("coilsType"), 1);
    EXPECT_EQ(map.getRawValueByName("cam2Pattern"), 0);
    EXPECT_THAT(applied->summary.ToStdString(), HasSubstr("Triggers/CAM #2"));
}

TEST_F(TriggerPresets, SharedCoilsFollowTheFiringOrderThatStays) {
    int event = 0;
    // The position in the list is the firing event and the number is the cylinder, so firingOrder2
    // becomes 5 and firingOrder6 becomes 3.
    for (const int cylinder : {1, 5, 4, 2, 6, 3, 7, 8})
        map.setRawValueByName(wxString::Format("firingOrder%d", ++event), cylinder);
    map.setRawValueByName("numCylinders", 8);
    const TriggerPreset preset{"8", foundation.program.triggersFolder() + "/8 cyl 36-1 without cam.xml"};
    const auto applied = applyTriggerPreset(map, delivered.tree, delivered.page("Ignition", "Trigger wizard"),
                                            {&preset, 1}, 0, TriggerGroups().set().reset(firingOrderGroup));
    ASSERT_TRUE(applied);
    // With eight cylinders, events four apart are one crankshaft turn apart. Cylinder 5 fires at
    // event 2 and cylinder 3 at event 6, so they must share an ignition output. This has to follow
    // the order kept in the map, as the preset's firing order was not wanted.
    EXPECT_EQ(map.getRawValueByName("ignCyl5"), map.getRawValueByName("ignCyl3"));
    EXPECT_EQ(describeNewFaults({}, findFaults(map, delivered.tree), ChangeSource::wizard).utf8_string(), "");
    map.setRawValueByName("injCyl7", 11);
    EXPECT_THAT(triggerSummary({}, map, {}).utf8_string(), HasSubstr("Cylinder 7 - Aux 5 (5A, G12)"));
}

TEST_F(TriggerPresets, WhatTheOwnerHasSetIsToldFromDefaultsAndFromTheLastPreset) {
    const eParamBlock& node = delivered.page("Ignition", "Trigger wizard");
    const auto presets = listTriggerPresets(foundation.program.triggersFolder());
    // Gives the groups as a number with one bit per group, 0 meaning that nothing is the owner's.
    // The argument is the index of the preset that would be applied next.
    const auto own = [&](int next = 0) {
        return findOwnGroups(map, delivered.tree, node, presets, next).to_ullong();
    };
    EXPECT_EQ(own(), 0u);
    map.setRawValueByName("numCylinders", 6);
    EXPECT_EQ(own(), 0u) << "says nothing about their order";
    ASSERT_TRUE(applyTriggerPreset(map, delivered.tree, node, presets, 0, TriggerGroups().set()));
    EXPECT_EQ(own(), 0u);
    // Two changes after the preset, one in the firing order and one in a dwell cell, must each
    // mark their own group and no other.
    map.setRawValueByName("firingOrder2", 3);
    map.getTable("dwellTime")->setRawCell(5, 0, 60);
    const TriggerGroups others = TriggerGroups().set(firingOrderGroup).set(coilDwellGroup);
    EXPECT_EQ(own(), others.to_ullong());

    map.setRawValueByName("triggerAngle", 64);
    EXPECT_EQ(own(), (others | TriggerGroups().set(primaryTriggerGroup)).to_ullong()) << "by timing light";
    // The same changed triggerAngle counts as the owner's against preset 0 but not against preset
    // 1, so the answer depends on which preset comes next.
    EXPECT_EQ(own(1), others.to_ullong()) << "for another wheel";
}

TEST_F(TriggerPresets, DwellTimesAreFittedToTheVoltagesThatAreThere) {
    // The map's breakpoints run from 9 V to 14.5 V in half volts, while those in the preset run
    // from 8 V to 19 V in whole volts. Dwell times must therefore be looked up by voltage, not
    // copied cell by cell.
    for (int x = 0; x < 12; ++x)
        map.getTable("vbattVBins")->setCellValue(x, 0, 9 + float(x) / 2);
    const eMemoryMap before(map);
    ASSERT_TRUE(
        apply("<p><variables/><tables>"
              "<symbol name='vbattVBins' width='12' height='1' data='50 5A 64 6E 78 82 8C 96 A0 AA B4 BE'/>"
              "<symbol name='dwellTime' width='12' height='1' data='64 5A 50 46 3C 32 28 1E 14 A 9 8'/>"
              "</tables></p>",
              TriggerGroups().set(coilDwellGroup)));
    // In the preset 9 V is the second breakpoint (5A, 90 tenths), and its dwell cell 5A is 90
    // steps of 0.05, which gives 4.5.
    EXPECT_FLOAT_EQ(map.getTable("dwellTime")->getCellValue(0, 0), 4.5F) << "at 9 V";
    EXPECT_FLOAT_EQ(map.getTable("dwellTime")->getCellValue(6, 0), 3) << "at 12 V";
    // The voltage axis also serves the injector opening times, so taking the preset's axis would
    // shift those. Both tables must keep every byte.
    for (const char* shared : {"vbattVBins", "injOpeningTimeTbl"})
        EXPECT_TRUE(std::ranges::equal(map.getTable(shared)->bytes(), before.getTable(shared)->bytes()))
            << shared;
}

TEST_F(TriggerPresets, OnlyWhatTheEcuHasConfirmedWasSet) {
    EcuRecorder ecu;
    map.ecu = &ecu;
    // With 1000 refusals the write never gets through, with 0 it does at once. The summary must
    // carry exactly one of the two texts each time.
    for (const int refusals : {1000, 0}) {
        ecu.refusals = refusals;
        const auto applied = apply("<p><variables><symbol name='numTeeth' value='12'/></variables></p>");
        const auto tells = [&](Text text) { return applied->summary.Contains(localizedText(text)); };
        EXPECT_EQ(tells(Text::parametersSetHeading), refusals == 0);
        EXPECT_EQ(tells(Text::ecuDidNotConfirm), refusals > 0);
    }
}

TEST_F(TriggerPresets, AFileThatIsNoPresetChangesNothing) {
    // The first text is broken XML, the second is well formed but has no variables.
    for (const char* file : {"<p><variables>", "<other/>"})
        EXPECT_EQ(apply(file).error(), localizedText(Text::triggerDefinitionNotLoaded));
    // Eight cells are announced and two are given. The error names the table by its title, and
    // neither an undo step nor an unsaved change may remain.
    const auto damaged = apply("<p><variables/><tables><symbol name='secTriggerSensitivity' width='8' "
                               "height='1' data='0F 14'/></tables></p>");
    ASSERT_FALSE(damaged);
    EXPECT_THAT(damaged.error().ToStdString(), HasSubstr("CAM #1 sensitivity"));
    EXPECT_EQ(map.undo.stepCount(), 0);
    EXPECT_TRUE(map.home.isSafe());

    // An empty mine.xml cannot be read as XML, so the success here shows that the mine.xmlb next
    // to it is used.
    folder.write("mine.xmlb", "<p><variables/></p>");
    EXPECT_TRUE(apply(""));
}
