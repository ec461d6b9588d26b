#include "Core/link/communication.h"

#include "Application/memoryMap/memoryMap.h"
#include "Core/link/ecuLine.h"
#include "Foundation/helpers/littleEndian.h"
#include "Project/files/secretBytes.h"

#include <wx/log.h>

#include <algorithm>

namespace {

/// Larger ranges are sent in several blocks, so that one lost byte costs little.
constexpr int largestBlock = 1024;

constexpr int passwordPage = 56;
constexpr std::uint8_t passwordMarker = 0x5A;

std::vector<std::uint8_t> rangeBlock(std::span<const std::uint8_t> image, int offset, int length) {
    std::vector<std::uint8_t> block(4 + length);
    writeLittleEndian(block, 0, static_cast<std::uint16_t>(offset));
    writeLittleEndian(block, 2, static_cast<std::uint16_t>(length));
    std::ranges::copy(image.subspan(offset, length), block.begin() + 4);
    return block;
}

} // namespace

eCommunication::eCommunication(eMemoryMap& map, std::uint8_t customMarker)
    : m_map(map), m_customMarker(customMarker) {}

eCommunication::~eCommunication() = default;

LinkState eCommunication::state() const {
    if (!m_line) return LinkState::offline;
    if (!m_connected) return LinkState::connecting;
    return m_loggingMode ? LinkState::logging : LinkState::connected;
}

bool eCommunication::isLocked() const {
    return m_connected && (m_loggingMode || m_firmware.has(eFirmwareInfo::locked));
}

void eCommunication::attach(std::unique_ptr<EcuLine> line, const eFirmwareInfo& ecu) {
    m_line = std::move(line);
    m_firmware = ecu;
}

void eCommunication::setConnected(bool loggingMode) {
    m_connected = m_line != nullptr;
    m_loggingMode = loggingMode;
}

void eCommunication::detach() {
    m_line.reset();
    m_connected = m_loggingMode = m_unlocked = m_imagesInDoubt = false;
}

EcuReply eCommunication::exchange(std::string_view letters, std::span<const std::uint8_t> block,
                                  int attempts) {
    if (!m_line) return {};
    EcuReply reply = m_line->exchange(letters, block, attempts);
    if (reply.status == AckStatus::locked) m_firmware.flags |= eFirmwareInfo::locked;
    // Otherwise a series of edits would freeze the client.
    if (reply.outcome == EcuReply::Outcome::noAnswer && attempts >= defaultAttempts) disconnect();
    return reply;
}

bool eCommunication::receiveFirmware() {
    const auto ecu = eFirmwareInfo::decode(exchange("gfv").payload);
    if (ecu) m_firmware = *ecu;
    return ecu.has_value();
}

// The images

bool eCommunication::writeVariables(int byteOffset, int byteCount) {
    return writeRange("wvr", std::span(m_map.variablesImage).first(m_map.variableSize()), byteOffset,
                      byteCount);
}

bool eCommunication::writeTables(int byteOffset, int byteCount) {
    return writeRange("wtb", std::span(m_map.tablesImage).first(m_map.tablesSize()), byteOffset, byteCount);
}

bool eCommunication::writeRange(std::string_view letters, std::span<const std::uint8_t> image, int offset,
                                int count) {
    const int size = static_cast<int>(image.size());
    if (!mayChange() || offset < 0 || offset >= size || count <= 0) return false;
    const int end = offset + std::min(count, size - offset);
    for (int length = 0; offset < end; offset += length) {
        length = std::min(end - offset, largestBlock);
        const EcuReply reply = exchange(letters, rangeBlock(image, offset, length));
        if (!reply || reply.doubtful) m_imagesInDoubt = true;
        if (!reply) return false;
    }
    return true;
}

bool eCommunication::writeInitMask(std::uint32_t mask) {
    std::array<std::uint8_t, 4> block{};
    writeLittleEndian(block, 0, mask);
    if (!mayChange() || !exchange("wim", block)) return false;
    if (mask != 0) wxLogStatus("Init mask sent: %u (0x%08X)", mask, mask);
    return true;
}

