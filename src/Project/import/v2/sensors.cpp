/*
 * Converts the sensor and input settings of an old project: pull-ups, throttle and pedal,
 * temperatures, oxygen sensors, pressures, gear detection and vehicle speed. convertSensorsInputs
 * runs the group converters in turn, and all of them read the old project and write the new one
 * through the same importer. Much of the work is giving calibration curves that shared one voltage
 * axis an axis of their own, and renumbering sources whose codes have changed. Where the new
 * project has no direct counterpart, the user gets a warning.
 */
#include "Foundation/texts/textNames.h"
#include "Project/import/v2/v2Groups.h"

namespace {

void convertThrottle(eProjectImporter& importer) {
    // Without electronic throttle the old TPS limits describe the throttle itself and keep their
    // names.
    if (!importer.isOn("etcEnable")) {
        importer.set("tpsInputMain", 0);
        importer.copy({"tpsMin", "tpsMax"});
        importer.addReport("TPS configuration imported.\n");
        return;
    }
    const bool isInverted = importer.isOn("etcPosSeneorInvAin");
    importer.set("ppsFunction", 1);
    importer.set("ppsInputMain", 1);
    // With electronic throttle the old TPS limits belong to the pedal and become the PPS limits.
    // The throttle takes its input and limits from the etc settings. For an inverted sensor the
    // two ends change places: etcPositionMin goes to tpsMax and etcPositionMax to tpsMin.
    importer.copy({{"ppsMin", "tpsMin"},
                   {"ppsMax", "tpsMax"},
                   {"tpsInputMain", "etcPosSeneorAin"},
                   {isInverted ? "tpsMax" : "tpsMin", "etcPositionMin"},
                   {isInverted ? "tpsMin" : "tpsMax", "etcPositionMax"}});
    importer.addReport(
        "TPS and PPS configuration imported. Please setup check inputs and check function!!!\n");
}

/// A sensor on an analog input whose calibration keeps its name.
void convertCalibratedInput(eProjectImporter& importer, const char* input, const char* label,
                            const wxString& curve) {
    importer.copy({input});
    // The old curves share the axis voltage5VBins, while each new curve has its own, named after
    // it: oilTempCal gets oilTempCalBins.
    importer.convertTableWithAxes({label, curve, "voltage5VBins", curve, curve + "Bins"});
}

/// Sensors that had an input of their own and now are custom temperature 1, 2 …
constexpr struct {
    const char* input;
    const char* label;
    const char* curve;
    // Written to customTemperatureN to tell what the custom sensor measures.
    int kind;
} customTemperatures[] = {
    {"diffOilTempInput", "Diff oil temp. as a Custom temperature 1", "diffOilTempCal", 5},
    {"gearBoxTempInput", "Gearbox oil temp. as a Custom temperature 2", "gearBoxOilTempCal", 7},
    {"preICTempInput", "Pre IC temp. as a Custom temperature 3", "preIntercoolerAirTempCal", 2},
    {"psFluidTempInput", "Power steering fluid as a Custom temperature 4", "powerSteeringFluidTempCal", 4},
};

void convertTemperatures(eProjectImporter& importer) {
    // CLT and IAT used one common voltage axis; it is converted twice, once into the separate axis
    // of each curve.
    importer.convertTableWithAxes({"CLT", "cltTbl", "voltage5VTempBins", "cltTbl", "voltage5VCLTBin"});
    importer.convertTableWithAxes({"IAT", "iatTbl", "voltage5VTempBins", "iatTbl", "voltage5VIATBin"});
    if (importer.isOn("oilTempInput"))
        convertCalibratedInput(importer, "oilTempInput", "Engine oil", "oilTempCal");
    if (importer.isOn("acEvapTemp")) convertCalibratedInput(importer, "acEvapTemp", "AC evap", "acEvapCal");
    // An old value below 1 is not carried over. The new input is then set to 1 and the curve is
    // left alone.
    if (importer.source("fuelTempInput") >= 1)
        convertCalibratedInput(importer, "fuelTempInput", "Fuel temperature", "fuelTemperatureCal");
    else
        importer.set("fuelTempInput", 1);

    for (int n = 0; const auto& sensor : customTemperatures) {
        // Counted before the test, so a sensor keeps its number even if earlier ones are unused.
        // With only preICTempInput in use, it still becomes custom temperature 3, as its label
        // says. Moving a row of the table would therefore change the numbers.
        ++n;
        if (importer.source(sensor.input) <= 0) continue;
        importer.copy({{numbered("customTemperatureInput%d", n), sensor.input}});
        importer.convertTableWithAxes({sensor.label, sensor.curve, "voltage5VBins",
                                       numbered("customTemp%dCal", n), numbered("customTemp%dCalBins", n)});
        importer.set(numbered("customTemperature%d", n), sensor.kind);
    }
}

void convertMapSensors(eProjectImporter& importer) {
    constexpr int builtInSensorAsInput = 14;
    importer.addReport("Copy MAP and BARO sensors settings\n");
    const bool isBuiltIn = importer.isOn("useBuiltInMap");
    // The built-in sensor can be used with the user's own MAP calibration. The new project
    // expresses this as an ordinary analog sensor: the built-in option goes off and the input
    // becomes 14. A built-in sensor without recalibration keeps the option on, and an external one
    // keeps its old input.
    const bool isRecalibrated = isBuiltIn && importer.isOn("useMapCalibrationForInternalMAPSensorAin");
    importer.set("useBuiltInMap", isBuiltIn && !isRecalibrated);
    importer.set("mapAnalogIn", isRecalibrated ? builtInSensorAsInput : importer.source("mapAnalogIn"));
    // Depends on the old switch, so the offset is copied for a recalibrated sensor too, although
    // useBuiltInMap is then written as off.
    if (isBuiltIn) importer.copy({"builtInMAPOffset"});
    // The old filter was a plain switch; on becomes level 2 and off becomes 0.
    importer.set("mapDigitalFilter", importer.isOn("enableMAPFilter") ? 2 : 0);
    importer.copy({"baroOption", "baroAnalogInput"});
    importer.copyTwoPointCurve("baroSensorCal", "baro5VBins", 3);
    importer.copyTwoPointCurve("mapSensorCal", "map5VBins", 3);
}

constexpr struct {
    const char* input;
    const char* label;
    // Also names the voltage axis of the new curve, by adding Bins.
    const char* curve;
} pressureSensors[] = {
    {"acPressure", "AC", "acPressureCal"},
    {"backpressureInput", "Back", "backPressureCal"},
    {"coolantPressureInput", "Coolant", "coolantPressureCal"},
    {"crankCasePressureInput", "Crank case", "crankCasePressureCal"},
    {"diffPressureInput", "Differential", "diffPressureCal"},
    {"fuelPressureInput", "Fuel", "fuelPressureCal"},
    {"oilPressureInput", "Oil", "oilPressureCal"},
};

void convertPressures(eProjectImporter& importer) {
    for (const auto& sensor : pressureSensors) {
        // A sensor without an input is skipped together with its curve, so the new project keeps
        // what it had there.
        if (!importer.isOn(sensor.input)) continue;
        importer.addReport(wxString::Format("Copy %s pressure sensors settings\n", sensor.label));
        importer.copy({sensor.input});
        importer.copyTwoPointCurve(sensor.curve, wxString(sensor.curve) + "Bins");
    }
    importer.warnOf(
        {{"oilPressureSwitch", "Oil pressure switch was used in V2 project. Please setup the switch in V3 "
                               "and assign it to Oil pressure input!\n"}});
}

/// The tolerance was a share of the gap to the next gear, and is one of the ratio now.
void convertGearRatios(eProjectImporter& importer) {
    std::array<int, 6> ratios;
    for (int gear = 1; int& ratio : ratios) {
        // The four lowest bits are dropped and the rest is multiplied by 4, so a raw 1000 becomes
        // 62 and is written as 248. The lower clamp turns a ratio that shifts down to 0 into 1.
        // The array keeps the unscaled values, which is enough for the tolerance below, as only
        // their proportions matter there.
        ratio = importer.source(numbered("gearRatio%d", gear)) >> 4;
        importer.set(numbered("gearRatio%d", gear++), std::clamp(ratio * 4, 1, 60000));
    }
    importer.copy({{"gearDelay", "gearDelay", 1.25}});
    // The tolerance can be converted only when all six ratios are positive and strictly rising,
    // which also keeps the divisor above zero. Otherwise, for example with a 0 for an unused sixth
    // gear, it is not written here.
    if (ratios[0] > 0 && std::ranges::adjacent_find(ratios, std::greater_equal()) == ratios.end()) {
        // One tolerance has to serve every gear, so the smallest is taken, starting from a cap of
        // 50. With an old tolerance of 30 and ratios 60, 90, 120, 150, 180, 210, the pairs give
        // 10, 7, 6, 5 and 4 in integer division, and 4 is written. The final limit of 1 keeps
        // rounding from producing 0.
        int tolerance = 50;
        // A gap is the smaller share of the higher of its two gears.
        for (std::size_t higher = 1; higher < ratios.size(); ++higher)
            tolerance = std::min(tolerance, importer.source("gearRatioTolerance") *
                                                (ratios[higher] - ratios[higher - 1]) / ratios[higher]);
        importer.set("gearRatioTolerance", std::max(tolerance, 1));
    }
    importer.addWarning(Text::v2GearRatiosRescaled);
}

void convertGears(eProjectImporter& importer) {
    const int detection = importer.source("gearDetectionType");
    if (detection == 1) {
        importer.addReport("Gearbox sensor config detected\n");
        importer.set("gearDetectionType", 0);
        importer.copy({"gearSensorInput"});
        for (int i = 0; i < 9; ++i) {
            // The old curve has one value per gear position, the new one a band around it. The
            // band is 5 raw steps to each side and is cut at the ends of the 0 to 255 range: 100
            // gives 95 and 105, while 3 gives 0 and 8.
            const int middle = importer.sourceTable("gearSensorCal").getRawCell(i, 0);
            importer.destTable("gearSensorCalLower").setRawCell(i, 0, std::clamp(middle - 5, 0, 255));
            importer.destTable("gearSensorCalUpper").setRawCell(i, 0, std::clamp(middle + 5, 0, 255));
        }
    } else {
        importer.addReport("Calculated gear detection\n");
        // The codes have moved: the sensor was 1 and is 0 now, calculated detection 0 becomes 2,
        // and all other values become 1.
        importer.set("gearDetectionType", detection == 0 ? 2 : 1);
        convertGearRatios(importer);
        importer.addReport("Gear ratios copied\n");
    }
    importer.set("numGears", detection == 1 ? 7 : 6);
    importer.addWarning(Text::v2VerifyGearCount);
}

// For speed measured as pulses on one input; axleSource is the new code of that input, and the old
// frequency divider applies to the driven axle.
void convertPulsedSpeed(eProjectImporter& importer, int axleSource) {
    importer.set("vssSource", 1);
    importer.set("drivenAxleSource", axleSource);
    importer.copy({{"drivenAxleDivider", "vssFreqDivider"}});
}

void convertWheelSpeeds(eProjectImporter& importer, int wheelSource) {
    importer.set("wheelSpeedSource", wheelSource);
    importer.set("vssSource", 3);
    // These two detection types also tell which axle is driven: 2 becomes source 1 and 3 becomes
    // source 2. With other types the driven axle is not set here.
    if (const int detection = importer.source("gearDetectionType"); detection == 2 || detection == 3) {
        importer.set("drivenAxleSource", detection - 1);
        importer.addWarning(Text::v2VerifyDrivenAxle);
    }
}

void convertVehicleSpeed(eProjectImporter& importer) {
    importer.copy({"speedRatio"});
    // The old source codes are translated one by one. Sources 3 and 6 have no counterpart, so they
    // only give a warning and vssSource is not written; the same goes for an unknown code, but
    // silently.
    switch (importer.source("vssSource")) {
    case 0:
        importer.addReport("Copy VSS sensor input configuration\n");
        importer.copy({"VSSPullup", "VSSSensorType", "VSSTrigerEdge", {"VSSInputFilter", "VSSFilter"}});
        convertPulsedSpeed(importer, 3);
        break;
    case 1:
        importer.addReport("Copy Vehicle specific CAN wheelspeed configuration\n");
        convertWheelSpeeds(importer, 1);
        break;
    case 2:
        importer.addReport("Copy VSS Flex Fuel input configuration\n");
        convertPulsedSpeed(importer, 5);
        break;
    case 3:
        importer.addWarning("GPS speed source is not directly supported. Use User CAN.\n");
        break;
    case 4:
        importer.addReport("Copy VARNOSTEK Wheel speed to CAN (id 0x663) configuration\n");
        convertWheelSpeeds(importer, 3);
        break;
    case 5:
        importer.addReport("Copy VARNOSTEK GPS module (base id 0x646) configuration\n");
        importer.set("vssSource", 5);
        break;
    case 6:
        importer.addWarning("VARNOSTEK GPS at ID 0x648 is not supported. Use ID 0x646 or 0x400 instead. \n");
        break;
    }

    // Source 1 becomes 5, the same code the Flex Fuel input has for the driven axle above, and
    // source 2 becomes 4. Any other value leaves the setting alone.
    if (const int axle = importer.source("nonDrivenAxleSource"); axle == 1 || axle == 2) {
        importer.addReport(axle == 1 ? "Non driven axle Flex Fuel copied\n"
                                     : "Non driven axle CAM#2 copied\n");
        importer.set("nonDrivenAxleSource", axle == 1 ? 5 : 4);
    }
}

} // namespace

