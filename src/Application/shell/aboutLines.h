#pragma once

#include <wx/string.h>

#include <vector>

/// What the picture screens know of the connected ECU.
struct AboutEcu {
    wxString serial;
    wxString deviceId; ///< hexadecimal; empty for an ECU without one
    char cpuRevision = 'A';
    char boardRevision = 'C';
    int hardwareVariant = 0; ///< see eFirmwareInfo
    wxString firmware;
    wxString bootloader;
};

/// What only the About screen tells.
struct AboutDiagnosis {
    bool passwordSet = false;
    bool ecuLocked = false;
    int variablesChecksum = 0;
    int tablesChecksum = 0;
};

/// One line on the start-up or About picture, in the pixels of a picture 681 wide.
struct AboutLine {
    wxString text;
    int x, y;
};

/// Without a connection `ecu` is null, on the start-up screen `diagnosis` is.
std::vector<AboutLine> aboutLines(const AboutEcu* ecu, const AboutDiagnosis* diagnosis);
