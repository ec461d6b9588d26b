/*
 * Holds the names of the actions and operations, with each name at the place that its code in
 * UserFunctionAction or UserOperation gives it.
 */
#include "Application/userLogic/userFunctionsTable.h"

namespace {

constexpr const char* actions[] = {"Set output only", "Set revlimiter",
                                   "Set ignition correction (negative retards)", "Set check engine",
                                   "Kill the engine"};

// A new operation needs its name at the same place as in UserOperation.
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

std::span<const char* const> userFunctionActions() {
    return actions;
}

std::span<const char* const> userFunctionOperations() {
    return operations;
}

const char* userFunctionOperationName(int code) {
    // The record has 5 bits for the operation, so codes from 19 to 31 can occur and have no name
    // here.
    return code >= 0 && code < std::ssize(operations) ? operations[code] : "Unknown function";
}