void convertSensorsInputs(eProjectImporter& importer) {
    importer.advanceProgress();
    importer.addSection("Sensors and inputs");
    importer.copy({"an1Pullup", "an2Pullup", "an3Pullup", "an4Pullup", "an5Pullup", "an6Pullup", "cltPullup",
                   "iatPullup"});
    importer.addReport("\nAnalog inputs pullups imported\n");
    convertThrottle(importer);
    convertTemperatures(importer);

    importer.addReport("Copy oxygen sensors settings\n");
    importer.copy({"oxygenSensorType", "wboFuelType", "useWBOHeaterForNBOSensor", "wboHeaterMode",
                   "wboAFRAt0V", "wboAFRAt5V", "wboExtCtrlInput", "wbo2Enable", "wbo2AFRAt0V", "wbo2AFRAt5V",
                   "wbo2ExtCtrlInput"});
    // The brake and clutch inputs are not copied, because they are now chosen among the switches;
    // the user has to assign them again.
    importer.warnOf(
        {{"brakePedalInput", "Due to the change in conception of activation inputs please define Brake "
                             "switch input in Switches\\Clutch,brake \n"},
         {"clutchPedalInput", "Due to the change in conception of activation inputs please define Clutch "
                              "switch input in Switches\\Clutch, brake \n"}});
    convertMapSensors(importer);
    convertPressures(importer);

    importer.addReport("Steering wheel sensor offset\n");
    importer.copy({"steeringWheelSensorOffset"});
    if (importer.isOn("fuelLevel")) {
        importer.addReport("Fuel level sensor and calibration\n");
        convertCalibratedInput(importer, "fuelLevel", "Fuel level cal. table", "fuelLevelCal");
    }
    convertGears(importer);
    convertVehicleSpeed(importer);
}
