/*
 * Collects the writes of an edit in a queue and runs them in finish, in the order in which they
 * were asked for. Comparing the map's images with earlier ones yields the byte ranges to write and
 * the init masks to send. Masks that were sent on the way are remembered in m_sentMasks, those for
 * the end gather in m_lastMask. repairEcuImages uses the same queue for an ECU whose images have
 * just been read.
 */
#include "Application/memoryMap/ecuSender.h"

#include "Application/memoryMap/ecuWriter.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/textNames.h"

#include <wx/log.h>

#include <algorithm>
#include <optional>

namespace {

using Bytes = std::span<const std::uint8_t>;

struct ByteRange {
    int first;
    int last;
    int countWithNext; ///< one byte more, unless the image ends
};

std::optional<ByteRange> differingRange(Bytes ecu, Bytes live, int size) {
    ecu = ecu.first(size);
    live = live.first(size);
    const auto begin = std::ranges::mismatch(ecu, live).in1;
    if (begin == ecu.end()) return std::nullopt;
    // Searching backwards finds the last difference; base() of the reverse iterator is the
    // position just behind it, hence the 1 subtracted below.
    const auto end = std::mismatch(ecu.rbegin(), ecu.rend(), live.rbegin()).first.base();
    const int first = static_cast<int>(begin - ecu.begin()), last = static_cast<int>(end - ecu.begin()) - 1;
    // Differences from byte 10 to 12 in an image of 100 give min(14, 100) - 10 = 4 bytes. If the
    // last one is byte 99, the end stays at 100.
    return ByteRange{first, last, std::min(last + 2, size) - first};
}

std::uint32_t masksOfDifferences(const eMemoryMap& map, Bytes variables, Bytes tables) {
    std::uint32_t masks = 0;
    // Goes by bits, so a changed field does not bring in the masks of its neighbours in the same
    // byte.
    for (int i = 0; i < std::ssize(variables); ++i)
        masks |= map.initMaskOfChangedBits(i, variables[i] ^ map.variablesImage[i]);
    for (const eMemoryMapTblEntry& table : map.tables())
        if (!std::ranges::equal(table.bytes(), tables.subspan(table.byteOffset, table.bytes().size())))
            masks |= InitMaskMap::ofTable(table);
    return masks;
}

std::uint32_t triggerMask(const eMemoryMap& map) {
    const eMemoryMapEntry* type = map.getVariable("primTrigerType");
    // A definition without this variable gives 0, which matches no mask in repairEcuImages.
    return type ? map.initMaskOf(*type) : 0;
}

} // namespace

// An ECU that does not run the project is treated like none at all: nothing is queued, and finish
// succeeds.
EcuSender::EcuSender(const eMemoryMap& map, EcuWriter* ecu)
    : m_map(map), m_ecu(ecu && ecu->runsProject() ? ecu : nullptr) {}

void EcuSender::sendVariable(const eMemoryMapEntry& variable) {
    m_sent.push_back(&variable);
    sendVariableBytes(variable.byteOffset, variable.getStorageSize());
}

void EcuSender::sendVariableBytes(int byteOffset, int byteCount) {
    send("variables", [=, this] { return m_ecu->writeVariables(byteOffset, byteCount); });
}

void EcuSender::sendTable(const eMemoryMapTblEntry& table) {
    m_sent.push_back(&table);
    sendTableBytes(table.byteOffset, table.getByteSize());
}

void EcuSender::sendTableBytes(int byteOffset, int byteCount) {
    send("tables", [=, this] { return m_ecu->writeTables(byteOffset, byteCount); });
}

void EcuSender::finishWithMasksSince(Bytes variables, Bytes tables) {
    // Leaves out the bits that sendInitMask has already queued, so that the same parts do not
    // start twice.
    finishWithInitMask(masksOfDifferences(m_map, variables, tables) & ~m_sentMasks);
}

void EcuSender::sendInitMask(std::uint32_t mask) {
    m_sentMasks |= mask;
    if (mask) send("init mask", [=, this] { return m_ecu->writeInitMask(mask); });
}

void EcuSender::sendDifferences(const char* reason, Bytes variables, Bytes tables) {
    sendChangedRanges(reason, variables, tables);
    sendInitMask(masksOfDifferences(m_map, variables, tables));
}

void EcuSender::sendChangedRanges(const char* reason, Bytes variables, Bytes tables) {
    // Both ranges are queued before the masks that the callers add, because the ECU takes new
    // values into use only on the mask.
    if (const auto range = differingRange(tables, m_map.tablesImage, m_map.tablesSize())) {
        wxLogStatus("%s tables. Start adress %d, end adress %d", reason, range->first, range->last);
        sendTableBytes(range->first, range->countWithNext);
    }
    if (const auto range = differingRange(variables, m_map.variablesImage, m_map.variableSize())) {
        wxLogStatus("%s variables. Start adress %d, end adress %d", reason, range->first, range->last);
        sendVariableBytes(range->first, range->countWithNext);
    }
}

void EcuSender::send(const char* what, std::function<bool()> write) {
    if (m_ecu) m_writes.push_back({what, std::move(write)});
}

Result<void> EcuSender::finish() {
    // Queued last, behind all bytes of the edit. The exchange empties the collected mask.
    sendInitMask(std::exchange(m_lastMask, 0));
    bool isComplete = true;
    for (const Write& write : m_writes) {
        // The second run happens only when the first one fails. After two failures the remaining
        // writes are still tried, and the result reports the failure at the end.
        if (write.run() || write.run()) continue;
        wxLogStatus("The ECU did not take the change: %s", write.what);
        isComplete = false;
    }
    if (isComplete) return {};
    return Failure{localizedText(Text::ecuDidNotConfirm)};
}

Result<void> repairEcuImages(const eMemoryMap& map, EcuWriter& ecu) {
    EcuSender sender(map, &ecu);
    const std::uint32_t masks = masksOfDifferences(map, map.ecuVariables, map.ecuTables);
    sender.sendChangedRanges("Repair", map.ecuVariables, map.ecuTables);
    // One bit in common with the trigger's mask is enough to restart everything; otherwise only
    // the masks of the differences go out.
    sender.sendInitMask(masks & triggerMask(map) ? InitMaskMap::all : masks);
    return sender.finish();
}
