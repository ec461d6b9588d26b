/*
 * Turns the firmware record into its 32 bytes and back, and makes texts of its version and device
 * id. Both directions name the offsets by hand, so a change to one has to be made in the other.
 * The id text can stand in for the serial number in ecuIdentity, which is why it has to be empty
 * when there is no id.
 */
#include "Core/link/firmwareInfo.h"

#include "Foundation/helpers/ecuSerial.h"
#include "Foundation/helpers/littleEndian.h"

#include <algorithm>

std::array<std::uint8_t, eFirmwareInfo::encodedSize> eFirmwareInfo::encode() const {
    // Zeroed first, since nothing below writes the last six bytes.
    std::array<std::uint8_t, encodedSize> record{};
    writeLittleEndian(record, 0, version);
    record[2] = subVersion;
    record[3] = edition;
    writeLittleEndian(record, 4, bootloaderVersion);
    record[6] = features;
    record[7] = hardware;
    record[8] = static_cast<std::uint8_t>(boardRevision);
    record[9] = flags;
    std::copy(deviceId.begin(), deviceId.end(), record.begin() + 10);
    writeLittleEndian(record, 22, variablesSize);
    writeLittleEndian(record, 24, tablesSize);
    return record;
}

std::optional<eFirmwareInfo> eFirmwareInfo::decode(std::span<const std::uint8_t> payload) {
    // A reply without a payload ends here too, so a caller may decode whatever came without
    // looking at the outcome first.
    if (payload.size() != encodedSize) return std::nullopt;
    eFirmwareInfo info;
    info.version = readLittleEndian<std::uint16_t>(payload, 0);
    info.subVersion = payload[2];
    info.edition = payload[3];
    info.bootloaderVersion = readLittleEndian<std::uint16_t>(payload, 4);
    info.features = payload[6];
    info.hardware = payload[7];
    info.boardRevision = static_cast<char>(payload[8]);
    info.flags = payload[9];
    std::copy_n(payload.begin() + 10, info.deviceId.size(), info.deviceId.begin());
    info.variablesSize = readLittleEndian<std::uint16_t>(payload, 22);
    info.tablesSize = readLittleEndian<std::uint16_t>(payload, 24);
    if (info.edition > 1 || info.variablesSize > 4096 || info.tablesSize > 16384) return std::nullopt;
    return info;
}

wxString eFirmwareInfo::versionText() const {
    // A version of 3072 with a subVersion of 1 gives 3, 072 and 001.
    return wxString::Format("%d.%03d.%03d", version / 1000, version % 1000, subVersion);
}

wxString eFirmwareInfo::deviceIdText() const {
    // Written out as 24 zeros, a missing id would make all ECUs without one look like the same.
    if (std::ranges::count(deviceId, 0) == std::ssize(deviceId)) return {};
    wxString text;
    for (const int byte : deviceId)
        text += wxString::Format("%02x", byte);
    return text;
}

wxString ecuIdentity(const wxString& serialField, const wxString& deviceIdText) {
    constexpr char unsetSerial[] = "00000000"; // of a converter without a serial number
    const auto serial = EcuSerial::decodeField(serialField);
    // A field that cannot be decoded is treated like an unset serial number.
    return serial && serial->text() != unsetSerial ? serial->text() : deviceIdText;
}
