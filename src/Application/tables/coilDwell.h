#pragma once

class eMemoryMap;

/// How long a coil charges, in milliseconds, while the alternator holds the battery up. By the dwell table,
/// without its corrections; 0 for firmware that lacks it.
double dwellOfRunningEngine(const eMemoryMap& map);

/// From one spark of a coil to the next, in milliseconds. A distributor's coil makes those of many cylinders,
/// any other one at most one a turn.
double timeBetweenSparks(const eMemoryMap& map, double rpm);
