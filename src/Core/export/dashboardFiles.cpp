/*
 * Writes the logger's channel tables in three forms: a TypeScript module for the dashboard, a C
 * header of short descriptions and a C header of addresses to fetch. One set of tables feeds them,
 * so their ids agree. The first two are ordered by id and give up the division into tables, while
 * the third keeps the tables with their order and their empty rows.
 */
#include "Core/export/dashboardChannels.h"
#include "Core/export/sourceExport.h"
#include "Core/export/sourceText.h"

#include <map>

namespace {

using Tables = std::vector<ExportChannelTable>;
enum class DebugRows { without, with };

/// Of several rows with one id, the last.
std::map<int, const eExportChannel*> rowsById(const Tables& tables, DebugRows debugRows) {
    // Sorted by id. The pointers lead into the tables, which must outlive this map unchanged.
    std::map<int, const eExportChannel*> rows;
    for (const ExportChannelTable& table : tables)
        for (const eExportChannel& row : table)
            if (row.id != 0 && (debugRows == DebugRows::with || row.groupName != "Debug"))
                rows[row.id] = &row;
    return rows;
}

wxString moduleEntry(const eExportChannel& row) {
    // A divider of 4 gives no decimals, 10 gives one and 50 gives two; PPS gets none whatever its
    // divider. The ends of the range are written with one decimal at most.
    const int decimals = row.displayName == "PPS" || row.divider < 10 ? 0 : row.divider < 50 ? 1 : 2;
    const auto rangeEnd = [&](float value) { return wxString::Format(decimals ? "%.1f" : "%.0f", value); };
    return wxString() << "  " << row.id << ": { name: " << inQuotes(row.displayName)
                      << ", divider: " << row.divider << ", unit: " << inQuotes(row.unit)
                      << ", min: " << rangeEnd(row.min) << ", max: " << rangeEnd(row.max)
                      << ", decimalPoint: " << decimals << ", groupName: " << inQuotes(row.groupName)
                      << ", gaugeMultiplier: " << row.gaugeMultiplier << ", mainTick: " << row.mainTick
                      << " }";
}

wxString dashboardModule(const Tables& tables) {
    wxString entries, members;
    // Debug channels stay out of the module, though both C headers hold them.
    for (const auto& [id, row] : rowsById(tables, DebugRows::without)) {
        entries << (entries.empty() ? "" : ",\n") << moduleEntry(*row);
        members << inQuotes(row->displayName) << " ? : ChannelMetric;\n";
    }
    return "export const READABLE_CHANNELS: Record<number, ChannelDesc> = {\n" + entries +
           "\n} as const;\n\nexport interface ChannelValues {\n" + members + "}\n";
}

/// The file that includes it closes the initializer.
wxString gattHeader(const Tables& tables) {
    const auto rows = rowsById(tables, DebugRows::with);
    // Ids without a row get an empty description, because the place in the array stands for the
    // id: id 1 is the first element.
    const eExportChannel unused;
    wxString text = "const eECMChannelDesc gSerialProtocolDesc[] = { \n";
    for (int id = 1; id <= 255; ++id) {
        const eExportChannel& row = rows.contains(id) ? *rows.at(id) : unused;
        // The name is cut to 11 characters, so "Round trip time" ends after "trip" and a space.
        text << "{1, " << row.divider << ',' << inQuotes(row.displayName.Left(11)) << "},"
             << (id % 6 == 0 ? "\n" : "");
    }
    return text;
}

wxString loggerHeader(const Tables& tables) {
    wxString text = loggerHeaderOpening();
    // These numbers repeat those of eExportChannel::Size, which go into the words below, so both
    // must change together.
    text += " uint16_t adrAndSize;\n uint8_t id;\n\n} eBTDataV3;\n\n"
            "#define DATA_SIZE_NODATA 0\n#define DATA_SIZE_UINT8  1\n#define DATA_SIZE_INT16  2\n\n"
            "#define DATA_SIZE_INT8   3\n";
    for (std::size_t number = 0; number < tables.size(); ++number) {
        std::vector<wxString> items;
        for (const eExportChannel& row : tables[number]) {
            // The upper four bits hold the size and the lower twelve the address: an int16 at 300
            // gives 2 * 4096 + 300 = 8492.
            const int word = (static_cast<int>(row.size) * 4096 + row.address % 4096) & 0xFFFF;
            items.push_back(wxString::Format("{%d/*%d*/, %d/*%s*/}", word, word / 4096, row.id, row.name));
        }
        text << "eBTDataV3 btDataV3_" << number << '[' << items.size() << "] = {\n "
             << initializerItems(items, 8) << " };\n\n";
    }
    return text + "#endif // __btStructureV3_h__  \n";
}

} // namespace

GeneratedFiles dashboardFiles(const eLogMap& map, const wxString& moduleName) {
    const Tables tables = buildChannelGroups(map);
    return {{.folder = ExportFolder::dashboard,
             .name = moduleName,
             .text = dashboardModule(tables),
             .step = "eExportLoggerData::saveQorVistarnXML",
             .nameInLog = "eVistarn ts file"},
            {.folder = ExportFolder::dashboard,
             .name = "gattFile.h",
             .text = gattHeader(tables),
             .step = "eExportLoggerData::saveQorVistarnXML",
             .needs = moduleName},
            {ExportFolder::loggerInclude, "btDataStructureV3.h", loggerHeader(tables),
             "eExportLoggerData::saveHFileV3"}};
}
