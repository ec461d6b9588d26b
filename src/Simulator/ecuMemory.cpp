/*
 * Holds the memory of the simulated ECU and moves it between RAM, flash and a state file.
 * `install` has to come first, because it sets the RAM spans that the other methods copy from and
 * to. To start from a file, `readSaved` checks it and gives the version, the caller installs that
 * firmware, and `restore` then fills the memory. `save` writes the flash images, so changes in RAM
 * reach the file only after `copyRamToFlash`.
 */
#include "Simulator/ecuMemory.h"

#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/crc16.h"
#include "Foundation/helpers/littleEndian.h"
#include "Project/values/hexBytes.h"

#include <openssl/crypto.h>
#include <wx/filename.h>

#include <algorithm>

namespace {

constexpr std::uint8_t stateMagic[] = {'Q', 'S', 'I', 'M'};
constexpr std::size_t headSize = 12;

void append(std::vector<std::uint8_t>& content, std::span<const std::uint8_t> bytes) {
    content.insert(content.end(), bytes.begin(), bytes.end());
}

} // namespace

// Keeps spans, not copies, so the caller's bytes must stay in place until the next install.
void EcuMemory::install(int firmwareVersion, std::span<std::uint8_t> variables,
                        std::span<std::uint8_t> tables) {
    m_firmwareVersion = firmwareVersion;
    m_firmwareErased = false;
    m_variables = variables;
    m_tables = tables;
    copyRamToFlash();
}

// The flash copies take their size from RAM in `copyRamToFlash`, so they fit as long as the spans
// are those of the last install.
void EcuMemory::copyFlashToRam() {
    std::ranges::copy(m_flashVariables, m_variables.begin());
    std::ranges::copy(m_flashTables, m_tables.begin());
}

void EcuMemory::copyRamToFlash() {
    m_flashVariables.assign(m_variables.begin(), m_variables.end());
    m_flashTables.assign(m_tables.begin(), m_tables.end());
}

bool EcuMemory::isPassword(std::span<const std::uint8_t> key) {
    // The size is tested first because the comparison reads `keySize` bytes from both sides.
    // CRYPTO_memcmp takes the same time wherever the keys differ.
    return key.size() == keySize && CRYPTO_memcmp(key.data(), eepromPage(passwordPage).data(), keySize) == 0;
}

wxString EcuMemory::dump() const {
    return bytesToHex(m_variables) + " " + bytesToHex(m_tables) + " " + bytesToHex(m_flashVariables) + " " +
           bytesToHex(m_flashTables) + " " + bytesToHex(m_eeprom);
}

Result<void> EcuMemory::save() const {
    // Without a file name there is nothing to keep, which counts as success.
    if (m_stateFile.empty()) return {};
    // The vector starts zeroed, so the unused byte 7 is written as 0.
    std::vector<std::uint8_t> content(headSize);
    std::ranges::copy(stateMagic, content.begin());
    writeLittleEndian(content, 4, static_cast<std::uint16_t>(m_firmwareVersion));
    content[6] = m_firmwareErased ? 1 : 0;
    writeLittleEndian(content, 8, static_cast<std::uint16_t>(m_flashVariables.size()));
    writeLittleEndian(content, 10, static_cast<std::uint16_t>(m_flashTables.size()));
    append(content, m_flashVariables);
    append(content, m_flashTables);
    append(content, m_eeprom);
    append(content, logbook);
    // Computed before the content grows, so that the check does not cover its own two bytes.
    const std::uint16_t check = crc16Ccitt(content);
    content.resize(content.size() + sizeof check);
    writeLittleEndian(content, content.size() - sizeof check, check);
    return writeWholeFile(m_stateFile, content);
}

Result<std::optional<EcuMemory::Saved>> EcuMemory::readSaved() const {
    if (m_stateFile.empty() || !wxFileName::FileExists(m_stateFile)) return std::optional<Saved>();
    auto content = readWholeFile(m_stateFile);
    if (!content) return Failure{content.error()};
    const std::size_t size = content->size();
    // The size comes first: a shorter file would make the reads and `size - 2` leave the content.
    // The smallest that passes has 12 + 2 = 14 bytes.
    if (size < headSize + 2 || !std::ranges::equal(std::span(*content).first(4), stateMagic) ||
        readLittleEndian<std::uint16_t>(*content, size - 2) !=
            crc16Ccitt(std::span(*content).first(size - 2)))
        return Failure{wxString::Format("%s is no state of a simulated ECU", m_stateFile)};
    const int version = readLittleEndian<std::uint16_t>(*content, 4);
    return std::optional(Saved{version, std::move(*content)});
}

Result<void> EcuMemory::restore(const Saved& saved) {
    const std::span<const std::uint8_t> content = saved.content;
    // The sizes are compared with the installed images and before the first byte is copied, so a
    // failure leaves the memory as it was.
    if (readLittleEndian<std::uint16_t>(content, 8) != m_variables.size() ||
        readLittleEndian<std::uint16_t>(content, 10) != m_tables.size() ||
        content.size() !=
            headSize + m_variables.size() + m_tables.size() + m_eeprom.size() + logbook.size() + 2)
        return Failure{wxString::Format("%s was saved with other definition files", m_stateFile)};

    // Has to follow `install`, which clears this mark.
    m_firmwareErased = content[6] != 0;
    auto from = content.begin() + headSize;
    // Each call moves on by the size of its target, so the order below must be that of `save`.
    const auto take = [&from](std::span<std::uint8_t> target) {
        std::copy_n(from, target.size(), target.begin());
        from += target.size();
    };
    take(m_variables);
    take(m_tables);
    take(m_eeprom);
    take(logbook);
    // The file held the flash images; they were read into RAM and now become the flash again.
    copyRamToFlash();
    return {};
}
