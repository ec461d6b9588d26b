#pragma once

#include "Application/parameters/faults.h"

/// Outputs and inputs that belong to several who do not go together.
///
/// The fan on the injector of cylinder 5 holds it open, and a pedal whose two signals come over one wire
/// checks nothing. Functions and messages count like settings, and what is switched off has no pin.
std::vector<Fault> findPinFaults(eMemoryMap& map, const eConfigTreeStructure& tree);
