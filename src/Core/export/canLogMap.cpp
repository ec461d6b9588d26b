/*
 * Generates the firmware's channel descriptors and the batch files that build and join its images.
 * Each channel id becomes one packed initializer whose place in the array is the id, so the
 * firmware finds it by indexing. The enumeration and the structure in the generated header must
 * agree with DataType and with the order in which descriptorOf writes its numbers. The batch files
 * take their version from one shared text.
 */
#include "Application/liveData/logMap.h"
#include "Core/export/sourceExport.h"
#include "Core/export/sourceText.h"

#include <cmath>

namespace {

/// As the generated header enumerates them. The first four are the storages of the same number.
enum class DataType { u8, s8, u16, s16, boolean, bitField8, bitField16, unknown };

// The special cases come first: a bool keeps its type whatever its width, and a width other than 0
// and 8 makes a bit field, of 8 or 16 bits by its storage.
DataType dataTypeOf(const eLogMapEntry& channel) {
    const Storage storage = channel.storage();
    if (channel.getType() == "bool") return DataType::boolean;
    if (channel.bitWidth() != 0 && channel.bitWidth() != 8)
        return storage == Storage::word || storage == Storage::sword ? DataType::bitField16
                                                                     : DataType::bitField8;
    // A storage beyond sword has no type of its own here and is given as bitField16.
    return storage <= Storage::sword ? static_cast<DataType>(storage) : DataType::bitField16;
}

/// The firmware multiplies by this 16-bit fraction in place of dividing. 0, 1 and 2 are codes.
int scalerOf(float divider) {
    // A divider of 10 gives 65535 / 10 = 6553.5, rounded to 6554.
    if (divider > 1) return static_cast<int>(std::lround(65535 / divider)) & 0xFFFF;
    // Here 1 becomes 0, 0.5 becomes 1, and anything else up to 1 becomes 2.
    return divider == 1 ? 0 : divider == 0.5f ? 1 : 2;
}

wxString descriptorOf(const eLogMap& map, int id) {
    const int index = map.getChannelIndex(id);
    // An id without a channel still needs its entry, {0,0,0,7}, or the ids after it would shift.
    if (index < 0 || index >= map.channelCount())
        return wxString::Format("{0,0,0,%d}", static_cast<int>(DataType::unknown));
    const eLogMapEntry& channel = map.entryAt(index);
    // The offset is split: its low eight bits have their own byte, and the ninth is added to the
    // type as 0x80. A u16 at offset 300 gives 44 and 2 + 128 = 130. Width and position share a
    // byte, so 3 bits from position 5 give 3 * 16 + 5 = 53.
    return wxString::Format("{%d,%d,%d,%d}", scalerOf(channel.divider), channel.byteOffset & 0xFF,
                            (channel.bitWidth() * 16 + channel.bitPosition) & 0xFF,
                            static_cast<int>(dataTypeOf(channel)) + (channel.byteOffset >= 256 ? 0x80 : 0));
}

wxString descriptorSource(const eLogMap& map) {
    std::vector<wxString> descriptors;
    for (int id = 0; id < map.channelCount(); ++id)
        descriptors.push_back(descriptorOf(map, id));
    return wxString("#include \"system.h\"\n#include \"canLogMapData.h\"\n\n")
           << doNotModify << "const eLOGEntry logEntries[MAX_NUM_LOG_ENTRIES] PS = {\n"
           << initializerItems(descriptors, 6) << "\n};\n\n"
           << "const eLOGEntry *getLogEntryPtr(word logItemId)\n{\nreturn &logEntries[logItemId];\n}\n\n";
}

wxString descriptorHeader(const eLogMap& map) {
    // The enumerators must stay in the order of DataType, since the descriptors carry its numbers.
    return wxString("#ifndef __CANLOGMAPDATA_H__  \n#define __CANLOGMAPDATA_H__  \n\n")
           << doNotModify << "#define MAX_NUM_LOG_ENTRIES " << map.channelCount() << " \n\n"
           << "enum\n{\n   LD_U8,\n   LD_S8,\n   LD_U16,\n   LD_S16,\n   LD_BOOL,\n   LD_BITFIELD8,\n"
              "   LD_BITFIELD16, \nLD_UNKNOWN\n};\n\n"
           << "typedef struct\n{\n   word   scaler;\n   ubyte   memoryOffsetLowBits;\n"
              "   ubyte   posAndCnt; \n   ubyte   dataTypeAndOffsetHighestBit;\n } eLOGEntry;\n\n"
           << "const eLOGEntry *getLogEntryPtr(word logItemId);\n\n"
           << "#endif\t//__CANLOGMAPDATA_H__";
}

/// A path as one argument in a batch file, where "%" would begin a variable and a quote end the argument.
wxString batchArgument(wxString path) {
    path.Replace("%", "%%");
    path.Replace("\"", "\"\"");
    return '"' + path + '"';
}

} // namespace

GeneratedFiles buildCANLogMap(const eLogMap& map) {
    return {{.folder = ExportFolder::firmwareSource,
             .name = "canLogMapData.c",
             .text = descriptorSource(map),
             .step = "eLogMap::buildCANLogMap",
             .nameInLog = "canLogMap.c"},
            {.folder = ExportFolder::firmwareInclude,
             .name = "canLogMapData.h",
             .text = descriptorHeader(map),
             .step = "eLogMap::buildCANLogMap",
             .needs = "canLogMapData.c"}};
}

GeneratedFiles buildBatFile(const wxString& buildRoot) {
    // The last three digits keep their zeros: 12005 becomes 12_005.
    const wxString version = wxString::Format("%d_%03d", exportedVersion / 1000, exportedVersion % 1000);
    const wxString postbuild = wxString::Format("buildFirmware.bat %s %d \n\r", version, exportedVersion);
    // "call" returns to this script; without it the first batch file started would end the run.
    // The folders are relative, each reached from the one before, and the joined image lands in
    // the last. The text is no format string, so its "%" signs pass through unchanged.
    const wxString joinImages =
        wxString("cd \"..\\Release Nerox\\\" \ncall buildFirmware.bat \n"
                 "cd \"..\\Release Vetrano\\\" \ncall buildFirmware.bat \n"
                 "cd \"..\\Release V3\\\" \n")
        << "\ncopy /b " << batchArgument(buildRoot + "/Release Nerox/qorNerox_" + version + ".bin") << " + "
        << batchArgument(buildRoot + "/Release Vetrano/qor_" + version + ".bin") << " qorV3_" << version
        << ".bin \nif [%1]==[-nopause] goto EXIT\necho% time%\n:EXIT\n";
    return {{.folder = ExportFolder::firmwareBuild,
             .name = "Release Nerox/postbuild.bat",
             .text = postbuild,
             .step = "eLogMap::buildBatFile",
             .nameInLog = "postbuild.bat"},
            {.folder = ExportFolder::firmwareBuild,
             .name = "Release Vetrano/postbuild.bat",
             .text = postbuild,
             .step = "eLogMap::buildBatFile",
             .nameInLog = "postbuild.bat (vetrano)",
             .needs = "Release Nerox/postbuild.bat"},
            {.folder = ExportFolder::firmwareBuild,
             .name = "Release V3/buildV3Firmware.bat",
             .text = joinImages,
             .step = "eLogMap::buildBatFile",
             .nameInLog = "buildFirmware.bat",
             .needs = "Release Vetrano/postbuild.bat"}};
}
