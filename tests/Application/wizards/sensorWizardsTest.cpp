/*
 * Checks the wizards that fill calibration tables for injectors, coils, pressure sensors and
 * thermistors. A wizard writes the table for a chosen entry or for points of the user's own, and
 * mostly notes the choice in a state variable. On reopening, inUse or findBatteryCurve has to find
 * out from the state and the table together what is fitted, since either may have changed alone.
 * The tests therefore apply a choice, alter something and ask again, or read the result through
 * the simulator's Calibration, which interpolates as the engine would see it.
 */
#include "Application/tables/coilDwell.h"
#include "Application/wizards/batteryCurves.h"
#include "Application/wizards/pressureTable.h"
#include "Application/wizards/temperatureSensor.h"
#include "Foundation/texts/textNames.h"
#include "Simulator/calibration.h"
#include "support/common/configTrees.h"
#include "support/common/foundation.h"

#include <gmock/gmock.h>

namespace {

// Each test gets a newly delivered map, so it may change tables freely. The members depend on each
// other in this order: map refers into delivered, and lists needs the path from foundation.
class SensorWizards : public testing::Test {
protected:
    const eParamBlock& sensors(const char* wizard) { return delivered.page("Sensors and inputs", wizard); }
    // The pair refers to the values and to the voltage axis inside the map, so writing through it
    // changes the project. The axis is found by the name in xBins.
    SensorTable tableOf(const wxString& name) {
        return {*map.getTable(name), *map.getTable(map.getTable(name)->xBins)};
    }

    TestFoundation foundation;
    TestDefinition delivered;
    eMemoryMap& map = delivered.map;
    const eCalibrationManager lists{foundation.program.sensorsFile()};
    const SteinhartHartCoefficients curve =
        steinhartHartCoefficients({{{-20, 15462}, {20, 2500}, {80, 323}}});
};

} // namespace

TEST_F(SensorWizards, AnInjectorFillsEveryRowAndIsRemembered) {
    const eParamBlock& node = delivered.page("Fueling", "Injectors wizard");
    ASSERT_TRUE(applyBatteryCurve(map, node, injectorsWizard, lists, 3));
    EXPECT_EQ(map.getTable("injOpeningTimeTbl")->getRawCell(0, 0), 0xD1F);
    // A cell of another row and the last column shows that the curve went into all of the table
    // and not just into its first row.
    EXPECT_EQ(map.getTable("injOpeningTimeTbl")->getRawCell(11, 5), 0x25A);
    EXPECT_EQ(map.getRawValueByName("injectorsWizardPreset"), 3);
    EXPECT_EQ(map.getRawValueByName("injectorsSize"), 315);

    // An unknown entry is no error, but it must not leave an undo step either. The one step is
    // that of entry 3.
    ASSERT_TRUE(applyBatteryCurve(map, node, injectorsWizard, lists, 200));
    EXPECT_EQ(map.undo.stepCount(), 1) << "no such entry";
}

TEST_F(SensorWizards, TheFlowOfAnInjectorIsThatAtTheFuelPressureAndTakenOnlyOnRequest) {
    // 400 kPa are the 4 bar at which the flow is expected below, so the size is not simply copied
    // from another pressure.
    map.setRawValueByName("fuelRailBasepressure", 400);
    const eParamBlock& node = delivered.page("Fueling", "Secondary injectors wizard");
    const int before = map.getRawValueByName("secInjInjectorsSize");
    // The last argument leaves the injector size alone. The entry must be recognised all the same,
    // as the user may have entered a measured size.
    ASSERT_TRUE(applyBatteryCurve(map, node, injectorsWizard, lists, 6, false));
    EXPECT_EQ(map.getRawValueByName("secInjInjectorsSize"), before);
    EXPECT_EQ(findBatteryCurve(map, node, injectorsWizard, lists), 6);
    ASSERT_TRUE(applyBatteryCurve(map, node, injectorsWizard, lists, 6));
    EXPECT_EQ(map.getRawValueByName("secInjInjectorsSize"), 635) << "635 cc/min at 4 bar";
}

