/*
 * Computes a formula by running its postfix instructions on a stack where each place is a block of
 * samples. The constructor measures how high the stack gets and allocates it once; `evaluate` then
 * goes through the program for each block, has the reader fill in references, and lets `operate`
 * write results over their first operand. Filter states belong to the caller, so blocks have to
 * come in sample order with the same states.
 */
#include "Application/math/mathEvaluator.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int deepestStack = 128; ///< a formula that needs more has no values

/// 0 for a number, NaN for none. Sums, products, roots and logarithms pass a missing value on by themselves;
/// where an operation would make a number of it, subtracting this keeps it missing, without a branch.
double gap(double x) {
    // Infinity minus infinity is NaN, so infinite values count as missing too. This needs strict
    // floating-point rules: under options that assume finite numbers it may fold to 0.
    return x - x;
}

double filter(MathFilterState& state, double value, double length) {
    constexpr int ring = MathProgram::longestFilter;
    state.history[state.next] = value;
    state.next = (state.next + 1) % ring;
    state.count = std::min(state.count + 1, ring);
    if (!isFilterLength(length)) return NAN;

    const int taken = std::min(state.count, static_cast<int>(length));
    double mean = 0;
    // Starts at the newest value, just behind `next`; adding `ring` keeps the index from going
    // negative. Dividing each value first keeps the sum of large ones from overflowing. After 3
    // and 5, a length of 4 takes two values: 1.5 + 2.5 = 4.
    for (int back = 1; back <= taken; ++back)
        mean += state.history[(state.next - back + ring) % ring] / taken;
    return mean;
}

/// Runs an instruction that has operands. They lie in blocks from `first` on, where the result goes too.
void operate(const MathInstruction& instruction, double* first, int count,
             std::vector<MathFilterState>& filters) {
    constexpr int block = MathEvaluator::blockSize;
    const auto unary = [=](auto function) {
        for (int i = 0; i < count; ++i)
            first[i] = function(first[i]);
    };
    const auto binary = [=](auto function) {
        for (int i = 0; i < count; ++i)
            first[i] = function(first[i], first[block + i]);
    };
    const auto guarded = [=](auto function) {
        // Without the gaps, `std::min(3, NaN)` would give 3 and `std::pow(NaN, 0)` would give 1.
        binary([=](double a, double b) { return function(a, b) - gap(a) - gap(b); });
    };
    // Samples are single precision: there, 0.9 is what a channel at 0.9 shows.
    const auto comparison = [=](auto holds) {
        guarded([=](double a, double b) {
            return holds(static_cast<float>(a), static_cast<float>(b)) ? 1.0 : 0.0;
        });
    };

    using enum MathOpcode;
    switch (instruction.opcode) {
    case Negate:
        return unary(std::negate());
    case Floor:
        return unary([](double x) { return std::floor(x); });
    case Ceiling:
        return unary([](double x) { return std::ceil(x); });
    case Round:
        return unary([](double x) { return std::round(x); });
    case Abs:
        return unary([](double x) { return std::abs(x); });
    case Sqrt:
        return unary([](double x) { return std::sqrt(x); });
    case Ln:
        return unary([](double x) { return std::log(x); });
    case Log10:
        return unary([](double x) { return std::log10(x); });
    case Add:
        return binary(std::plus());
    case Subtract:
        return binary(std::minus());
    case Multiply:
        return binary(std::multiplies());
    case Divide:
        // A number divided by infinity is 0, which would hide the missing divisor.
        return binary([](double a, double b) { return a / b - gap(b); });
    case Pow:
        return guarded([](double a, double b) { return std::pow(a, b); });
    case Min:
        return guarded([](double a, double b) { return std::min(a, b); });
    case Max:
        return guarded([](double a, double b) { return std::max(a, b); });
    case Less:
        return comparison(std::less());
    case Greater:
        return comparison(std::greater());
    case LessOrEqual:
        return comparison(std::less_equal());
    case GreaterOrEqual:
        return comparison(std::greater_equal());
    case Equal:
        return comparison(std::equal_to());
    case NotEqual:
        return comparison(std::not_equal_to());
    case Filter:
        return binary([&state = filters[static_cast<int>(instruction.operand)]](double a, double b) {
            return filter(state, a, b);
        });
    case Conditional:
        // A NaN condition counts as unequal to 0 and picks the first branch; the gap then makes
        // the result missing.
        for (int i = 0; i < count; ++i)
            first[i] = (first[i] != 0 ? first[block + i] : first[2 * block + i]) - gap(first[i]);
        return;
    case Number:
    case Reference:
        return;
    }
}

} // namespace

bool isFilterLength(double length) {
    // The range comes first: NaN and huge values never reach the cast, which is undefined for
    // them. 2.5 becomes 2 and fails.
    return length >= 1 && length <= MathProgram::longestFilter && length == static_cast<int>(length);
}

// Keeps a reference, so the program has to outlive the evaluator. For `1 + 2 * 3` the height goes
// 1, 2, 3, 2, 1 and the depth is 3.
MathEvaluator::MathEvaluator(const MathProgram& program) : m_program(program) {
    int height = 0;
    for (const MathInstruction& instruction : program.instructions) {
        height += 1 - operandCount(instruction.opcode);
        m_depth = std::max(m_depth, height);
    }
    m_stack.assign(std::clamp(m_depth, 1, deepestStack) * blockSize, NAN);
}

std::span<const double> MathEvaluator::evaluate(int count, const Reader& reader,
                                                std::vector<MathFilterState>& filters) {
    const std::span<const double> results(m_stack.data(), count);
    // The stack still holds the NaN from the constructor.
    if (m_depth > deepestStack) return results;
    filters.resize(m_program.filterCount);

    int height = 0;
    for (const MathInstruction& instruction : m_program.instructions) {
        height -= operandCount(instruction.opcode);
        // With its operands taken off, `height` is the place of the first one and of the result.
        // An addition at height 2 goes down to 0, works on places 0 and 1, and leaves 1.
        const std::span block(&m_stack[height++ * blockSize], count);
        if (instruction.opcode == MathOpcode::Number)
            std::ranges::fill(block, instruction.operand);
        else if (instruction.opcode == MathOpcode::Reference)
            reader(static_cast<int>(instruction.operand), block);
        else
            operate(instruction, block.data(), count, filters);
    }
    return results;
}
