#include "Project/import/commonSettings.h"

#include "Project/import/importerBase.h"

void copySoftRevLimiter(eProjectImporterBase& importer) {
    importer.copy({{"revLimit1ControlRange", "controlRange"},
                   {"revLimit1IgnRetard", "softLimiterIgnRetard"},
                   {"revLimit1CutType", "softRevLimiterCutType"}});
}

void copyShiftLight(eProjectImporterBase& importer) {
    importer.copy({"shiftLightInvertOutput", "shiftLightHysteresis"});
    for (int gear = 1; gear <= 6; ++gear)
        importer.copy({numbered("shiftLightGear%dRPM", gear)});
}

void copyFailSafeAndDyno(eProjectImporterBase& importer) {
    importer.copy({"failSafeMAPValue", "failSafeIATValue",   "failSafeCLTValue",   "failReportWBO",
                   "failReportIAT",    "failReportCLT",      "failReportEGT1",     "failReportEGT2",
                   "failReportMAP",    "failReportEGTAlarm", "failReportKnocking", "failReportFFSensor",
                   "failReportDBW",    "failReportFPR",      "canBusSpeed",        "dynoCoefOfDrag",
                   "dynoFrontalArea",  "dynoCarMass",        "dynoShowIAT",        "dynoMinRPM",
                   "dynoMaxRPM"});
}

void switchIdleOff(eProjectImporterBase& importer) {
    for (const char* name : {"idleValveType", "idlePWMOutput", "idlePWMOutput2", "idleIgnEnable"})
        importer.set(name, 0);
}

void switchBoostOff(eProjectImporterBase& importer) {
    importer.set("boostControlType", 0);
    importer.set("boostOutput", 0);
}