TEST_F(SensorWizards, ACoilBringsItsTypeAndBehindADistributorTimeToRest) {
    const eParamBlock& node = delivered.page("Ignition", "Ignition coils wizard");
    const int distributorCoil = 8;
    // The part of the time between two sparks that the coil spends charging. At 3000 rpm with 4
    // sparks per turn there are 60000 / 12000 = 5 ms, so a dwell of 3 ms would give 0.6.
    // Calibration is built anew on each call and so reads the tables as they are by then.
    const auto dwellShare = [&](double rpm, double sparksPerTurn) {
        const Calibration ecu(map);
        return ecu.table("dwellTime", 14) * (1 + ecu.table("dwellRPMCorr", rpm) / 100) * rpm * sparksPerTurn /
               60000;
    };
    ASSERT_TRUE(applyBatteryCurve(map, node, coilsWizard, lists, distributorCoil));
    EXPECT_EQ(map.getRawValueByName("coilsType"), 1);
    ASSERT_TRUE(applyBatteryCurve(map, node, coilsWizard, lists, distributorCoil, true, true));
    EXPECT_EQ(map.getRawValueByName("coilsType"), amplifiedCoil) << "with a separate igniter";
    EXPECT_EQ(findBatteryCurve(map, node, coilsWizard, lists), distributorCoil);
    // 4167 rpm with 4 sparks per turn leave 3.6 ms, nearly all of it needed by this coil. The
    // dwell is not cut, as each coil here has its own cylinder.
    EXPECT_GT(dwellShare(4167, 4), 0.99) << "a coil for each cylinder has time enough";

    // Eight cylinders of a four-stroke engine need 4 sparks per turn. One distributor coil makes
    // them all, while two share them with 2 each.
    for (const auto& [distributors, sparksPerTurn] : {std::pair(1, 4), std::pair(2, 2)}) {
        map.setRawValueByName("numCylinders", 8);
        map.setRawValueByName("sparkDistribution", distributors);
        // The number of distributors changes which correction belongs to the coil, so the former
        // choice no longer counts until it is applied again.
        EXPECT_EQ(findBatteryCurve(map, node, coilsWizard, lists), noEntry) << "is still to be chosen";
        ASSERT_TRUE(applyBatteryCurve(map, node, coilsWizard, lists, distributorCoil));
        EXPECT_EQ(findBatteryCurve(map, node, coilsWizard, lists), distributorCoil);
        for (int rpm = 500; rpm <= 8000; rpm += 100)
            EXPECT_LT(dwellShare(rpm, sparksPerTurn), 0.72) << rpm;
        // The correction begins only where time runs short. At 2000 rpm the full dwell still fits.
        EXPECT_FLOAT_EQ(Calibration(map).table("dwellRPMCorr", 2000), 0);
    }
    map.setRawValueByName("sparkDistribution", 0);
    ASSERT_TRUE(applyBatteryCurve(map, node, coilsWizard, lists, distributorCoil));
    EXPECT_FLOAT_EQ(Calibration(map).table("dwellRPMCorr", 7000), 0) << "the distributor has gone";
}

// The correction over engine speed is the user's own as long as no distributor is involved. With
// one before or after the change, it has to be worked out again for the new coil.
TEST_F(SensorWizards, ACoilTakesOverNoDwellCorrectionWhereADistributorIsOrWas) {
    const eParamBlock& node = delivered.page("Ignition", "Ignition coils wizard");
    eMemoryMapTblEntry& correction = *map.getTable("dwellRPMCorr");
    eMemoryMapTblEntry& speeds = *map.getTable(correction.xBins);
    const int onPlug = 3, nearPlug = 4, ofDistributor = 8, ofOtherDistributor = 9;
    const struct {
        int distributors, coil;
        int nextDistributors, nextCoil;
    } cases[] = {
        {0, onPlug, 0, nearPlug},
        {0, onPlug, 1, ofDistributor},
        {1, ofDistributor, 0, onPlug},
        {2, ofDistributor, 0, onPlug},
        {1, ofDistributor, 1, ofOtherDistributor},
        {1, ofOtherDistributor, 2, ofDistributor},
        {1, ofDistributor, 1, ofDistributor},
    };
    // Each case starts from the delivered tables. Otherwise the correction and speeds of the case
    // before would be taken for the user's own.
    const auto delivery = map.tablesImage;
    for (const auto& [distributors, coil, nextDistributors, nextCoil] : cases) {
        SCOPED_TRACE(testing::Message() << distributors << " to " << nextDistributors << ", " << nextCoil);
        map.tablesImage = delivery;
        map.setRawValueByName("sparkDistribution", distributors);
        ASSERT_TRUE(applyBatteryCurve(map, node, coilsWizard, lists, coil));
        // Stretching the speeds by 0.9 makes sure that the correction is computed for the speeds
        // in the table and not for the delivered ones.
        for (int x = 0; x < speeds.width; ++x)
            speeds.setCellValue(x, 0, 0.9F * speeds.getCellValue(x, 0));
        map.getTable("dwellTime")->setCellValue(8, 0, 2.5F); // at 14 V
        // Stands for a correction of the user's own, which is looked for again after the change.
        correction.setCellValue(4, 0, -20);

        map.setRawValueByName("sparkDistribution", nextDistributors);
        ASSERT_TRUE(applyBatteryCurve(map, node, coilsWizard, lists, nextCoil));
        // The sum is 0 only if there was no distributor before and there is none now, and just
        // then the -20 may remain. Applying the same coil with the same distributor again replaces
        // it too.
        EXPECT_EQ(correction.getCellValue(4, 0) == -20, distributors + nextDistributors == 0) << "one's own";
        // Column 4 is left out because it may still hold the user's -20.
        for (int x = 5; x < correction.width; ++x) {
            const double rpm = speeds.getCellValue(x, 0), percent = correction.getCellValue(x, 0);
            const double share =
                dwellOfRunningEngine(map) * (1 + percent / 100) / timeBetweenSparks(map, rpm);
            EXPECT_LT(share, 0.71) << rpm;
            // Where the dwell is cut, it is cut no further than needed, so the share stays above
            // 0.66. Where there is time enough, the correction is 0.
            EXPECT_TRUE(share > 0.66 || percent == 0) << rpm;
        }
    }
}

