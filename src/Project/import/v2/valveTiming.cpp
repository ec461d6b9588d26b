/*
 * Converts the settings of variable valve timing: four cam angle maps, then each of two cams, then
 * VTEC. The maps are resampled whatever the engine uses, while the settings of a cam or of VTEC
 * follow only if the old project had them switched on. All four maps share one pair of new axes,
 * which each call writes again from the same old pair; the speed axis is copied for the second cam
 * only after that.
 */
#include "Project/import/v2/v2Groups.h"
#include "Project/values/versionConversions.h"

namespace {

void convertCam(eProjectImporter& importer, int cam) {
    // For cam 2, "KP" becomes vvtCam2KP. Names that do not follow this pattern, such as vvt2MinDC,
    // are built separately below.
    const auto named = [cam](const char* setting) { return numbered("vvtCam%d", cam) + setting; };
    // Without both a control type and a first output, the cam's settings are not copied and
    // nothing is reported.
    if (!importer.isOn(named("ControlType")) || !importer.isOn(named("Output1"))) return;

    importer.addReport(numbered("VVTi CAM %d parameters\n", cam));
    for (const char* setting :
         {"TriggerOffset", "MaxAdvance", "ControlType", "Output1", "Output2", "InvertOutput",
          "OutputFrequency", "SteadyPosDC", "direction", "MinCoolantTemp", "MinRPM", "Deadband"})
        importer.copy({named(setting)});
    // The one old integral limit supplies both new ones, the lower with the factor -1.
    importer.copy({numbered("vvtCAM%dCtrlDelay", cam),
                   {numbered("vvt%dMinDC", cam), named("MinDC")},
                   {numbered("vvt%dMaxDC", cam), named("MaxDC")},
                   {named("KP"), named("PTerm"), 25.6f},
                   {named("KI"), named("ITerm"), 2048},
                   {named("IntegralLimitMin"), named("IntegralLimit"), -1},
                   {named("IntegralLimitMax"), named("IntegralLimit")}});
    if (cam == 2) importer.copy({"vvtiUseTableFromCAM1"});
    importer.addWarning(numbered("Please check VVTi CAM%d offset .\n", cam));
}

void convertVtec(eProjectImporter& importer) {
    importer.copy({"vtecOutput", "vtecInvertOutput", "vtecRPMAboveVTECAlwaysOn", "vtecOffDelay"});
    // The stage number ends each name, as in vtecRPMMin1 and vtecRPMMin2.
    for (const int stage : {1, 2})
        for (const char* setting : {"RPMMin", "RPMMax", "RPMHist", "MAPMin", "MAPMax", "MAPHist", "TPSMin",
                                    "TPSMax", "TPSHist", "VSSMin", "VSSHist"})
            importer.copy({wxString::Format("vtec%s%d", setting, stage)});
    importer.addReport("Vtec parameters imported\n");
}

} // namespace

void convertVvt(eProjectImporter& importer) {
    importer.advanceProgress();
    importer.addSection("VVTi");
    for (const auto& [label, map] : {std::pair{"Cam1 angle #1 ", "cam1AdvTbl"},
                                     {"Cam1 angle #2 ", "cam1AdvTblB"},
                                     {"Cam2 angle #1 ", "cam2AdvTbl"},
                                     {"Cam2 angle #2 ", "cam2AdvTblB"}})
        importer.convertTableScaled(
            {label, {map, "mapBins8", "rpmBins8"}, {map, "vvtiMapBins10", "vvtiRpmBins10"}});
    // The second cam has had a speed axis of its own since firmware 3.026.
    copyCells(importer.destMap(), "vvtiRpmBins10", "vvtiRpmBins10_2");
    warnOfLoadAxis(importer, "The cam angle tables");
    convertCam(importer, 1);
    convertCam(importer, 2);
    if (importer.isOn("vtecOutput")) convertVtec(importer);
}
