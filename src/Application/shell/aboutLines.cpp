/*
 * Builds the text lines for the start-up and About pictures, each with its fixed place. A null ecu
 * or diagnosis leaves out its own group, while the client version line is always added last.
 */
#include "Application/shell/aboutLines.h"

#include "Foundation/helpers/firmwareVersions.h"

#include <algorithm>

namespace {

struct Region {
    const char* name;
    int x;
};
// The hardware variant is the index here, so the order matters. Each name has its own x because
// the names differ in width.
constexpr Region regions[] = {{"PL", 644}, {"USA", 620}, {"UE", 630}, {"WORLD", 580}};

} // namespace

std::vector<AboutLine> aboutLines(const AboutEcu* ecu, const AboutDiagnosis* diagnosis) {
    std::vector<AboutLine> lines;
    if (ecu) {
        lines.push_back({"SN: " + ecu->serial, 40, 12});
        // The CPU revision appears only together with a device ID. Places are absolute, so without
        // the two lines a gap stays around the board revision at y 56.
        if (!ecu->deviceId.empty()) {
            lines.push_back({"ID: " + ecu->deviceId, 40, 34});
            lines.push_back({wxString::Format("CPU REV: %c", ecu->cpuRevision), 40, 78});
        }
        lines.push_back({wxString::Format("REV: %c", ecu->boardRevision), 40, 56});
        // Clamping keeps the index inside the table: -1 gives PL, 7 gives WORLD.
        const Region& region = regions[std::clamp<int>(ecu->hardwareVariant, 0, std::size(regions) - 1)];
        lines.push_back({region.name, region.x, 12});
        lines.push_back({"FW version " + ecu->firmware, 30, 405});
        lines.push_back({"Bootloader version " + ecu->bootloader, 30, 430});
    }
    if (diagnosis) {
        lines.push_back(
            {wxString::Format("Password %d,  Locked ecu %d", diagnosis->passwordSet, diagnosis->ecuLocked),
             450, 405});
        lines.push_back({wxString::Format("Variables CRC = %X", diagnosis->variablesChecksum), 450, 430});
        lines.push_back({wxString::Format("Tables CRC = %X", diagnosis->tablesChecksum), 450, 455});
    }
    lines.push_back({"Client version " + firmwareVersionText(newestFirmwareVersion), 30, 455});
    return lines;
}
