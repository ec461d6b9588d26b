/*
 * Tests the base maps delivered with the program: how they are found, whether they open and fit
 * older firmware, whether their descriptions and wizard choices agree with their values, and how a
 * simulated engine runs on them. Most tests set up a TestFoundation, list the maps of its folder
 * and open them one after another into the same map, so each opening has to replace what the map
 * before it left. SCOPED_TRACE or the failure text mostly names the map or firmware version
 * concerned.
 */
#include "Project/files/baseMaps.h"

#include "Application/liveData/logMap.h"
#include "Application/parameters/faults.h"
#include "Application/userLogic/canStreamEdit.h"
#include "Application/wizards/batteryCurves.h"
#include "Application/wizards/pressureTable.h"
#include "Application/wizards/temperatureSensor.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Project/files/projectCompare.h"
#include "Project/files/projectFile.h"
#include "Project/presets/triggerPreset.h"
#include "Project/values/projectReader.h"
#include "Simulator/engineModel.h"
#include "support/common/configTrees.h"
#include "support/common/foundation.h"
#include "support/common/projectFiles.h"

#include <gmock/gmock.h>
#include <wx/filefn.h>
#include <wx/xml/xml.h>

namespace {

/// The entry with which a wizard opens.
int entryInUse(const eParamBlock& wizard, TestDefinition& definition, const eCalibrationManager& lists) {
    eMemoryMap& map = definition.map;
    if (wizard.wndClass == "eTriggerWizard")
        return findTriggerPreset(map, definition.tree, wizard,
                                 listTriggerPresets(programPaths().triggersFolder()));
    if (wizard.wndClass == "ePressureWizard")
        return PressureSensor::inUse(map, wizard, lists.pressureSensors).preset;
    if (wizard.wndClass == "eTemperatureWizard")
        return TemperatureSensor::inUse(map, wizard, lists.temperatureSensors).preset;
    // Window classes not handled above end here, and whatever is not the coils wizard is looked up
    // as an injectors wizard. A new kind of wizard in the list below therefore needs its own
    // branch first.
    return findBatteryCurve(map, wizard, wizard.wndClass == "eCoilsWizard" ? coilsWizard : injectorsWizard,
                            lists);
}

// The part before the first slash is the group in the configuration tree, the rest is the name of
// the block. The order matters, because one test takes just the first four.
constexpr const char* wizards[] = {
    "Fueling/Injectors wizard",
    "Fueling/Secondary injectors wizard",
    "Ignition/Trigger wizard",
    "Ignition/Ignition coils wizard",
    "Sensors and inputs/CLT sensor wizard",
    "Sensors and inputs/IAT sensor wizard",
    "Sensors and inputs/Other temperature sensors wizard",
    "Sensors and inputs/Pressure sensors wizard",
};

void expectWizardsToAgree(TestDefinition& definition, const eCalibrationManager& lists,
                          std::span<const char* const> names = wizards) {
    for (const char* wizard : names) {
        const wxString path = wizard;
        // The result is dereferenced unchecked, so a path that is not in the tree breaks the run
        // instead of failing an expectation.
        const eParamBlock& node =
            *definition.tree.findParamBlock(path.BeforeFirst('/'), path.AfterFirst('/'));
        // Compares two independent answers: the entry found by matching the map's values, and the
        // first byte of the wizard's stored state. They part when one was changed without the
        // other.
        EXPECT_EQ(entryInUse(node, definition, lists), WizardState(definition.map, node, 1).bytes[0])
            << wizard;
    }
}

} // namespace

// A project is found whatever the case of its extension, and without a text file its description
// stays empty. A text file with no project beside it and a project in a subfolder are not listed,
// which leaves three of the files.
TEST(BaseMaps, AreFoundWithTheirDescriptions) {
    const TempFolder folder;
    folder.write("b.QOR3", "");
    folder.write("A.qorn3", "");
    // The same letter is written as two UTF-8 bytes here and as the single byte FC in c.txt. A
    // lone FC is not valid UTF-8, so the reader has to fall back to a one-byte encoding. Both must
    // end as U+00FC.
    folder.write("A.txt", "F\xC3\xBCr den 2.0");
    folder.write("c.qorn3", "");
    folder.write("c.txt", "F\xFCr den 1.8");
    folder.write("notes.txt", "");
    wxMkdir(folder.path("inner"));
    folder.write("inner/d.qorn3", "");

    const std::vector<BaseMap> maps = findBaseMaps(folder.path());
    ASSERT_EQ(maps.size(), 3u);
    EXPECT_EQ(maps[0].name(), "A");
    EXPECT_EQ(maps[0].description, L"F\u00FCr den 2.0");
    EXPECT_EQ(maps[1].fileName, "b.QOR3");
    EXPECT_EQ(maps[1].description, "");
    EXPECT_EQ(maps[2].description, L"F\u00FCr den 1.8");

    EXPECT_TRUE(findBaseMaps(folder.path("missing")).empty());
}

