#include "Application/memoryMap/undo.h"

#include "Application/memoryMap/checksumVariables.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/memoryMap/memoryMapWatcher.h"

#include <wx/log.h>

#include <algorithm>
#include <optional>

namespace {

struct ByteRange {
    int first;
    int last;
};

std::optional<ByteRange> changedRange(std::span<const std::uint8_t> before,
                                      std::span<const std::uint8_t> after) {
    const auto first = std::ranges::mismatch(before, after).in1;
    if (first == before.end()) return std::nullopt;
    const auto behindLast = std::mismatch(before.rbegin(), before.rend(), after.rbegin()).first.base();
    return ByteRange{static_cast<int>(first - before.begin()),
                     static_cast<int>(behindLast - before.begin()) - 1};
}

/// The changed range and one byte behind it, as far as the image goes.
int lengthToSend(ByteRange range, std::size_t imageSize) {
    return std::min(range.last - range.first + 2, static_cast<int>(imageSize) - range.first);
}

std::uint32_t initMasksOf(const eMemoryMap& map, ByteRange range, std::span<const std::uint8_t> before) {
    std::uint32_t masks = 0;
    for (int i = range.first; i <= range.last; ++i)
        masks |= map.initMaskOfChangedBits(i, before[i] ^ map.variablesImage[i]);
    return masks;
}

} // namespace

eUndoOperation::eUndoOperation(const wxString& name, const eMemoryMap& map)
    : m_name(name), m_variables(map.variablesImage.begin(), map.variablesImage.end()),
      m_tables(map.tablesImage.begin(), map.tablesImage.end()) {}

Result<void> eUndoOperation::getBuffer(eMemoryMap& map) const {
    std::vector<std::uint8_t> restored = m_variables;
    for (const eMemoryMapEntry* checksum : checksumVariables(map))
        std::ranges::copy(checksum->elementBytes(), restored.begin() + checksum->byteOffset);

    const auto tables = changedRange(m_tables, map.tablesImage);
    const auto variables = changedRange(restored, map.variablesImage);
    const std::uint32_t masks = variables ? initMasksOf(map, *variables, restored) : 0;
    return editMap(map, noUndoStep, [&](EcuSender& ecu) {
        std::ranges::copy(m_tables, map.tablesImage.begin());
        std::ranges::copy(restored, map.variablesImage.begin());
        if (tables) {
            wxLogStatus("Undo tables. Start adress %d, end adress %d", tables->first, tables->last);
            ecu.sendTableBytes(tables->first, lengthToSend(*tables, m_tables.size()));
        }
        if (variables) {
            wxLogStatus("Undo variables. Start adress %d, end adress %d", variables->first, variables->last);
            ecu.sendVariableBytes(variables->first, lengthToSend(*variables, restored.size()));
        }
        ecu.sendInitMask(masks);
    });
}

std::shared_ptr<const eUndoOperation> eUndo::addOperation(const wxString& name) {
    m_steps.resize(m_position);
    m_steps.push_back(std::make_shared<eUndoOperation>(name, m_map));
    m_position = stepCount();
    notifyHistory();
    return m_steps.back();
}

int eUndo::indexOf(const eUndoOperation& step) const {
    const auto found = std::ranges::find_if(m_steps, [&](const auto& each) { return each.get() == &step; });
    return static_cast<int>(found - m_steps.begin());
}

void eUndo::dropFrom(const eUndoOperation& step) {
    m_position = std::min(m_position, indexOf(step));
    m_steps.resize(m_position);
    notifyHistory();
}

Result<void> eUndo::undo() {
    if (!canUndo()) return {};
    const bool fromTop = !canRedo();
    const eUndoOperation& step = *m_steps[--m_position];
    if (fromTop) m_present = std::make_shared<eUndoOperation>(step.name(), m_map);
    return restore(step);
}

Result<void> eUndo::redo() {
    if (!canRedo()) return {};
    ++m_position;
    return restore(canRedo() ? *m_steps[m_position] : *m_present);
}

void eUndo::clear() {
    setHistory({});
}

void eUndo::setHistory(const History& history) {
    m_steps = history.steps;
    m_present = history.present;
    m_position = history.position;
    notifyHistory();
}

Result<void> eUndo::restore(const eUndoOperation& state) {
    Result<void> sent = state.getBuffer(m_map);
    notifyHistory();
    return sent;
}

void eUndo::notifyHistory() const {
    if (m_map.watcher) m_map.watcher->undoHistoryChanged();
}
