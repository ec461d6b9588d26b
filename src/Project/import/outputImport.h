#pragma once

#include "Project/import/outputFunctions.h"

class eProjectImporterBase;

/// Which live channel the conditions of some types read. "%d" in its name counts from 1 over the types.
struct ConditionChannel {
    int firstType;
    const char* name;
    int multiplier = 1; ///< has to be the channel's divider
    int divisor = 1;
    int typeCount = 1;
};

/// What sets the parametric outputs of one generation apart from the other's.
struct OldOutputs {
    std::span<const char* const> labels; ///< of po1, po2 …: "PO" is a physical output, "VO" a virtual one
    std::span<const ConditionChannel> channels;
    std::span<const int> unknownTypes; ///< conditions on outputs that this generation does not have
    Text notImported;
    Text closingWarning;
};

/// Reads the outputs of the old project, writes the user functions of the new one, and reports on each
/// output.
V2ConversionResult convertOutputsToFunctions(eProjectImporterBase& importer, const OldOutputs& generation);