// The lists give a time for each volt from 6 V on, so entry 3 belongs to 9 V and entry 7 to 13 V.
// A table with other voltages must get interpolated times and not the twelve numbers as they
// stand.
TEST_F(SensorWizards, BatteryCurvesFollowTheVoltagesOfTheirTable) {
    const struct {
        const char* item;
        const char* wizard;
        const CurveWizard& kind;
        const char* table;
    } cases[] = {
        {"Fueling", "Injectors wizard", injectorsWizard, "injOpeningTimeTbl"},
        {"Ignition", "Ignition coils wizard", coilsWizard, "dwellTime"},
    };
    // Twelve voltages from 9 to 14.5 V in half volts, so that 13.5 V lies between two entries of
    // the list.
    for (int x = 0; x < 12; ++x)
        map.getTable("vbattVBins")->setCellValue(x, 0, 9 + float(x) / 2);
    for (const auto& [item, wizard, kind, table] : cases) {
        // kind.list is a pointer to member that picks the injectors or the coils from the lists.
        const std::array<float, 12>& milliseconds = (lists.*kind.list)[0].milliseconds; // from 6 V on
        ASSERT_TRUE(applyBatteryCurve(map, delivered.page(item, wizard), kind, lists, 0));
        EXPECT_NEAR(Calibration(map).table(table, 9), milliseconds[3], 0.03) << table;
        EXPECT_NEAR(Calibration(map).table(table, 13), milliseconds[7], 0.03) << table;
        EXPECT_NEAR(Calibration(map).table(table, 13.5), (milliseconds[7] + milliseconds[8]) / 2, 0.03)
            << table;
    }
}

TEST_F(SensorWizards, APressureLineKeepsItsFractionsAndItsUnit) {
    // Only the pressures are given, and the voltages stay at their defaults. 2.5 V is then
    // halfway, which gives 5 of 10 bar, or 500 in the table that counts in kPa. At 0.2 V, below
    // the first point, the pressure stays at 0 and does not turn negative.
    const std::tuple<const char*, float, float, float> cases[] = {
        {"fuelPressureCal", 10, 2.5F, 5},
        {"acPressureCal", 10, 2.5F, 500},
        {"oilPressureCal", 6.8F, 4.5F, 6.8F},
        {"fuelPressureCal", 10, 0.2F, 0},
    };
    for (const auto& [name, highest, volts, expected] : cases) {
        ASSERT_TRUE(applyPressureSensor(map, sensors("Pressure sensors wizard"), tableOf(name),
                                        {.bar = {0, highest}}));
        EXPECT_FLOAT_EQ(float(Calibration(map).table(name, volts)), expected) << name;
    }
}

TEST_F(SensorWizards, EveryDeliveredPressureSensorReadsTrueInEveryTable) {
    for (const SensorTableChoice& choice : pressureTables) {
        const SensorTable table = tableOf(choice.table);
        // Sensors are described in bar, so readings of a kPa table are divided by 100 before they
        // are compared.
        const double perBar = table.values.unit() == "kPa" ? 100 : 1;
        for (int preset = 0; preset < std::ssize(lists.pressureSensors); ++preset) {
            PressureSensor sensor;
            sensor.choose(preset, lists.pressureSensors);
            ASSERT_TRUE(applyPressureSensor(map, sensors("Pressure sensors wizard"), table, sensor));
            // Besides both end points, two places in between show that the line is straight across
            // the breakpoints of the table.
            for (const float way : {0.0F, 0.25F, 0.75F, 1.0F}) {
                const float volts = std::lerp(sensor.volts[0], sensor.volts[1], way);
                EXPECT_NEAR(Calibration(map).table(choice.table, volts) / perBar,
                            std::lerp(sensor.bar[0], sensor.bar[1], way), 0.01)
                    << choice.table << ", sensor " << preset;
            }
        }
    }
}