bool eCommunication::writeImages() {
    return writeVariables(0, m_map.variableSize()) && writeTables(0, m_map.tablesSize()) &&
           writeInitMask(allInitMasks);
}

bool eCommunication::receiveImages() {
    return receiveImage("gvr", std::span(m_map.ecuVariables).first(m_map.variableSize())) &&
           receiveImage("gtb", std::span(m_map.ecuTables).first(m_map.tablesSize()));
}

bool eCommunication::receiveImage(std::string_view letters, std::span<std::uint8_t> copy) {
    const EcuReply reply = exchange(letters, {}, 2);
    if (reply.payload.size() != copy.size()) return false;
    std::ranges::copy(reply.payload, copy.begin());
    return true;
}

bool eCommunication::verifyImages() {
    for (int round = 0; round < 3 && mayChange(); ++round) {
        m_imagesInDoubt = false;
        const std::vector<std::uint8_t> checks = exchange("gcr").payload;
        if (checks.size() == 4 && readLittleEndian<std::uint16_t>(checks, 0) == m_map.variablesChecksum() &&
            readLittleEndian<std::uint16_t>(checks, 2) == m_map.tablesChecksum())
            return true;
        if (!receiveImages()) continue;
        if (!m_map.differsFromEcuImage()) return true;
        writeImages();
    }
    m_imagesInDoubt = true;
    disconnect();
    return false;
}

// EEPROM pages

std::optional<std::vector<std::uint8_t>> eCommunication::readEepromPages(int first, int count) {
    const std::array<std::uint8_t, 2> block = {static_cast<std::uint8_t>(first),
                                               static_cast<std::uint8_t>(count)};
    EcuReply reply = exchange("gep", block);
    std::vector<std::uint8_t>& pages = reply.payload;
    if (pages.size() != block.size() + count * eepromPageSize ||
        !std::ranges::equal(block, std::span(pages).first(2)))
        return std::nullopt;
    pages.erase(pages.begin(), pages.begin() + 2);
    return std::move(pages);
}

bool eCommunication::writeEepromPage(int page, std::span<const std::uint8_t> bytes) {
    SecretBytes block(1 + eepromPageSize);
    block.data()[0] = static_cast<std::uint8_t>(page);
    std::ranges::copy(bytes.first(eepromPageSize), block.data() + 1);
    return mayChange() && exchange("wep", block);
}

bool eCommunication::writePasswordPage(std::span<const std::uint8_t> key) {
    SecretBytes page(eepromPageSize);
    std::ranges::copy(key, page.data());
    if (!key.empty()) page.data()[key.size()] = passwordMarker;
    return writeEepromPage(passwordPage, page);
}

eCommunication::Unlocking eCommunication::unlock(std::span<const std::uint8_t> key) {
    const EcuReply reply = exchange("upw", key);
    if (reply.status == AckStatus::wrongKey) return Unlocking::wrongKey;
    m_unlocked = reply && receiveFirmware() && !m_firmware.has(eFirmwareInfo::locked);
    return m_unlocked ? Unlocking::unlocked : Unlocking::noAnswer;
}

// What is owed

void eCommunication::oweVariables(int byteOffset, int byteCount) {
    owe("wvr", rangeBlock(m_map.variablesImage, byteOffset, byteCount));
}

void eCommunication::oweTables(int byteOffset, int byteCount) {
    owe("wtb", rangeBlock(m_map.tablesImage, byteOffset, byteCount));
}

void eCommunication::oweInitMask(std::uint32_t mask) {
    std::vector<std::uint8_t> block(4);
    writeLittleEndian(block, 0, mask);
    owe("wim", std::move(block));
}

void eCommunication::owe(std::string_view letters, std::vector<std::uint8_t> block) {
    if (m_line) m_owed.add(*m_line, m_firmware.version, letters, std::move(block));
    disconnect();
}
