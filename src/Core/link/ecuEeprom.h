#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <utility>
#include <vector>

class eCommunication;
struct EcuReply;

/// The ECU's 64 pages of 32 bytes, which outlive its power: user names, the device password and the vehicle's
/// number.
///
/// A page number that is damaged on its way makes the ECU overwrite another page. So all pages are read
/// before the first write of a connection, and the one that was hit is restored from them.
class EcuEeprom {
public:
    explicit EcuEeprom(eCommunication& link) : m_link(link) {}
    EcuEeprom(const EcuEeprom&) = delete;
    EcuEeprom& operator=(const EcuEeprom&) = delete;

    /// The bytes of all pages asked for, or nothing at all.
    std::optional<std::vector<std::uint8_t>> readPages(int first, int count);
    bool writePage(int page, std::span<const std::uint8_t> bytes);
    /// True, once, after a page that was hit could not be restored: the user has to hear of it.
    bool takeDamage() { return std::exchange(m_isDamaged, false); }

    enum class PasswordChange { made, refused, uncertain };
    /// Sets the device password by its 16-byte key (`hexToKeyBytes`); an empty key removes it. The ECU stays
    /// open until its next reset.
    PasswordChange writePassword(std::span<const std::uint8_t> key);

    /// The connection ends: the next one may be another ECU's.
    void forget() { m_pages.clear(); }

private:
    EcuReply write(int page, std::span<const std::uint8_t> bytes);
    EcuReply send(int page, std::span<const std::uint8_t> bytes);
    bool repair(int writtenPage, std::span<const std::uint8_t> written);

    eCommunication& m_link;
    std::vector<std::uint8_t> m_pages; ///< as the ECU should have them; empty until the first write
    bool m_isDamaged = false;
};