TEST_F(SensorWizards, PointsOfTheUsersOwnReadTrueAsFarAsTheTableGoes) {
    // The line is continued beyond its two points: 1 bar at 1 V and 3 at 2 V make 2 bar per volt,
    // so 4.5 V reads 1 + 3.5 * 2 = 8. It ends at 0 and at the top of the table, 50 bar for oil and
    // 4000 kPa for the air conditioning. The bend has to lie where the line gets there, as in the
    // last case at 2.5 V, so the breakpoints may have to move.
    const struct {
        const char* table; ///< with breakpoints at 0.5 and 4.5 V
        std::array<float, 2> volts, bar;
        std::vector<std::pair<double, double>> readings;
    } cases[] = {
        {"oilPressureCal", {0, 5}, {0, 10}, {{0, 0}, {0.5, 1}, {5, 10}}},
        {"oilPressureCal", {1, 5}, {0, 10}, {{0.5, 0}, {1, 0}, {2, 2.5}, {5, 10}}},
        {"oilPressureCal", {1, 2}, {1, 3}, {{0.5, 0}, {1.5, 2}, {4.5, 8}}},
        {"oilPressureCal", {0.5F, 4}, {10, 0}, {{0.5, 10}, {3.825, 0.5}, {4.5, 0}}},
        {"oilPressureCal", {0.5F, 4.5F}, {60, 100}, {{0.5, 50}, {4.5, 50}}},
        {"acPressureCal", {0.5F, 4.5F}, {0, 80}, {{0.5, 0}, {1.5, 2000}, {2.5, 4000}, {4.5, 4000}}},
    };
    for (const auto& [name, volts, bar, readings] : cases) {
        // Each case works on a copy, so axes moved by one do not affect the next. tableOf would
        // refer to the fixture's map, hence the table is put together by hand.
        eMemoryMap copy(map);
        const SensorTable table{*copy.getTable(name), *copy.getTable(copy.getTable(name)->xBins)};
        ASSERT_TRUE(applyPressureSensor(copy, sensors("Pressure sensors wizard"), table,
                                        {PressureSensor::userDefined, 0, volts, bar}));
        // 0.2 % of the reading is allowed, but at least 0.02, because near zero the resolution of
        // the table counts for more.
        for (const auto& [at, expected] : readings)
            EXPECT_NEAR(Calibration(copy).table(name, at), expected, 0.002 * std::max(expected, 10.0))
                << name << " from " << volts[0] << " V at " << at;
    }
}

TEST_F(SensorWizards, OwnPressurePointsComeBack) {
    const eParamBlock& node = sensors("Pressure sensors wizard");
    const PressureSensor own{PressureSensor::userDefined, 6, {0.25F, 4.75F}, {1, 12.5F}};
    ASSERT_TRUE(applyPressureSensor(map, node, tableOf("oilPressureCal"), own));
    // The state holds the preset, the table and four numbers in steps of 1/256, low byte first.
    // 4.75 V * 256 = 1216 = 0x4C0 gives 0xC0, 4, and 12.5 bar gives 0x80, 12. The points chosen
    // here are whole steps and so come back exactly.
    EXPECT_THAT(map.getVariable("pressureWizardState")->elementBytes(),
                testing::ElementsAre(255, 6, 64, 0, 0xC0, 4, 0, 1, 0x80, 12));
    const PressureSensor again = PressureSensor::inUse(map, node, lists.pressureSensors);
    EXPECT_EQ(std::tie(again.preset, again.table, again.volts, again.bar),
              std::tie(own.preset, own.table, own.volts, own.bar));
}

