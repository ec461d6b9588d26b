#pragma once

#include "Core/converter/serialConverter.h"

#include <filesystem>
#include <vector>

/// The ports on which the user wants ECUs to be looked for: the environment variable `QOR_ECU_PORT`.
///
/// Entries are separated by commas. Each is a path, or a path, "=" and a text that stands in for the serial
/// number, or the word "usb" for every USB converter whose serial number is a valid ECU serial. No other
/// device is ever opened, so that none receives commands. Without the variable nothing is looked for.
wxString wantedPorts();

/// Those of the wanted ports that exist now, in this order and each once. `ttyClass` is where the kernel
/// lists its serial ports.
std::vector<eConverterInfo> findConverters(const wxString& wanted,
                                           const std::filesystem::path& ttyClass = "/sys/class/tty");