TEST(BaseMaps, DeliveredOnesOpenWithoutAQuestion) {
    const TestFoundation foundation;
    const wxString folder = foundation.program.baseMapsFolder();
    const std::vector<BaseMap> maps = findBaseMaps(folder);
    ASSERT_FALSE(maps.empty());
    TestDefinition delivered(newestFirmwareVersion);
    eMemoryMap& map = delivered.map;
    for (const BaseMap& each : maps) {
        SCOPED_TRACE(each.fileName);
        EXPECT_FALSE(each.description.empty());
        const auto opened = openProject(map, folder + "/" + each.fileName);
        ASSERT_TRUE(opened) << opened.error();
        EXPECT_EQ(map.projectFirmwareVersion, newestFirmwareVersion);
        // The copy keeps the definition of the opened map and gets default values, so the
        // comparison shows that the base map sets something of its own.
        eMemoryMap defaults(map);
        defaults.setDefaults();
        EXPECT_FALSE(MapImages(map) == MapImages(defaults));
        // With an empty list of earlier faults, whatever findFaults reports counts as new and
        // fails the test.
        EXPECT_EQ(describeNewFaults({}, findFaults(map, delivered.tree)), "");
        for (const SensorTableChoice& choice : pressureTables) {
            // The first two cells of the pressure table's x axis must equal the voltages of a
            // default PressureSensor, since the wizard writes its sensors for those two points.
            const eMemoryMapTblEntry& axis = *map.getTable(map.getTable(choice.table)->xBins);
            EXPECT_EQ((std::array{axis.getCellValue(0, 0), axis.getCellValue(1, 0)}), PressureSensor().volts)
                << "the wizard's sensors would be tilted in " << choice.table;
        }
    }
}

TEST(BaseMaps, DeliveredOnesLoseNothingInACarWithOlderFirmware) {
    const TestFoundation foundation;
    const wxString folder = foundation.program.baseMapsFolder();
    for (const BaseMap& each : findBaseMaps(folder)) {
        wxXmlDocument document;
        ASSERT_TRUE(readCryptedProject(folder + "/" + each.fileName, document));
        eMemoryMap trial(eMemoryMap::Use::scratch);
        // The values are tried in a scratch map under firmware 3070. Nothing may be damaged or
        // lacking there, and no fault may appear that the user would have to be told about.
        const auto tried = tryProjectValues(document, 3070, trial);
        ASSERT_TRUE(tried) << tried.error();
        EXPECT_THAT(tried->damaged, testing::IsEmpty()) << each.fileName;
        EXPECT_THAT(tried->lacking, testing::IsEmpty()) << each.fileName;
        EXPECT_EQ(describeNewFaults({}, tried->faults), "") << each.fileName;
    }
}

TEST(BaseMaps, DeliveredOnesDescribeOneEngine) {
    const TestFoundation foundation;
    const eCalibrationManager lists(foundation.program.sensorsFile());
    const wxString folder = foundation.program.baseMapsFolder();
    TestDefinition delivered(newestFirmwareVersion);
    eMemoryMap& map = delivered.map;
    for (const BaseMap& each : findBaseMaps(folder)) {
        SCOPED_TRACE(each.fileName);
        ASSERT_TRUE(openProject(map, folder + "/" + each.fileName));
        const int limit = map.getRawValueByName("rpmLimit");
        // The description is free text, so it is held to the numbers in the map: a changed rev
        // limit or injector size needs the text changed too.
        EXPECT_TRUE(each.description.Contains(wxString::Format("rev limit %d RPM", limit)));
        EXPECT_TRUE(each.description.Contains(
            wxString::Format("injectors of %d cc/min", map.getRawValueByName("injectorsSize"))));
        EXPECT_LT(map.getRawValueByName("shiftLightGear1RPM"), limit) << "there has to be time to shift";
        EXPECT_GE(map.getTable("revLimiterCLTTarget")->getCellValue(5, 0), limit) << "of a warm engine";
        expectWizardsToAgree(delivered, lists);
    }
}

