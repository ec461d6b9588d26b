/*
 * Generates C tables for a data logger from the channels of the live frame. The schedule fixes
 * which channel goes into which slot, and the map supplies its address, number and size, so a
 * channel that moves within the frame needs no change here. The import tables are indexed by
 * logger number instead. Both kinds begin filled with zeros, so their length stays fixed whatever
 * the map lacks. The division table depends on no channel.
 */
#include "Core/export/sourceExport.h"

#include "Application/liveData/logMap.h"
#include "Core/export/sourceText.h"

#include <wx/log.h>

namespace {

constexpr int slotCount = 48;

/// A channel is sent in its first slot, and again every `step` slots.
struct ScheduledChannel {
    const char* name;
    int firstSlot;
    // A row that leaves this out is sent once per cycle; RPM with 0 and 12 takes the slots 0, 12,
    // 24 and 36.
    int step = slotCount;
};

// clang-format off
constexpr ScheduledChannel schedule[] = {
    {"RPM", 0, 12},             {"MAP", 1, 12},             {"TPS", 2, 24},
    {"cel", 3},                 {"IAT", 4},                 {"Batt", 5},
    {"IgnAngle", 6},            {"pulseWidth", 7},          {"knockLevel", 8},
    {"wboLambda", 9},           {"wboAFR", 10},             {"analogIn1", 11},
    {"analogIn2", 14},          {"analogIn3", 15},          {"analogIn4", 16},
    {"lambdaTarget", 17},       {"vssSpeed", 18},           {"injDC", 19},
    {"oilPressure", 20},        {"fuelPressure", 21},       {"fuellPressureError", 22},
    {"Egt1", 23},               {"Egt2", 27},               {"dwellTime", 28},
    {"gear", 29},               {"Baro", 30},               {"oilTemperature", 31},
    {"qorTemp", 32},            {"CLT", 33},                {"flexFuelEthanolContent", 34},
    {"fuelTemperature", 35},    {"fuelLevel", 38},          {"scondarypulseWidth", 39},
    {"tablesSet", 40},          {"analogIn5", 41},          {"analogIn6", 42},
};
// clang-format on

/// Address, logger number and size; the size of a signed byte is written as 255.
wxString slotEntry(const eLogMapEntry& channel) {
    // The size alone could not tell a signed byte from an unsigned one, hence the 255.
    return wxString::Format("{%d,%d,%d}", channel.byteOffset, channel.channel & 0xFF,
                            channel.storage() == Storage::sbyte ? 255 : channel.getStorageSize());
}

} // namespace

wxString loggerHeaderOpening() {
    // The text ends inside an open structure and an open include guard; the caller adds the
    // members and closes both.
    return wxString("#ifndef __btStructureV3_h__  \n#define __btStructureV3_h__  \n\n")
           << doNotModify << "/* NEROX XML VERSION " << exportedVersion << " */ \n\n"
           << "typedef struct \n{ \n";
}

GeneratedFile channelScheduleHeader(const eLogMap& map) {
    std::vector<wxString> slots(slotCount, "{0,0,0}");
    for (const ScheduledChannel& row : schedule) {
        const eLogMapEntry* channel = map.findChannel(row.name);
        if (!channel) {
            wxLogMessage("The logger's schedule lacks the channel %s", row.name);
            continue;
        }
        // A later row would overwrite an earlier one in the same slot, so a new row needs slots
        // that are free, such as 43 to 47.
        for (int slot = row.firstSlot; slot < slotCount; slot += row.step)
            slots[slot] = slotEntry(*channel);
    }
    wxString text = loggerHeaderOpening();
    text << " uint16_t adr;\n uint8_t id;\n uint8_t dataSize;\n} eBTData;\n\n"
         << "const eBTData btData[" << slotCount << "] PS = {\n " << initializerItems(slots, 8) << " };\n\n"
         << "#endif // __btStructure_h__  \n";
    return {ExportFolder::firmwareInclude, "btDataStructure.h", text, "eExportLoggerData::saveHFile"};
}

GeneratedFile fastDivisionSource() {
    wxString text = "#include <avr/io.h> \n#include <avr/interrupt.h>\n#include <avr/pgmspace.h>\n"
                    "#include \"basicTypes.h\" \n#include \"system.h\" \n\n"
                    "word fastBinsDivTable[256]= {";
    // Adding i to 65535 before dividing rounds 65536 / i up: for 3, 65538 / 3 = 21846. The entry
    // for 0 is set to avoid a division by zero, and that for 1 would be 65536, which is cut to
    // 65535 to fit 16 bits.
    for (int i = 0; i < 256; ++i)
        text << (i % 16 == 0 ? "\n" : "") << (i == 0 ? 0 : std::min((i + 65535) / i, 65535))
             << (i < 255 ? ", " : "};");
    return {ExportFolder::firmwareInclude, "fastBinDiv.c", text, "eExportLoggerData::exportBTStructure"};
}

wxString importTablesHeader(const eLogMap& map) {
    std::vector<wxString> offsets(256, "0"), sizes(256, "0");
    for (const eLogMapEntry& channel : map.channels()) {
        // The mask makes a negative number large, −1 becoming 65535, so that one test rejects both
        // ends.
        const std::size_t number = channel.channel & 0xFFFF;
        if (number >= offsets.size()) {
            wxLogMessage("The import tables have no place for the channel %s", channel.name);
        } else if (number != 0) {
            // Number 0 is skipped and its cells keep 0. Of several channels with one number the
            // last stays.
            offsets[number] = wxString() << channel.byteOffset;
            sizes[number] = wxString() << channel.getStorageSize();
        }
    }
    return wxString("#pragma once\n\n")
           << doNotModify << "static uint16_t imprtDataOffsets[256] = {\n " << initializerItems(offsets, 8)
           << " };\n\nstatic uint16_t imprtDataSize[256] = {\n " << initializerItems(sizes, 8) << " };\n\n";
}
