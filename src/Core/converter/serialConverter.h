#pragma once

#include <wx/string.h>

#include <cstdint>
#include <span>

/// A port behind which an ECU may be.
struct eConverterInfo {
    wxString path;
    wxString serial{};      ///< the converter's serial-number text, or what stands in for it
    wxString description{}; ///< its product text; empty for a named port
    /// When the system set the port up, in nanoseconds: one that was unplugged comes back with another time.
    std::int64_t pluggedAt = 0;

    bool operator==(const eConverterInfo&) const = default;
};

/// A serial port: the converter inside an ECU, or the pseudo terminal of the simulated one.
///
/// The port is opened raw (8N1, no flow control, no echo) and reserved for this process. One thread may
/// read while another writes. A port whose other end has gone stays closed until it is opened again.
class eSerialConverter {
public:
    eSerialConverter() = default;
    ~eSerialConverter() { close(); }
    eSerialConverter(const eSerialConverter&) = delete;
    eSerialConverter& operator=(const eSerialConverter&) = delete;

    /// False, with the reason in `lastError`, when the port does not exist, is no terminal, is in use or may
    /// not be opened.
    bool open(const eConverterInfo& info, int baudRate);
    void close();
    bool isOpen() const { return m_descriptor >= 0; }
    const eConverterInfo& info() const { return m_info; }
    const wxString& lastError() const { return m_lastError; }

    /// Any rate, also one without a name in the terminal interface, such as 160000.
    bool setBaudRate(int baudRate);

    /// Waits until bytes have come, the other end has gone or the time is over. False: gone.
    bool waitForBytes(int milliseconds) const;

    /// Takes what is there without waiting. 0: nothing came, −1: the other end has gone.
    int read(std::span<std::uint8_t> buffer);

    /// True when every byte was taken over within half a second.
    bool write(std::span<const std::uint8_t> bytes);

private:
    int m_descriptor = -1;
    eConverterInfo m_info;
    wxString m_lastError;
};
