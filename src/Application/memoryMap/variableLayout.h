#pragma once

#include <span>

class eMemoryMapEntry;

/// Gives all variables of a firmware version (× 1000) their places in the variables image and returns the
/// number of bytes they use.
///
/// Up to 2.096 they lie in the order of their definition. Since then, movable bit fields stand behind
/// everything else: fields of words, then fields of bytes, and at last the switches, so that those fill the
/// gaps between the others.
int layoutVariables(std::span<eMemoryMapEntry> variables, int firmwareVersion);
