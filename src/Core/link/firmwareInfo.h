#pragma once

#include <wx/string.h>

#include <algorithm>
#include <array>
#include <cstdint>
#include <optional>
#include <span>

/// What an ECU is, what it can do and whether it is locked: the firmware record, 32 bytes on the wire.
///
/// | offset | size | field |
/// |---|---|---|
/// | 0 | 2 | version × 1000 |
/// | 2 | 1 | subVersion |
/// | 3 | 1 | edition |
/// | 4 | 2 | bootloaderVersion × 1000 |
/// | 6 | 1 | features |
/// | 7 | 1 | hardware |
/// | 8 | 1 | boardRevision |
/// | 9 | 1 | flags |
/// | 10 | 12 | deviceId |
/// | 22 | 2 + 2 | sizes of the variables and of the tables image |
/// | 26 | 6 | zero |
struct eFirmwareInfo {
    static constexpr std::size_t encodedSize = 32;

    enum Flag : std::uint8_t {
        passwordSet = 0x04,
        locked = 0x08, ///< by the device password
        acceptsPackages = 0x10,
        bootloaderOnly = 0x80
    };

    std::uint16_t version = 0;           ///< × 1000
    std::uint8_t subVersion = 0;         ///< third component of the version
    std::uint8_t edition = 0;            ///< 0 Nerox, 1 Vetrano
    std::uint16_t bootloaderVersion = 0; ///< × 1000
    std::uint8_t features = 0;
    std::uint8_t hardware = 0;
    char boardRevision = 0; ///< an ASCII letter
    std::uint8_t flags = 0;
    std::array<std::uint8_t, 12> deviceId{};
    std::uint16_t variablesSize = 0;
    std::uint16_t tablesSize = 0;

    bool has(Flag flag) const { return (flags & flag) != 0; }

    /// "3.072.001"
    wxString versionText() const;
    /// Lower-case hexadecimal; empty when all bytes are zero.
    wxString deviceIdText() const;
    /// Boards before C are shown as C.
    char boardRevisionLetter() const { return std::max(boardRevision, 'C'); }
    /// 0, 1, 2 for the hardware bytes 1, 2, 3; 3 for any other.
    int hardwareVariant() const { return hardware >= 1 && hardware <= 3 ? hardware - 1 : 3; }

    std::array<std::uint8_t, encodedSize> encode() const;

    /// Nothing for a payload of another length, an unknown edition or image sizes beyond 4096 and 16384.
    static std::optional<eFirmwareInfo> decode(std::span<const std::uint8_t> payload);
};

/// By what the client tells one ECU from all others: the serial number in its converter (see EcuSerial), or
/// the id that it reports itself when it has none. Empty for an ECU without either.
wxString ecuIdentity(const wxString& serialField, const wxString& deviceIdText);
