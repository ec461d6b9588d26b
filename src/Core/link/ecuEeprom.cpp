#include "Core/link/ecuEeprom.h"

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
auto pageOf(Bytes& pages, int page) {
    return std::span(pages).subspan(page * eepromPageSize, eepromPageSize);
}

} // namespace

std::optional<std::vector<std::uint8_t>> EcuEeprom::readPages(int first, int count) {
    const std::array<std::uint8_t, 2> block = {static_cast<std::uint8_t>(first),
                                               static_cast<std::uint8_t>(count)};
    EcuReply reply = m_link.request("gep", block);
    std::vector<std::uint8_t>& pages = reply.payload;
    if (pages.size() != block.size() + count * eepromPageSize ||
        !std::ranges::equal(block, std::span(pages).first(2)))
        return std::nullopt;
    pages.erase(pages.begin(), pages.begin() + 2);
    return std::move(pages);
}

bool EcuEeprom::writePage(int page, std::span<const std::uint8_t> bytes) {
    return bool(write(page, bytes));
}

EcuReply EcuEeprom::write(int page, std::span<const std::uint8_t> bytes) {
    if (m_link.mayChange() && m_pages.empty())
        if (auto pages = readPages(0, eepromPageCount)) m_pages = std::move(*pages);
    if (!m_link.mayChange() || m_pages.empty()) return {.outcome = EcuReply::Outcome::refused};

    const EcuReply reply = send(page, bytes);
    if (reply.altered && !repair(page, bytes)) m_isDamaged = true;
    if (!reply)
        m_pages.clear(); // the page may hold either
    else if (page != passwordPage)
        std::ranges::copy(bytes.first(eepromPageSize), pageOf(m_pages, page).begin());
    return reply;
}

EcuReply EcuEeprom::send(int page, std::span<const std::uint8_t> bytes) {
    SecretBytes block(1 + eepromPageSize);
    block.data()[0] = static_cast<std::uint8_t>(page);
    std::ranges::copy(bytes.first(eepromPageSize), block.data() + 1);
    return m_link.request("wep", block);
}

/// Restores all pages but the one that was meant. A password that was hit is lost, for its key is kept
/// nowhere.
bool EcuEeprom::repair(int writtenPage, std::span<const std::uint8_t> written) {
    const bool hadPassword = m_link.firmware().has(eFirmwareInfo::passwordSet);
    for (int round = 0; round < 3; ++round) {
        const auto found = readPages(0, eepromPageCount);
        // The question for the record starts the live frames, whose silence tells of a reset. A doubtful
        // block makes the connection compare the images, which tells of it as well.
        if (!found || !m_link.receiveFirmware()) return false;
        bool wasWhole = true;
        const auto restore = [&](int page, std::span<const std::uint8_t> bytes) {
            wasWhole = false;
            send(page, bytes);
        };
        for (int page = 0; page < eepromPageCount; ++page)
            if (page != writtenPage && page != passwordPage &&
                !std::ranges::equal(pageOf(*found, page), pageOf(m_pages, page)))
                restore(page, pageOf(m_pages, page));

        const bool hasPassword = m_link.firmware().has(eFirmwareInfo::passwordSet);
        if (writtenPage != passwordPage && hasPassword && !hadPassword)
            restore(passwordPage, std::array<std::uint8_t, eepromPageSize>{});
        const bool mayBeHit = !hasPassword || written[keySize] == passwordMarker;
        if (wasWhole) return writtenPage == passwordPage || !hadPassword || !mayBeHit;
    }
    return false;
}

EcuEeprom::PasswordChange EcuEeprom::writePassword(std::span<const std::uint8_t> key) {
    SecretBytes page(eepromPageSize);
    std::ranges::copy(key, page.data());
    if (!key.empty()) page.data()[keySize] = passwordMarker;
    const EcuReply reply = write(passwordPage, page);
    if (!reply)
        return reply.outcome == EcuReply::Outcome::refused && !reply.doubtful ? PasswordChange::refused
                                                                              : PasswordChange::uncertain;
    m_link.receiveFirmware(); // says from now on whether a password is set
    return PasswordChange::made;
}