TEST_F(SensorWizards, OpenWithWhatTheProjectHas) {
    const eParamBlock& pressure = sensors("Pressure sensors wizard");
    // Asks anew on each call, because the tests change the table in between and expect another
    // answer.
    const auto inUse = [&] { return PressureSensor::inUse(map, pressure, lists.pressureSensors); };
    EXPECT_EQ(inUse().preset, PressureSensor::userDefined);
    EXPECT_FLOAT_EQ(inUse().bar[1], 35) << "the AC sensor of a new project";
    // No wizard was run here. The sensor has to be recognised by the table alone, once its second
    // value is 600 kPa.
    map.getTable("acPressureCal")->setCellValue(1, 0, 600);
    EXPECT_EQ(lists.pressureSensors[inUse().preset].name, "6 bar gauge, 0.5-4.5 V");

    const eParamBlock& injectors = delivered.page("Fueling", "Injectors wizard");
    const auto curve = [&] { return findBatteryCurve(map, injectors, injectorsWizard, lists); };
    ASSERT_TRUE(applyBatteryCurve(map, injectors, injectorsWizard, lists, 3));
    EXPECT_EQ(curve(), 3);
    // One cell changed by hand is enough for the stored entry not to be trusted any more.
    map.getTable("injOpeningTimeTbl")->setRawCell(4, 2, 1234);
    EXPECT_EQ(curve(), noEntry);

    const eParamBlock& clt = sensors("CLT sensor wizard");
    map.getTable("cltTbl")->setRawCell(3, 0, 99);
    EXPECT_EQ(TemperatureSensor::inUse(map, clt, lists.temperatureSensors).preset, noEntry);
}

// One wizard serves several tables. All of them are filled first and only then asked, so an answer
// cannot rest on having been the last one written.
TEST_F(SensorWizards, EachTableShowsTheSensorThatItHas) {
    const eParamBlock& pressure = sensors("Pressure sensors wizard");
    const eParamBlock& temperature = sensors("Other temperature sensors wizard");
    constexpr int tables = std::size(pressureTables);
    // The same index runs through both lists of tables below, so they must be equally long.
    ASSERT_EQ(std::size(temperatureTables), tables);
    const int firstGauge = 12;
    const auto sensorOf = [](int table) { return (table + 6) % tables; }; // the first one for oil
    for (int table = 0; table < tables; ++table) {
        PressureSensor gauge{.table = table};
        gauge.choose(firstGauge + table, lists.pressureSensors);
        ASSERT_TRUE(applyPressureSensor(map, pressure, tableOf(pressureTables[table].table), gauge));

        TemperatureSensor thermistor{.table = table};
        thermistor.choose(sensorOf(table), lists.temperatureSensors);
        const SensorTable target = tableOf(temperatureTables[table].table);
        const auto columns = buildTemperatureTable(steinhartHartCoefficients(thermistor.points), target, 2200,
                                                   usualRanges(target));
        ASSERT_TRUE(applyTemperatureSensor(map, temperature, target, thermistor, *columns));
    }
    for (int table = 0; table < tables; ++table) {
        const auto gauge = PressureSensor::inUse(map, pressure, lists.pressureSensors, table);
        PressureSensor chosen;
        chosen.choose(firstGauge + table, lists.pressureSensors);
        EXPECT_EQ(std::tie(gauge.volts, gauge.bar), std::tie(chosen.volts, chosen.bar)) << table;
        // A table that takes absolute pressure may name another entry, as long as its voltages and
        // pressures are the same.
        EXPECT_TRUE(gauge.preset == chosen.preset || pressureTables[table].takesAbsolute) << table;
        const auto thermistor = TemperatureSensor::inUse(map, temperature, lists.temperatureSensors, table);
        EXPECT_EQ(thermistor.preset, sensorOf(table));
        EXPECT_TRUE(thermistor.isIn(tableOf(temperatureTables[table].table))) << table;
    }
    // The resistance of these sensors falls with heat, so a voltage near 0 has to read as hot.
    EXPECT_GT(Calibration(map).table("oilTempCal", 0.1), 140) << "hot oil";
}

