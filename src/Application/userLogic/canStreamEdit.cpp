/*
 * Edits the CAN stream in place, in the map's own bytes, and sends the whole table to the ECU
 * after each change. The edits go through `change`, which runs them inside the one open step, so
 * that they can be taken back together. `finish` works outside that step and sends the table once
 * more, followed by its init mask.
 */
#include "Application/userLogic/canStreamEdit.h"

#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/localizedTexts.h"
#include "Foundation/texts/textNames.h"

eUserCANStreamTable* canStreamOf(eMemoryMap& map) {
    eMemoryMapTblEntry* const entry = map.getTable(canStreamTableName);
    return entry ? eUserCANStreamTable::in(entry->bytes()) : nullptr;
}

// Both lookups are dereferenced unchecked, so `canStreamOf` must give a non-null result for this
// map. `m_entry` must stay declared before `m_table`, which views its bytes.
CanStreamEdit::CanStreamEdit(eMemoryMap& map)
    : m_map(map), m_entry(*map.getTable(canStreamTableName)),
      m_table(*eUserCANStreamTable::in(m_entry.bytes())), m_step(map, "User CAN stream modification") {}

Result<void> CanStreamEdit::change(const std::function<void()>& change) {
    return m_step.edit([&](EcuSender& ecu) {
        change();
        ecu.sendTable(m_entry);
    });
}

Result<void> CanStreamEdit::appendMessage(const eUserCANMessage& message) {
    return change([&] { m_table.appendMessage(message); });
}

Result<void> CanStreamEdit::changeMessage(int message, const eUserCANMessage& changed) {
    return change([&] {
        // Compared before the record is overwritten. The removal afterwards goes by the item index
        // and count in `changed`, which must therefore be those of the stored message.
        const bool turns = changed.isReceived != m_table.messages.at(message).isReceived;
        m_table.messages[message] = changed;
        if (turns) m_table.removeItems(message, 0, std::ssize(m_table.itemsOf(message)));
    });
}

Result<void> CanStreamEdit::removeMessage(int message) {
    return change([&] { m_table.removeMessage(message); });
}

Result<void> CanStreamEdit::insertItem(int message, const eUserCANItem& item) {
    // The insertion is tried on a copy, so a full table fails before the map or the ECU is
    // touched.
    eUserCANStreamTable grown = m_table;
    if (!grown.insertItem(message, item)) return Failure{localizedText(Text::tooManyCanItems)};
    return replaceTable(grown);
}

Result<void> CanStreamEdit::changeItem(int message, int item, const eUserCANItem& changed) {
    return change([&] { m_table.itemsOf(message)[item] = changed; });
}

Result<void> CanStreamEdit::removeItem(int message, int item) {
    return change([&] { m_table.removeItems(message, item, 1); });
}

Result<void> CanStreamEdit::replaceTable(const eUserCANStreamTable& table) {
    return change([&] { m_table = table; });
}

Result<void> CanStreamEdit::finish() {
    return editMap(m_map, noUndoStep, [&](EcuSender& ecu) {
        ecu.sendTable(m_entry);
        ecu.sendInitMask(InitMaskMap::ofTable(m_entry));
    });
}
