/*
 * Converts the sensor inputs, their calibrations, vehicle speed and gear detection. Analog inputs
 * are remapped first, and the optional ones get a calibration only if the old project had assigned
 * them. Settings whose meaning has changed are recalculated into the new form. A sensor that
 * cannot be expressed throws and ends the import, while CAN speed, CAN gear and the barometer
 * offset only leave a warning.
 */
#include "Foundation/helpers/runMode.h"
#include "Foundation/texts/textNames.h"
#include "Project/import/v1/v1Groups.h"

namespace {

void convertTemperatures(eProjectImporterV1& importer) {
    importer.convertCurve({"cltTbl", "voltage5VCLTBin", "voltage5VTempBins"});
    importer.convertCurve({"iatTbl", "voltage5VIATBin", "voltage5VTempBins"});
    if (isVetrano())
        importer.copy({{"vetranoCLTAlternativeInput", "cltAlternativeInput"},
                       {"vetranoIATAlternativeInput", "iatAlternativeInput"}});
    else if (importer.isOn("cltAlternativeInput") || importer.isOn("iatAlternativeInput"))
        importer.addWarning(Text::v1AlternativeInputsNote);
}

/// A line from the offset at 0 V to offset + range at 5 V. It now begins where it crosses zero pressure.
void convertLinearMapSensor(eProjectImporterV1& importer) {
    const int offset = importer.source("mapOffset"), range = importer.source("mapRange");
    // A positive range keeps the division below valid, and a positive sum means that the line is
    // above zero pressure at 5 V.
    if (range <= 0 || offset + range <= 0) throwImportError(Text::v1ExternalMapInvalid);
    eMemoryMapTblEntry &voltages = importer.destTable("map5VBins"),
                       &pressures = importer.destTable("mapSensorCal");
    // With offset -20 and range 200 the line starts at 0.5 V and 0, and ends at 5 V and 180. An
    // offset of 10 starts at 0 V and 10 instead.
    importer.setCellChecked(voltages, 0, 0, offset < 0 ? offset * -5.0f / range : 0);
    importer.setCellChecked(voltages, 1, 0, 5);
    for (const int i : {0, 1})
        importer.setCellChecked(pressures, i, 0,
                                std::max(0.0f, voltages.getCellValue(i, 0) * range / 5 + offset));
}

void convertMapSensors(eProjectImporterV1& importer) {
    importer.copy({"useBuiltInMap", "builtInMAPOffset"});
    // The built-in sensor needs neither an input nor a calibration from the old project.
    if (!importer.isOn("useBuiltInMap")) {
        importer.remapAnalogInput("mapAnalogIn");
        if (importer.isOn("mapUseTable"))
            importer.convertPressureCalibration("mapSensorCal", "map5VBins", "map5VBins");
        else
            convertLinearMapSensor(importer);
    }
    importer.set("baroOption", 0);
    if (importer.isOn("baroSensorOffset")) importer.addWarning(Text::v1BaroOffsetNotImported);
}

void convertOtherAnalogInputs(eProjectImporterV1& importer) {
    const std::pair<const char*, wxString> curves[] = {
        {"oilTempInput", "oilTempCal"}, {"fuelLevel", "fuelLevelCal"}, {"acEvapTemp", "acEvapCal"}};
    for (const auto& [input, curve] : curves)
        importer.remapAnalogInput(input);
    for (const auto& [input, curve] : curves)
        if (importer.isOn(input)) importer.convertCurve({curve, curve + "Bins", "voltage5VBins"});

    for (const wxString pressure : {"oilPressure", "fuelPressure"}) {
        importer.remapAnalogInput(pressure + "Input");
        if (importer.isOn(pressure + "Input"))
            importer.convertPressureCalibration(pressure + "Cal", "voltage5VBins", pressure + "CalBins");
    }
}

void convertOxygenSensor(eProjectImporterV1& importer) {
    const int type = importer.source("oxygenSensorType");
    if (type > 2) throwImportError(Text::v1UnknownOxygenSensor);
    // Types 0 and 1 keep their number, and 2 becomes 3.
    importer.set("oxygenSensorType", type == 2 ? 3 : type);
    importer.copy({"wboFuelType", "wboAFRAt0V", "wboAFRAt5V"});
    importer.remapAnalogInput("wboExtCtrlInput");
    importer.copy({"useWBOHeaterForNBOSensor"});
}

void convertVehicleSpeed(eProjectImporterV1& importer) {
    importer.copy({"speedRatio", "VSSPullup", "VSSSensorType", "VSSTrigerEdge"});
    if (importer.isOn("vssSource")) return importer.addWarning(Text::v1CanSpeedNotImported);
    importer.set("vssSource", 1);
    importer.set("drivenAxleSource", 3);
    // The old ratio moves to the driven axle. "speedRatio" was copied above and is replaced only
    // after this; with CAN speed the function has returned, and the copy stays.
    importer.copy({{"drivenAxleDivider", "vssFreqDivider"}, {"drivenAxleRatio", "speedRatio"}});
    importer.set("speedRatio", 128);
}

/// One reading of the sensor for each position becomes the band of all readings that are nearest to it.
void convertGearBands(eProjectImporterV1& importer) {
    constexpr int positions = 9;
    const eMemoryMapTblEntry& points = importer.sourceTable("gearSensorCal");
    std::array<int, positions> lower, upper{};
    // A position that is nearest to no reading keeps 255 as its lower and 0 as its upper end, a
    // band that no reading falls into.
    lower.fill(255);
    for (int reading = 0; reading <= 255; ++reading) {
        const auto distanceTo = [&](int position) {
            return std::abs(points.getRawCell(position, 0) - reading);
        };
        int nearest = 0;
        for (int position = 1; position < positions; ++position)
            if (distanceTo(position) <= distanceTo(nearest)) nearest = position;
        lower[nearest] = std::min(lower[nearest], reading);
        // Readings rise, so the last one assigned is the highest.
        upper[nearest] = reading;
    }
    for (int position = 0; position < positions; ++position) {
        importer.destTable("gearSensorCalLower").setRawCell(position, 0, lower[position]);
        importer.destTable("gearSensorCalUpper").setRawCell(position, 0, upper[position]);
    }
}

void convertGears(eProjectImporterV1& importer) {
    // The numbers change their meaning: 0 becomes 2, and 1 becomes 0.
    switch (importer.source("gearDetectionType")) {
    case 0:
        importer.set("gearDetectionType", 2);
        importer.set("numGears", 6);
        for (int gear = 1; gear <= 6; ++gear)
            importer.set(numbered("gearRatio%d", gear),
                         (importer.source(numbered("gearRatio%d", gear)) >> 4) * 4);
        importer.copy({"gearRatioTolerance"});
        break;
    case 1:
        importer.set("gearDetectionType", 0);
        importer.remapAnalogInput("gearSensorInput");
        importer.set("numGears", 8);
        // The window spans all readings from 0 to 255, so none counts as a failure.
        importer.set("gearboxSensorFailSafeMin", 0);
        importer.set("gearboxSensorFailSafeMax", 255);
        importer.set("gearboxSensorDetectionTime", 0);
        convertGearBands(importer);
        break;
    default:
        importer.addWarning(Text::v1CanGearNotImported);
    }
}

} // namespace

void convertSensors(eProjectImporterV1& importer) {
    importer.advanceProgress();
    importer.addSection(Text::importSensorsHeading);
    importer.set("tpsInputMain", 0);
    importer.copy({"tpsMin", "tpsMax"});
    convertTemperatures(importer);
    for (int input = 1; input <= 4; ++input)
        importer.set(numbered("an%dPullup", input), 0);
    convertMapSensors(importer);
    convertOtherAnalogInputs(importer);
    convertOxygenSensor(importer);
    convertVehicleSpeed(importer);
    convertGears(importer);
    importer.addReport(Text::v1SensorsImported);
}
