#pragma once

#include "Application/memoryMap/valuesHome.h"

/// An ECU has appeared: what the client knows of it and of the open values.
struct Arrival {
    bool holdsOpenValues = false; ///< in its memory
    /// The open values ran in this ECU under its present firmware; edits made since are theirs.
    bool isTheirCar = false;
    ValuesHome::Memory memory = ValuesHome::Memory::other; ///< only told of their own car
    bool areNobodys = false;                               ///< the open values: they are the defaults
    bool areFromCar = false;                               ///< else from a file, or entered without an ECU
    bool areSafe = false;                                  ///< a file holds them, or their car's flash
};

/// What happens then.
enum class Reunion {
    goOn,            ///< both sides hold the same
    sendEdits,       ///< the ECU gets what was edited while the cable was out
    loadFromEcu,     ///< its values take the place of the open ones, which are safe
    askAfterRestart, ///< it has lost what was never made permanent
    askWhichToKeep
};

Reunion reunionFor(const Arrival& arrival);
