#include "Application/userLogic/userFunctionsTable.h"

namespace {

constexpr const char* outputs[] = {
    "Virtual",
    "Aux 1 (5A, G21)",
    "Aux 2 (5A, G13)",
    "Aux 3 (5A, G5)",
    "Aux 4 (5A, G20)",
    "Aux 5 (5A, G12)",
    "Aux 6 (5A, G4)",
    "Injector 1 (5A, G7)",
    "Injector 2 (5A, G15)",
    "Injector 3 (5A, G23)",
    "Injector 4 (5A, G6)",
    "Injector 5 (5A, G14)",
    "Injector 6 (5A, G22)",
    "HBRIDGE1 A (6A, G2)",
    "HBRIDGE1 B (6A, G10)",
    "HBRIDGE2 A (6A, G3)",
    "HBRIDGE2 B (6A, G11)",
    "Ignition output 1 (15A, G8)",
    "Ignition output 2 (15A, G16)",
    "Ignition output 3 (15A, G9)",
    "Ignition output 4 (15A, B14)",
    "Ignition output 5 (15A, B1)",
    "Ignition output 6 (15A, G1)",
};

constexpr const char* actions[] = {"Set output only", "Set revlimiter", "Set ignition correction",
                                   "Set check engine", "Kill the engine"};

constexpr const char* operations[] = {
    "Is True",
    "Is False",
    "Equal",
    "Not Equal",
    "Less",
    "Less Or Equal",
    "Greater",
    "Greater Or Equal",
    "And",
    "Or",
    "Xor",
    "And Bitwise",
    "Xor Bitwise",
    "Flash",
    "Pulse",
    "Toggle",
    "Set-reset latch",
    "Changed",
    "Hysteresis",
};

} // namespace

std::span<const char* const> userFunctionOutputs() {
    return outputs;
}

std::span<const char* const> userFunctionActions() {
    return actions;
}

std::span<const char* const> userFunctionOperations() {
    return operations;
}

const char* userFunctionOperationName(int code) {
    return code >= 0 && code < std::ssize(operations) ? operations[code] : "Unknown function";
}
