#pragma once

#include "Core/link/firmwareFile.h"

#include <functional>

class eCommunication;

/// The conversation with the ECU's bootloader. It needs an attached link, not a connected one.
///
///     "ebl" → the bootloader answers → "wfh" erases → "wfb" for each block → "efw" → the new firmware
///     answers
///
/// From "wfh" on an ECU that is switched off wakes up in its bootloader.

/// File format and bootloader have never been compared with a real ECU's: only the simulated one, on its
/// pseudo terminal, may be flashed.
bool mayFlash(eCommunication& link);

enum class BootloaderEntry {
    entered,
    engineRunning, ///< refused for that reason
    refused,       ///< the firmware still runs
    unknown        ///< the ECU is gone, and may have entered it
};
BootloaderEntry enterBootloader(eCommunication& link);

/// True when the ECU runs the new firmware afterwards, with that firmware's defaults.
bool flashFirmware(eCommunication& link, const FirmwareImage& image,
                   const std::function<void(int percent)>& progress);
