#include "Application/liveData/logMap.h"
#include "Core/export/sourceExport.h"
#include "Core/export/sourceText.h"

namespace {

constexpr char frameTypes[] = "\n#define COMM_BUFFER_TYPE_GET_LOG 0x1\n"
                              "#define COMM_BUFFER_TYPE_GET_VER 0x2\n"
                              "#define COMM_BUFFER_TYPE_GET_VARIABLES 0x3\n"
                              "#define COMM_BUFFER_TYPE_GET_TABLES\t  0x4\n"
                              "#define COMM_BUFFER_TYPE_GET_ACK\t  0x5\n"
                              "#define COMM_BUFFER_TYPE_GET_SCOPE 0x6\n"
                              "#define COMM_BUFFER_TYPE_GET_LOGBOOK 0x7\n"
                              "#define COMM_BUFFER_TYPE_GET_EEPROM_PAGE 0x8\n"
                              "#define COMM_BUFFER_TYPE_GET_CRC 0x9\n";

constexpr char ending[] = "\t ubyte  reserved[0]; \n"
                          "\n} eLogStructure;\n\n"
                          "eLogStructure\t*logGetCurrent();\n"
                          "ubyte\t\t\t*getLoggerDataPtr (void);\n"
                          "void\t\t\t\tlogInit(void);\n\n"
                          "extern eLogStructure theLog;\n"
                          "#endif\t//__LOGSTRUCTURE__H__";

wxString listConstants(const ValueList& list) {
    std::vector<ListConstant> constants;
    for (const ValueListItem& item : list.items)
        constants.push_back(
            {identifierForName(list.name, item.text(), list.bitFlags), storedValueOf(list, item.value)});
    return defineLines(constants, "%d");
}

/// The further samples of a channel are members of their own: name_2, name_3 …
wxString channelLines(const eLogMapEntry& channel, std::size_t commentColumn) {
    const wxString comment =
        wxString::Format("// div=%-7.02f  gaugeMin=%-5d  gaugeMax=%-5d  userName = %-24s\n", channel.divider,
                         static_cast<int>(channel.getGaugeMin()), static_cast<int>(channel.getGaugeMax()),
                         inComment(channel.userName));
    const int samples = channel.isString() || channel.bitWidth() ? 1 : channel.elementCount;
    wxString text;
    for (int sample = 1; sample <= samples; ++sample) {
        const wxString name = sample == 1 ? channel.name : wxString::Format("%s_%d", channel.name, sample);
        text += padded(memberDeclaration(channel, cTypeOf(channel), name), commentColumn) + comment;
    }
    return text + fillerLine(channel);
}

wxString listDocumentation(const ValueList& list, const eLogMap& map) {
    wxString channels;
    for (const eLogMapEntry& channel : map.channels())
        if (channel.values.name == list.name) channels << (channels.empty() ? "" : " , ") << channel.userName;
    wxString text = "\n<br>**Channel(s):** " + channels + '\n';
    text += list.bitFlags ? "** Bitfield **\n" : "** Enumeration**\n";
    for (const ValueListItem& item : list.items)
        if (!list.bitFlags || item.value != 0)
            text << "* " << item.text() << " **" << storedValueOf(list, item.value) << "** \n";
    return text;
}

} // namespace

GeneratedFile logStructureHeader(const eLogMap& map) {
    wxString text = "#ifndef __LOGSTRUCTURE__H__\n#define __LOGSTRUCTURE__H__\n";
    text << "\n#define EXPORTED_LOGFILE_VERSION  " << exportedVersion << "\n\n"
         << "#define LOG_STRUCTURE_SIZE  " << map.frameSize() << "\n\n";
    for (const ValueList* list : exportedLists(map.channels()))
        text += listConstants(*list);
    text << frameTypes << "\n\ntypedef struct\n{\n";
    const std::size_t commentColumn = map.longestName() + 30;
    for (const eLogMapEntry& channel : map.channels())
        text += channelLines(channel, commentColumn);
    return {.folder = ExportFolder::firmwareInclude,
            .name = "logStructure.h",
            .text = text + ending,
            .step = "eLogMap::buildCMemoryMap",
            .announced = true};
}

GeneratedFile exportChannelList(const eLogMap& map) {
    const auto isExplained = [](const ValueList& list) {
        return list.name != "knockIntegrator" && list.name != "crc";
    };
    wxString text;
    for (const ValueList* list : distinctLists(map.channels(), isExplained))
        text += listDocumentation(*list, map);
    return {ExportFolder::helpSource, "logChannels.txt", text, "eLogMap::exportChannelList"};
}