// A thermistor is applied to one table, then the stored state is overwritten with another sensor.
// Opening the wizard again must still describe what the table really holds.
TEST_F(SensorWizards, EveryThermistorReachesItsAlarmAndIsKnownAgainBehindAnotherTables) {
    std::vector<std::tuple<const char*, int, wxString>> places{{"CLT sensor wizard", 0, "cltTbl"},
                                                               {"IAT sensor wizard", 0, "iatTbl"}};
    for (int i = 0; i < std::ssize(temperatureTables); ++i)
        places.emplace_back("Other temperature sensors wizard", i, temperatureTables[i].table);

    for (const auto& [wizard, place, name] : places) {
        const SensorTable table = tableOf(name);
        // Oil and cylinder heads may run hotter than coolant or air before an alarm is due, so
        // their tables have to reach further.
        const int alarm = name == "oilTempCal" || name == "cylinderHeadTempCal" ? 140 : 110; // °C
        for (const int pullUp : {1000, 2200, 2490, 3300, 4700, 10000}) {
            for (int entry = 0; entry < std::ssize(lists.temperatureSensors); ++entry) {
                SCOPED_TRACE(testing::Message() << name << ", " << pullUp << " Ohm, sensor " << entry);
                TemperatureSensor sensor{.table = place, .pullUpOhms = pullUp};
                sensor.choose(entry, lists.temperatureSensors);
                const auto columns = buildTemperatureTable(steinhartHartCoefficients(sensor.points), table,
                                                           float(pullUp), usualRanges(table));
                ASSERT_TRUE(columns);
                // The first column has the lowest voltage and so the highest temperature. Pull-ups
                // from 4700 Ohm on are exempt: they press the voltage of a hot sensor so low that
                // the table may end earlier.
                EXPECT_TRUE(columns->front().celsius > alarm || pullUp >= 4700) << columns->front().celsius;
                ASSERT_TRUE(applyTemperatureSensor(map, sensors(wizard), table, sensor, *columns));

                TemperatureSensor other;
                other.choose((entry + 5) % int(lists.temperatureSensors.size()), lists.temperatureSensors);
                // With no columns given, the table keeps the first sensor while the state names
                // the other one.
                ASSERT_TRUE(applyTemperatureSensor(map, sensors(wizard), table, other, {}));
                auto again = TemperatureSensor::inUse(map, sensors(wizard), lists.temperatureSensors, place);
                EXPECT_TRUE(again.isIn(table)) << again.pullUpOhms;
                // If the entry was recognised, there is nothing to put right. Otherwise the points
                // come from the table, and the pull-up entered by the user must still make them
                // match it.
                if (again.preset != noEntry) continue;
                again.takePullUp(pullUp, table);
                EXPECT_TRUE(again.isIn(table)) << "the user puts the pull-up right";
            }
        }
    }
}

TEST_F(SensorWizards, AMistypedPressurePointCanBePutRight) {
    const eParamBlock& node = sensors("Pressure sensors wizard");
    // Numbers the four inputs: 0 and 1 are the voltages, 2 and 3 the pressures. It returns a
    // reference, so the same lambda serves for reading and for overwriting.
    const auto point = [](auto& sensor, int i) -> auto& {
        return i < 2 ? sensor.volts[i] : sensor.bar[i - 2];
    };
    // Both images are put back before each mistake, so it meets a project without any trace of the
    // right points.
    const auto variables = map.variablesImage;
    const auto tables = map.tablesImage;
    for (int table = 0; table < std::ssize(pressureTables); ++table) {
        const SensorTable target = tableOf(pressureTables[table].table);
        map.tablesImage = tables;
        // 0.57 V is no multiple of 1/256 and comes back from the state slightly rounded. The table
        // must come out the same all the same.
        const PressureSensor right{PressureSensor::userDefined, table, {0.57F, 4.43F}, {0.33F, 10}};
        ASSERT_TRUE(applyPressureSensor(map, node, target, right));
        const auto expected = map.tablesImage;
        // Each of the four numbers is mistyped in turn, some so far that the line leaves the range
        // of the table. What was cut off there could not be recovered from the table.
        for (const auto& [mistyped, number] :
             {std::pair(0, 3.57F), std::pair(1, 0.64F), std::pair(2, 33.0F), std::pair(3, 100.0F)}) {
            map.variablesImage = variables;
            map.tablesImage = tables;
            PressureSensor wrong = right;
            point(wrong, mistyped) = number;
            ASSERT_TRUE(applyPressureSensor(map, node, target, wrong));
            // Only the wrong number is corrected. The other three are those that the wizard shows
            // on reopening, so they have to come from the state and not from the distorted table.
            PressureSensor corrected = PressureSensor::inUse(map, node, lists.pressureSensors, table);
            point(corrected, mistyped) = point(right, mistyped);
            ASSERT_TRUE(applyPressureSensor(map, node, target, corrected));
            // The detour must end in the very table that the right numbers give at once, byte for
            // byte.
            EXPECT_TRUE(map.tablesImage == expected) << pressureTables[table].table << ", " << number;
        }
    }
}

TEST_F(SensorWizards, AStateVariableThatIsTooShortIsLeftAlone) {
    auto& node = const_cast<eParamBlock&>(sensors("Pressure sensors wizard"));
    // Points the wizard at a variable that is too small for its ten bytes. Writing them regardless
    // would overrun the variables behind it, so the state is left out while the table is still
    // filled.
    node.wndParam2 = "coilsWizardPreset";
    const auto before = map.variablesImage;
    ASSERT_TRUE(applyPressureSensor(map, node, tableOf("oilPressureCal"), {.preset = 255}));
    EXPECT_TRUE(map.variablesImage == before);
}

