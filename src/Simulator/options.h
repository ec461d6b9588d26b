#pragma once

#include "Core/link/firmwareInfo.h"
#include "Foundation/helpers/result.h"
#include "Simulator/faults.h"

#include <wx/string.h>

/// What the engine does that the simulated ECU is mounted on. The starter turns it without fuel.
enum class EngineMode { off, crank, idle, drive };

/// Takes one of their names. False for any other.
bool readEngineMode(const wxString& name, EngineMode& mode);

/// The command line of the simulated ECU.
struct SimulatorOptions {
    wxString xmlFolder; ///< the definition files
    wxString link;      ///< symbolic link to the port
    wxString stateFile;
    wxString firmwareFolder; ///< not empty: no ECU runs, firmware files are written there
    int firmware = 3075;
    eFirmwareInfo record; ///< the parts that the command line can choose
    wxString password;    ///< empty: none
    bool readOnly = false;
    bool bootloader = false;
    EngineMode engine = EngineMode::drive;
    int speed = 1; ///< how many times faster than real the engine runs and live frames come
    unsigned seed = 1;
    Faults faults;

    static Result<SimulatorOptions> parse(int argc, char** argv);
    static wxString usage();
};
