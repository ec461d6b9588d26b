/*
 * Completes a parsed formula with two facts drawn from its instructions: whether it compares,
 * rounds or branches anywhere, and whether its result is a condition. `operandCount` fixes how
 * many places an instruction takes off the stack, and the parser, the evaluator and the scan here
 * rely on it.
 */
#include "Application/math/mathProgram.h"

#include "Application/math/mathExpressionParser.h"

#include <algorithm>

using enum MathOpcode;

int operandCount(MathOpcode opcode) {
    switch (opcode) {
    case Number:
    case Reference:
        return 0;
    case Negate:
    case Floor:
    case Ceiling:
    case Abs:
    case Sqrt:
    case Ln:
    case Log10:
    case Round:
        return 1;
    case Conditional:
        return 3;
    // Two operands are assumed for whatever is not listed, so an opcode with another count needs
    // its own case.
    default:
        return 2;
    }
}

Result<MathProgram> MathProgram::compile(std::string_view expression) {
    Result<MathProgram> program = parseMathExpression(expression);
    if (!program) return program;
    program->stepped = std::ranges::any_of(program->instructions, [](const MathInstruction& instruction) {
        const MathOpcode opcode = instruction.opcode;
        return isComparison(opcode) || opcode == Floor || opcode == Ceiling || opcode == Round ||
               opcode == Conditional;
    });
    program->booleanResult = program->computeBooleanResult();
    return program;
}

// Runs the program with kinds in place of values. `[A] > 1 ? 1 : 0` ends as boolean because both
// branches are 0 or 1; `1` alone does not.
bool MathProgram::computeBooleanResult() const {
    enum class Kind { any, zeroOrOne, boolean };
    std::vector<Kind> stack;
    for (const auto& [opcode, operand] : instructions) {
        Kind kind = isComparison(opcode) ? Kind::boolean : Kind::any;
        if (opcode == Number && (operand == 0 || operand == 1)) kind = Kind::zeroOrOne;
        // The last two places hold the branches; they have to be read before the operands are
        // taken off.
        if (opcode == Conditional && stack.end()[-1] != Kind::any && stack.end()[-2] != Kind::any)
            kind = Kind::boolean;
        stack.resize(stack.size() - operandCount(opcode));
        stack.push_back(kind);
    }
    return stack.size() == 1 && stack.front() == Kind::boolean;
}

std::string_view trimWhitespace(std::string_view text) {
    const std::size_t first = text.find_first_not_of(mathWhitespace);
    // `substr` would throw for a start of `npos`, so blank text ends here.
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(mathWhitespace) + 1 - first);
}