TEST(BaseMaps, TheDefaultsAreWhatTheWizardsSay) {
    const TestFoundation foundation;
    const eCalibrationManager lists(foundation.program.sensorsFile());
    for (const int version : {3070, newestFirmwareVersion}) {
        SCOPED_TRACE(version);
        TestDefinition delivered(version);
        expectWizardsToAgree(delivered, lists,
                             std::span(wizards).first(4)); // the others begin with any sensor
    }
}

TEST(BaseMaps, DeliveredOnesDriveTheirEngineWarmAndCold) {
    const TestFoundation foundation;
    const wxString folder = foundation.program.baseMapsFolder();
    TestDefinition delivered(newestFirmwareVersion);
    eMemoryMap& map = delivered.map;
    for (const BaseMap& each : findBaseMaps(folder)) {
        ASSERT_TRUE(openProject(map, folder + "/" + each.fileName));
        const double limit = map.getVariableValue("rpmLimit");
        for (const double temperature : {-10, 85}) {
            SCOPED_TRACE(wxString::Format("%s at %g degrees", each.fileName, temperature));
            EngineModel engine(map, map, EngineMode::drive, 1, &delivered.tree);
            engine.car.clt = engine.car.iat = engine.car.oil = temperature;
            // Lets the model start and settle before the idle speed is judged.
            engine.run(3.5);
            EXPECT_TRUE(engine.car.rpm > 700 && engine.car.rpm < 2000) << "idles at " << engine.car.rpm;

            double fastest = 0, error = 0, largestPressure = 0;
            int steady = 0;
            // Drives on for 1100 steps of 0.02, 22 in total, and collects the highest speed and
            // pressure from every step, also from those that the mixture check leaves out.
            for (int i = 0; i < 1100; ++i) {
                engine.run(0.02);
                const CarState& car = engine.car;
                fastest = std::max(fastest, car.rpm);
                largestPressure = std::max(largestPressure, car.map);
                // The mixture is judged only at a throttle of 90 or more, with the manifold
                // pressure hardly moving and the rev limiter idle, because transients and cuts
                // would distort lambda.
                if (car.throttle < 90 || std::abs(car.mapRate) > 20 || engine.control.revLimiter) continue;
                // Sums the relative deviation with its sign: 0.90 against a target of 0.88 adds
                // about 0.023. The mean must stay within 5 percent, so brief swings to both sides
                // cancel out.
                error += car.lambda / engine.control.fuel.lambdaTarget - 1;
                ++steady;
            }
            EXPECT_GT(fastest, std::min(limit, engine.control.rpmLimit) - 500);
            // Has to stop the test before the division below, and also asks for enough samples to
            // make the mean meaningful.
            ASSERT_GT(steady, 100);
            EXPECT_NEAR(error / steady, 0, 0.05);
            EXPECT_LT(largestPressure, map.getVariableValue("fuelCutAbovePressure"));
            const double ownLimit = engine.control.rpmLimit;
            // Only the warm run compares the limit in force with rpmLimit. For the cold one both
            // sides are the same number, as a cold engine may be held lower.
            EXPECT_EQ(temperature > 80 ? ownLimit : limit, limit) << "nothing holds a warm engine back";
        }
    }
}

TEST(BaseMaps, ReplaceWhatTheUserHasSetUp) {
    const TestFoundation foundation;
    TestDefinition open, next;
    // Captures by reference and compares afresh on each call, so the changes made to the two maps
    // in between count.
    const auto places = [&] { return replacedSetUp(open.map, next.map, open.tree, eLogMap()); };
    next.map.setRawValueByName("rpmLimit", 5000);
    EXPECT_THAT(places(), testing::IsEmpty()) << "the defaults are nobody's work";
    open.map.setRawValueByName("ppsFunction", 1);
    // Set only in the map to be opened, so it does not appear in the list: what counts is the
    // set-up of the open map that would be lost.
    next.map.setRawValueByName("lcEnableInput", 1);
    canStreamOf(open.map)->appendMessage({});
    EXPECT_THAT(places(), testing::ElementsAre("Pedal position", "User CAN stream"));
}
