/*
 * Reads and writes the ECU's EEPROM by pages, and sets or tries the device password that one of
 * them holds. Writes go through writePage, which needs a full copy of the EEPROM in m_eeprom
 * before it sends anything. When a page was altered on its way, repairEeprom puts the others back
 * from that copy. A write that fails drops the copy, so that the next one reads it anew. The
 * password page is never compared with it.
 */
#include "Core/link/communication.h"

#include "Core/link/ecuLine.h"
#include "Project/files/secretBytes.h"

#include <algorithm>

namespace {

/// Holds the key and behind it the marker, or zeros. It cannot be read: only the firmware record tells
/// whether a password is set.
constexpr int passwordPage = 56;
constexpr int keySize = 16;
constexpr std::uint8_t passwordMarker = 0x5A;

template <typename Bytes>
auto pageOf(Bytes& eeprom, int page) {
    return std::span(eeprom).subspan(page * eepromPageSize, eepromPageSize);
}

} // namespace

// The answer repeats the two request bytes before the pages. Both they and the exact length must
// match, so an answer about other pages is not taken for this one. The length is tested first, as
// the comparison needs two bytes.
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
    return bool(writePage(page, bytes));
}

EcuReply eCommunication::writePage(int page, std::span<const std::uint8_t> bytes) {
    if (mayChange() && m_eeprom.empty())
        if (auto pages = readEepromPages(0, eepromPageCount)) m_eeprom = std::move(*pages);
    // Tested again because the copy may have failed to arrive; without it there would be nothing
    // to repair from, so nothing is sent.
    if (!mayChange() || m_eeprom.empty()) return {.outcome = EcuReply::Outcome::refused};

    const EcuReply reply = sendPage(page, bytes);
    if (reply.altered && !repairEeprom(page, bytes)) m_eepromDamaged = true;
    if (!reply)
        m_eeprom.clear(); // the page may hold either
    else if (page != passwordPage)
        std::ranges::copy(bytes.first(eepromPageSize), pageOf(m_eeprom, page).begin());
    return reply;
}

EcuReply eCommunication::sendPage(int page, std::span<const std::uint8_t> bytes) {
    SecretBytes block(1 + eepromPageSize);
    block.data()[0] = static_cast<std::uint8_t>(page);
    std::ranges::copy(bytes.first(eepromPageSize), block.data() + 1);
    return exchange("wep", block);
}

/// Restores all pages but the one that was meant. A password that was hit is lost, for its key is kept
/// nowhere.
bool eCommunication::repairEeprom(int writtenPage, std::span<const std::uint8_t> written) {
    m_imagesInDoubt = true; // asking for the record starts the live frames, whose silence tells of a reset
    const bool hadPassword = m_firmware.has(eFirmwareInfo::passwordSet);
    // Success needs a round that finds nothing to restore. What the third round still has to
    // rewrite is not checked any more, and counts as failed.
    for (int round = 0; round < 3; ++round) {
        const auto found = readEepromPages(0, eepromPageCount);
        if (!found || !receiveFirmware()) return false;
        bool wasWhole = true;
        // Goes by sendPage, as writePage would start another repair. The reply is not looked at,
        // since the next round reads the pages again.
        const auto restore = [&](int page, std::span<const std::uint8_t> bytes) {
            wasWhole = false;
            sendPage(page, bytes);
        };
        for (int page = 0; page < eepromPageCount; ++page)
            if (page != writtenPage && page != passwordPage &&
                !std::ranges::equal(pageOf(*found, page), pageOf(m_eeprom, page)))
                restore(page, pageOf(m_eeprom, page));

        const bool hasPassword = m_firmware.has(eFirmwareInfo::passwordSet);
        if (writtenPage != passwordPage && hasPassword && !hadPassword)
            restore(passwordPage, std::array<std::uint8_t, eepromPageSize>{});
        // Had the written page landed on the password page, the password would still count as set
        // only if byte 16 of it happened to be 0x5A. With any other value there, a password that
        // is still set was not hit.
        const bool mayBeHit = !hasPassword || written[keySize] == passwordMarker;
        if (wasWhole) return writtenPage == passwordPage || !hadPassword || !mayBeHit;
    }
    return false;
}

eCommunication::PasswordChange eCommunication::writePasswordPage(std::span<const std::uint8_t> key) {
    SecretBytes page(eepromPageSize);
    std::ranges::copy(key, page.data());
    // The key must not exceed 16 bytes, or the marker would overwrite part of it. An empty key
    // gets no marker, which removes the password.
    if (!key.empty()) page.data()[keySize] = passwordMarker;
    const EcuReply reply = writePage(passwordPage, page);
    if (!reply)
        return reply.outcome == EcuReply::Outcome::refused && !reply.doubtful ? PasswordChange::refused
                                                                              : PasswordChange::uncertain;
    m_firmware.flags &= ~eFirmwareInfo::passwordSet;
    if (!key.empty()) m_firmware.flags |= eFirmwareInfo::passwordSet;
    return PasswordChange::made;
}

// A confirmed key is not enough: the firmware record is read again, and only its locked flag
// decides. Failures other than a wrong key count as no answer.
eCommunication::Unlocking eCommunication::unlock(std::span<const std::uint8_t> key) {
    const EcuReply reply = exchange("upw", key);
    if (reply.status == AckStatus::wrongKey) return Unlocking::wrongKey;
    const bool isOpen = reply && receiveFirmware() && !m_firmware.has(eFirmwareInfo::locked);
    return isOpen ? Unlocking::unlocked : Unlocking::noAnswer;
}
