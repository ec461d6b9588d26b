#pragma once

#include "Application/memoryMap/memoryMap.h"

/// Gives every variable, table cell, user name and user function of the map another value than it has, one
/// that the definition allows. What only the other edition shows keeps its value.
void changeEverything(eMemoryMap& map);

/// Fails the test where two maps of the same definition differ; the device password does not count.
void expectEqualProjects(const eMemoryMap& map, const eMemoryMap& expected);
