/*
 * Carries over groups of settings by name and decodes two kinds of old codes. The functions keep
 * no state: they work through the importer they are given, which finds each name, converts and
 * stores the value, and aborts the import when a name is missing. The last two belong together, as
 * one gives the pattern of an old cam type and the other the settings that pattern needs.
 */
#include "Project/import/commonSettings.h"

#include "Foundation/texts/textNames.h"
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

// Codes 0 to 6 stand for themselves and leave `second` at 0, so they are no pair. Higher codes
// index the table: 7 gives {1, 2}, 10 gives pairs[3] = {1, 4}, and 15, the last, gives {4, 5}. The
// order of the rows is therefore part of the format.
IgnitionOutputs decodeIgnitionOutputs(int code) {
    constexpr int firstPair = 7;
    constexpr IgnitionOutputs pairs[] = {{1, 2}, {3, 4}, {5, 6}, {1, 4}, {3, 2},
                                         {1, 6}, {5, 2}, {3, 6}, {4, 5}};
    if (code < 0 || code >= firstPair + std::ssize(pairs)) throwImportError(Text::v2IgnitionOutputInvalid);
    return code < firstPair ? IgnitionOutputs{code} : pairs[code - firstPair];
}

// Several old types can share a pattern, as 5, 6 and 7 all give 2, so the way back is not unique.
// Numbers without a row, such as 10 or 15, give none, which differs from pattern 0, the result for
// 0 and 99.
std::optional<int> camPatternOf(int oldType) {
    constexpr std::pair<int, int> patterns[] = {{0, 0},   {1, 1},  {2, 7},  {3, 3},   {4, 8},   {5, 2},
                                                {6, 2},   {7, 2},  {8, 13}, {9, 12},  {11, 15}, {12, 14},
                                                {13, 21}, {14, 9}, {16, 4}, {17, 10}, {20, 11}, {21, 14},
                                                {22, 16}, {24, 6}, {99, 0}};
    for (const auto& [type, pattern] : patterns)
        if (type == oldType) return pattern;
    return std::nullopt;
}

// Takes the old type, not the pattern: 16 has become pattern 4 and 24 pattern 6. Other types
// change nothing here.
void setCamPatternDetails(eProjectImporterBase& importer, int oldType) {
    if (oldType == 16) importer.set("camLongerFactor", 320);
    if (oldType == 24) {
        importer.set("cam1ToothMin", 5);
        importer.set("cam1ToothMax", 8);
    }
}
