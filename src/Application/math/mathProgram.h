#pragma once

#include "Foundation/helpers/result.h"

#include <string>
#include <string_view>
#include <vector>

enum class MathOpcode {
    Number,
    Reference,
    Negate,
    Add,
    Subtract,
    Multiply,
    Divide,
    Less,
    Greater,
    LessOrEqual,
    GreaterOrEqual,
    Equal,
    NotEqual,
    Floor,
    Ceiling,
    Abs,
    Sqrt,
    Ln,
    Log10,
    Pow,
    Round,
    Filter,
    Conditional,
    Min,
    Max
};

constexpr bool isComparison(MathOpcode opcode) {
    return opcode >= MathOpcode::Less && opcode <= MathOpcode::NotEqual;
}

/// How many values an instruction takes from the stack. Each leaves one.
int operandCount(MathOpcode opcode);

struct MathInstruction {
    MathOpcode opcode = MathOpcode::Number;
    double operand = 0; ///< the constant, or the number of the reference or of the filter

    bool operator==(const MathInstruction&) const = default;
};

/// A math channel's formula, compiled for the stack machine of math/mathEvaluator.h.
///
///     ([MAP] - 100) * 0.145      filter([Lambda], 5)      [TPS] > 80 ? [RPM] - [RPM-1] : 0
///
/// From the loosest binding to the tightest: `? :`, `== !=`, `< > <= >=`, `+ -`, `* /`, signs. Operands are
/// numbers, channels in brackets, and floor, ceiling, abs, sqrt, ln, log10, round, pow, min, max and filter,
/// in any letter case. The compiler knows no channels: it only collects what stands in brackets.
struct MathProgram {
    static constexpr int longestFilter = 10;

    /// Takes UTF-8. A failure tells the first fault and its position, in bytes from 1.
    static Result<MathProgram> compile(std::string_view expression);

    std::vector<MathInstruction> instructions; ///< postfix
    std::vector<std::string> referenceNames;   ///< one for each pair of brackets, in their order
    std::vector<int> referenceLookbacks;       ///< samples back, for each of them; set when they are bound
    int filterCount = 0;
    bool stepped = false;       ///< its values jump: there is nothing between two samples
    bool booleanResult = false; ///< its values are 0 or 1

    /// Whether the last instruction compares, or chooses between comparisons, 0 and 1.
    bool computeBooleanResult() const;
};

constexpr std::string_view mathWhitespace = " \t\r\n";
std::string_view trimWhitespace(std::string_view text);
