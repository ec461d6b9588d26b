/*
 * Saves the user CAN stream table as XML, loads it back, and exports single messages for a
 * receiver. saveStream and readStream share the project's symbol format, so a file holds the table
 * as one list of byte values. exportCanx goes the other way round: it describes each usable item
 * by the scaling that turns the sent number back into the channel's value.
 */
#include "Project/files/canStreamFile.h"

#include "Application/liveData/logMap.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/userLogic/canStreamEdit.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/numberParsing.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/localizedTexts.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectXml.h"
#include "Project/values/cellTokens.h"

namespace {

// Swaps the two factors to undo the scaling. If an item is sent as value × 10 / 2 + 50, the
// receiver gets divider 10, multiplier 2 and offset -(50 × 2 / 10) = -10: a value of 30 travels as
// 200, and 200 × 2 / 10 - 10 is 30 again. The multiplier must not be 0 here. Factors of 1 and an
// offset of 0 are not written.
void describeItem(wxXmlNode& node, const eUserCANItem& item, const eLogMapEntry& channel) {
    node.AddAttribute("id", "c_" + channel.name);
    node.AddAttribute("type", namesOf(item.type()).inExport);
    addNumber(&node, "byteOffset", item.bytePosition);
    if (item.isBitField()) {
        addNumber(&node, "bitCount", item.bitCount());
        addNumber(&node, "bitPosition", item.bitPosition());
    }
    if (item.multiplier != 1) addNumber(&node, "divider", item.multiplier);
    if (item.divider != 1) addNumber(&node, "multiplier", item.divider);
    if (!item.isBitField() && item.offset != 0)
        addNumber(&node, "offset", -(item.offset * item.divider / item.multiplier));
}

} // namespace

Result<void> saveStream(const eMemoryMap& map, const wxString& path) {
    wxXmlDocument document;
    wxXmlNode& root = *addXmlRoot(document, "UserCANStream");
    root.AddAttribute("version", "3.0");
    writeTablesXml(map, *addXmlChild(&root, "tables"), map.findTableIndex(canStreamTableName));
    return writeXmlFile(path, document);
}

Result<LoadedCanStream> readStream(const wxString& path) {
    const Failure noStream{localizedText(Text::canStreamNotLoaded)};
    const auto document = loadXmlFile(path);
    if (!document) return noStream;
    double version = 0;
    // A file without the attribute counts as 1.0 and so as old; a version that is no number is
    // refused.
    if (!toDoubleLenient(document->GetRoot()->GetAttribute("version", "1.0"), &version))
        return Failure{localizedText(Text::unknownFileVersion)};

    for (const wxXmlNode& symbol : XmlChildren(findXmlChild(document->GetRoot(), "tables"), "symbol")) {
        if (symbol.GetAttribute("name") != canStreamTableName) continue;
        std::array<std::uint8_t, sizeof(eUserCANStreamTable)> bytes;
        CellTokens cells(symbol.GetAttribute("data"));
        for (std::uint8_t& byte : bytes) {
            // A missing cell becomes -1, so a list that is too short fails by the same test as a
            // number outside 0 to 255.
            const int cell = cells.nextCell().value_or(-1);
            if (cell < 0 || cell > 0xFF) return noStream;
            byte = static_cast<std::uint8_t>(cell);
        }
        const eUserCANStreamTable& table = *eUserCANStreamTable::in(bytes);
        // The result holds its own copy of the table, so it outlives the local bytes. A table that
        // is not sound is passed over, and a later symbol of the same name may still serve.
        if (table.isSound()) return LoadedCanStream{table, version < 3};
    }
    return noStream;
}

Result<void> exportCanx(const eUserCANStreamTable& table, int message, const eLogMap& channels,
                        const wxString& path) {
    const eUserCANMessage& record = table.messages.at(message);
    const wxString id = wxString::Format("%X", unsigned{record.id});
    wxXmlDocument document;
    wxXmlNode& mob = *addXmlChild(addXmlRoot(document, "CANbuseXport"), "mob");
    mob.AddAttribute("id", "m_" + id);
    mob.AddAttribute("canbusID", id);
    addNumber(&mob, "isExtMsg", record.isExtended);
    addNumber(&mob, "width", 1);
    wxXmlNode& frame = *addXmlChild(&mob, "frame");
    // Turns the interval into a frequency: 50 gives 1000 / 50 = 20. A rate beyond the list of
    // intervals is exported as 10.
    addNumber(&frame, "frequency", record.rate < canIntervals.size() ? 1000 / canIntervals[record.rate] : 10);

    // The tests come before the element is added, so a skipped item leaves no empty channel
    // behind. They also keep describeItem from dividing by 0 and entryAt from getting an index
    // that does not exist.
    for (const eUserCANItem& item : table.itemsOf(message))
        if (const int index = channels.getChannelIndex(item.channel());
            index != noChannel && item.multiplier && item.divider)
            describeItem(*addXmlChild(&frame, "channel"), item, channels.entryAt(index));
    return writeXmlFile(path, document);
}