TEST_F(SensorWizards, ThreePointsGiveTheThermistorsCurve) {
    EXPECT_NEAR(curve.a, 1.2815e-3, 1e-7);
    EXPECT_NEAR(curve.b, 2.6362e-4, 1e-8);
    EXPECT_NEAR(curve.c, 1.4013e-7, 1e-11);
    EXPECT_NEAR(steinhartHartTemperature(2200, curve), 23.2, 0.05);
    EXPECT_TRUE(curve.describesNtc());

    // The first set falls with temperature and still gives no usable curve. The others rise, stay
    // level, or name one temperature three times, which leaves the equations without a solution.
    const ThermistorPoints others[] = {{{{-40, 45000}, {0, 5000}, {100, 200}}},
                                       {{{0, 100}, {50, 200}, {100, 300}}},
                                       {{{0, 500}, {50, 500}, {100, 500}}},
                                       {{{20, 900}, {20, 500}, {20, 100}}}};
    for (const ThermistorPoints& points : others)
        EXPECT_FALSE(steinhartHartCoefficients(points).describesNtc()) << points[0].ohms;
}

TEST_F(SensorWizards, RangesThatLeaveNoRisingAxisAreRefused) {
    const SensorTable table = tableOf("cltTbl");
    // One range runs backwards, the other is too narrow for its place. Both must give the text for
    // the user instead of columns.
    for (const ThermistorRanges& ranges : {ThermistorRanges{3, 2}, ThermistorRanges{3, 3.1F}})
        EXPECT_EQ(buildTemperatureTable(curve, table, 2200, ranges).error(),
                  localizedText(Text::sensorRangesTooNarrow));
    EXPECT_EQ(buildTemperatureTable(curve, table, 2200, {0.3F, 0.41F})->size(), 5u);
}

// The axis is read as it stands: raw 0, 128 and 255 are 0, 2.51 and 5 V. In the middle sensor and
// pull-up are nearly equal, about 2200 Ohm, which this curve puts at 23 °C. At the ends the
// resistance would be zero or infinite, so the temperature stops at the limits of the table, 215
// and -40.
TEST_F(SensorWizards, ATableOfAnotherWidthKeepsItsAxis) {
    const SensorTable table = tableOf("cltTbl");
    table.values.width = 3;
    for (int x = 0; x < 3; ++x)
        table.voltages.setRawCell(x, 0, std::array{0, 128, 255}[x]);
    const TemperatureColumns columns = *buildTemperatureTable(curve, table, 2200, {});
    EXPECT_EQ(std::tuple(columns[0].celsius, columns[1].celsius, columns[2].celsius),
              std::tuple(215, 23, -40));
    EXPECT_EQ(columns[2].volts, 5);
}

TEST_F(SensorWizards, ALargeResistanceCountsWhole) {
    const TemperatureSensor sensor{.points = {{{-40, 100700}, {20, 3520}, {100, 177}}}};
    const SteinhartHartCoefficients large = steinhartHartCoefficients(sensor.points);
    EXPECT_NEAR(steinhartHartTemperature(100700, large), -40, 0.01);
    ASSERT_TRUE(applyTemperatureSensor(map, sensors("CLT sensor wizard"), tableOf("cltTbl"), sensor, {}));
    // Resistances are stored in steps of 2 Ohm, since 100700 would not fit into 16 bits: 50350 is
    // 0xC4AE, low byte first. The odd 177 becomes 88. The temperatures are single signed bytes,
    // with -40 as 0xD8.
    EXPECT_THAT(map.getVariable("cltWizardState")->elementBytes(),
                testing::ElementsAre(0, 0xD8, 20, 100, 0xAE, 0xC4, 0xE0, 6, 88, 0));
}

// For a sensor of the user's own, the ten bytes of state are taken up by the preset, three
// temperatures and three resistances. Its pull-up has to be worked out from the table, for which 1
// % is allowed, while that of a listed sensor must be exact.
TEST_F(SensorWizards, ThePullUpComesBack) {
    const eParamBlock& node = sensors("CLT sensor wizard");
    const SensorTable table = tableOf("cltTbl");
    // Even resistances, which the steps of 2 Ohm of the state keep without loss.
    const ThermistorPoints own{{{-20, 16000}, {20, 2600}, {80, 330}}};
    for (const int pullUp : {1000, 2490, 4700}) {
        for (const int preset : {3, noEntry}) {
            TemperatureSensor sensor{.points = own};
            if (preset != noEntry) sensor.choose(preset, lists.temperatureSensors);
            sensor.pullUpOhms = pullUp;
            const auto columns = buildTemperatureTable(steinhartHartCoefficients(sensor.points), table,
                                                       float(pullUp), usualRanges(table));
            ASSERT_TRUE(applyTemperatureSensor(map, node, table, sensor, *columns));
            const auto again = TemperatureSensor::inUse(map, node, lists.temperatureSensors);
            EXPECT_EQ(again.preset, preset);
            EXPECT_EQ(again.points[1].ohms, sensor.points[1].ohms);
            EXPECT_NEAR(again.pullUpOhms, pullUp, preset == noEntry ? 0.01 * pullUp : 0);
            EXPECT_TRUE(again.isIn(table)) << pullUp;
        }
    }
}

