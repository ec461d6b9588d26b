#pragma once

#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <cstdint>
#include <span>
#include <vector>

/// The serial port at whose other end the client finds the simulated ECU.
class PseudoTerminal {
public:
    /// `link` is a symbolic link to the port, under which it is found again after a hang-up; may be empty.
    explicit PseudoTerminal(const wxString& link) : m_link(link) {}
    ~PseudoTerminal() { close(); }
    PseudoTerminal(const PseudoTerminal&) = delete;
    PseudoTerminal& operator=(const PseudoTerminal&) = delete;

    Result<void> open();
    void close();
    bool isOpen() const { return m_ours >= 0; }

    wxString portName() const { return m_portName; }
    int descriptor() const { return m_ours; }
    /// The speed that the client has set.
    int baudRate() const;

    /// What has come from the client, without waiting.
    std::vector<std::uint8_t> read();
    /// Returns how many bytes the line took.
    std::size_t write(std::span<const std::uint8_t> bytes);

private:
    Result<void> makeLink();

    wxString m_link;
    wxString m_portName;
    int m_ours = -1;
    int m_theirs = -1; ///< held open, or reading would fail whenever no client is there
};
