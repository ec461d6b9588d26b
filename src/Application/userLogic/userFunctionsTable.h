#pragma once

#include <array>
#include <cstdint>

/// The bytes of the memory-map table "userFunctions", which the ECU executes as they stand: 12 logic
/// functions, and the 32 operators that they share.
///
/// The operators of a function lie side by side in the pool, those of function 0 first, then function 1's,
/// and so on without gaps; what is left behind them is zero. A function without operators points at the place
/// where its first one would go.
///
/// A function is true when one of its or-groups is; an or-group is true when all its operators are.

/// Fields are little-endian and packed. `may_alias`: the records are looked at inside the memory map's image.
struct [[gnu::packed, gnu::may_alias]] eUserFunctionRecord {
    std::array<char, 8> name; ///< 8-bit characters, zeros behind a shorter name
    std::uint8_t output : 7;  ///< the code of an output, or 0: the function is only a live channel
    std::uint8_t invert : 1;
    std::int16_t value; ///< what the action needs: the rev limit or the ignition correction
    std::uint8_t firstOperator;
    std::uint8_t operatorCount : 5;
    std::uint8_t action : 3; ///< UserFunctionAction
};

struct [[gnu::packed, gnu::may_alias]] eUserOperatorRecord {
    std::int16_t value;
    std::uint32_t channel : 10;    ///< id of a live channel
    std::uint32_t trueDelay : 10;  ///< in 0.1 s; some operations keep other settings …
    std::uint32_t falseDelay : 10; ///< … in these two
    std::uint32_t inUse : 1;
    std::uint32_t spare : 1;    ///< unknown to the client, and kept
    std::uint8_t operation : 5; ///< UserOperation
    std::uint8_t orGroup : 3;
};

struct [[gnu::packed, gnu::may_alias]] eUserFunctionsTable {
    static constexpr int functionCount = 12;
    static constexpr int operatorCount = 32;
    static constexpr int maxOperatorsPerFunction = 31; ///< the count has 5 bits
    static constexpr int orGroupCount = 8;

    std::array<eUserFunctionRecord, functionCount> functions;
    std::array<eUserOperatorRecord, operatorCount> operators;
};

static_assert(sizeof(eUserFunctionRecord) == 13 && sizeof(eUserOperatorRecord) == 7);
static_assert(sizeof(eUserFunctionsTable) == 380);

enum class UserFunctionAction {
    setOutputOnly,
    setRevLimiter,
    setIgnitionCorrection,
    setCheckEngine,
    killEngine
};
inline constexpr std::array userFunctionActions{"Set output only", "Set revlimiter",
                                                "Set ignition correction (negative retards)",
                                                "Set check engine", "Kill the engine"};

enum class UserOperation {
    isTrue,
    isFalse,
    equal,
    notEqual,
    less,
    lessOrEqual,
    greater,
    greaterOrEqual,
    logicalAnd,
    logicalOr,
    logicalXor,
    bitwiseAnd,
    bitwiseXor,
    flash,
    pulse,
    toggle,
    setResetLatch,
    changed,
    hysteresis,
    end
};