TEST_F(SensorWizards, ATableThatIsNoSensorsTellsNoPullUp) {
    const eParamBlock& node = sensors("CLT sensor wizard");
    const SensorTable table = tableOf("cltTbl");
    const ThermistorPoints own{{{-20, 16000}, {20, 2600}, {80, 330}}};
    // In a table that says nothing, the listed sensor keeps the 1000 Ohm last used, while points
    // of the user's own fall back to 2200.
    for (const auto& [preset, last, expected] :
         {std::tuple(3, 1000, 1000), std::tuple(noEntry, 1000, 2200)}) {
        TemperatureSensor sensor{.points = own, .pullUpOhms = last};
        if (preset != noEntry) sensor.choose(preset, lists.temperatureSensors);
        ASSERT_TRUE(applyTemperatureSensor(map, node, table, sensor, {}));
        // The same 80 °C at every voltage fits no thermistor, so no pull-up can be worked out from
        // it.
        for (int x = 0; x < table.values.width; ++x)
            table.values.setCellValue(x, 0, 80);
        auto next = TemperatureSensor::inUse(map, node, lists.temperatureSensors);
        EXPECT_EQ(next.pullUpOhms, expected) << preset;
        EXPECT_FALSE(next.isIn(table));
        // Choosing another entry afterwards must not change the pull-up, which belongs to the
        // ECU's input and not to the sensor.
        next.choose(5, lists.temperatureSensors);
        EXPECT_EQ(next.pullUpOhms, expected) << preset;
    }
}

TEST_F(SensorWizards, ACoolantSensorKnowsFrost) {
    for (const eTemperatureCal& sensor : lists.temperatureSensors) {
        TemperatureSensor chosen;
        // The position in the list is the distance from its first element, so the loop has to run
        // over references and not over copies.
        chosen.choose(int(&sensor - lists.temperatureSensors.data()), lists.temperatureSensors);
        const auto columns =
            buildTemperatureTable(steinhartHartCoefficients(chosen.points), tableOf("cltTbl"), 2200, {});
        // The last column has the highest voltage and therefore the lowest temperature.
        EXPECT_LE(columns->back().celsius, -20) << sensor.name;
    }
}

TEST_F(SensorWizards, EveryDeliveredThermistorsTableMeetsItsPoints) {
    // Ten columns lie far apart, and the curve bends between them.
    for (const auto& [table, tolerance] : {std::pair("cltTbl", 1.5), std::pair("oilTempCal", 3.1)}) {
        const char* const name = table;
        for (int preset = 0; preset < std::ssize(lists.temperatureSensors); ++preset) {
            TemperatureSensor sensor;
            sensor.choose(preset, lists.temperatureSensors);
            const auto columns =
                buildTemperatureTable(steinhartHartCoefficients(sensor.points), tableOf(name), 2200, {});
            // The state goes to the coolant wizard for both tables, which does no harm here
            // because only the table is read afterwards.
            ASSERT_TRUE(
                applyTemperatureSensor(map, sensors("CLT sensor wizard"), tableOf(name), sensor, *columns));
            for (const auto [celsius, ohms] : sensor.points) {
                // Sensor and pull-up divide 5 V: 2500 Ohm against 2200 give 5 * 2500 / 4700 = 2.66
                // V.
                const double volts = 5.0 * ohms / (ohms + 2200);
                const auto read = [&](int steps) {
                    return Calibration(map).table(name, volts + steps / 51.0);
                };
                // Where the curve is steep, a single step of the axis, 1/51 V, can mean more than
                // the tolerance. There it is enough if the true temperature lies between the
                // readings one step to either side.
                EXPECT_TRUE(std::abs(read(0) - celsius) <= tolerance ||
                            (read(1) <= celsius && celsius <= read(-1)))
                    << name << ", sensor " << preset << ": " << read(0) << " for " << celsius;
            }
        }
    }
}
