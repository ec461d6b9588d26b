/*
 * Runs a compiled MathProgram for one sample per call, over a stack of values. next hands
 * arithmetic and comparisons to compute and running means to filter, and turns each result that
 * isn't finite into NAN. The filters remember earlier samples between calls, so samples have to
 * come in order and a new series needs a new object.
 */
#pragma once

#include "Application/math/mathProgram.h"

#include <algorithm>
#include <cmath>
#include <functional>

/// The rules of formulas, read as plainly as can be: one sample at a time, with a test at every step. What
/// the evaluator does with blocks has to come out the same.
class PlainFormula {
public:
    explicit PlainFormula(const MathProgram& program) : m_program(program), m_seen(program.filterCount) {}

    double next(const std::function<double(int reference)>& read) {
        std::vector<double> stack;
        for (const auto& [opcode, operand] : m_program.instructions) {
            // The operands are copied before the stack shrinks, in the order they were pushed: for
            // a - b, x holds a and then b.
            const std::vector<double> x(stack.end() - operandCount(opcode), stack.end());
            stack.resize(stack.size() - x.size());
            double result = NAN;
            // Both branches of a conditional have been computed by now, so a filter in the branch
            // not taken still records its sample, while a NAN there does no harm. For the
            // remaining operators a single operand is both front and back. Testing the operands
            // first matters because C++ would give numbers for some NANs: std::pow(NAN, 0) is 1,
            // and NAN != 1 is true.
            if (opcode == MathOpcode::Number)
                result = operand;
            else if (opcode == MathOpcode::Reference)
                result = read(static_cast<int>(operand));
            else if (opcode == MathOpcode::Filter)
                result = filter(m_seen[static_cast<int>(operand)], x[0], x[1]);
            else if (opcode == MathOpcode::Conditional)
                result = !std::isfinite(x[0]) ? NAN : x[0] != 0 ? x[1] : x[2];
            else if (std::isfinite(x.front()) && std::isfinite(x.back()))
                result = compute(opcode, x.front(), x.back());
            // Overflow counts as no value too: 1e300 * 1e300 is infinite and becomes NAN.
            stack.push_back(std::isfinite(result) ? result : NAN);
        }
        return stack.back();
    }

private:
    // The value is recorded before the length is tested, so a sample with a bad length still
    // counts in later windows. Until enough samples have come, the mean is over those there are: 3
    // and then 6 with length 3 give 3/2 + 6/2 = 4.5. A NAN spoils the mean until it has left the
    // window.
    static double filter(std::vector<double>& seen, double value, double length) {
        seen.push_back(value);
        if (!(length >= 1 && length <= 10) || length != std::floor(length)) return NAN;
        const int count = std::min<int>(length, seen.size());
        double sum = 0;
        // Dividing each term before adding keeps the sum of huge values from overflowing.
        for (int back = 1; back <= count; ++back)
            sum += seen.end()[-back] / count;
        return sum;
    }

    static double compute(MathOpcode opcode, double a, double b) {
        using enum MathOpcode;
        // Comparisons are made in single precision, so 0.1 + 0.2 == 0.3 holds here, though it
        // doesn't in double.
        const auto x = static_cast<float>(a), y = static_cast<float>(b);
        // The whole table is worked out on each call and one entry picked, so the opcode has to be
        // in it; next deals with the other four itself. The conditions catch division by zero,
        // roots and logarithms outside their domain, and zero to a negative power.
        const std::pair<MathOpcode, double> results[] = {{Negate, -a},
                                                         {Add, a + b},
                                                         {Subtract, a - b},
                                                         {Multiply, a * b},
                                                         {Divide, b == 0 ? NAN : a / b},
                                                         {Less, x < y},
                                                         {Greater, x > y},
                                                         {LessOrEqual, x <= y},
                                                         {GreaterOrEqual, x >= y},
                                                         {Equal, x == y},
                                                         {NotEqual, x != y},
                                                         {Floor, std::floor(a)},
                                                         {Ceiling, std::ceil(a)},
                                                         {Round, std::round(a)},
                                                         {Abs, std::abs(a)},
                                                         {Sqrt, a < 0 ? NAN : std::sqrt(a)},
                                                         {Ln, a <= 0 ? NAN : std::log(a)},
                                                         {Log10, a <= 0 ? NAN : std::log10(a)},
                                                         {Pow, a == 0 && b < 0 ? NAN : std::pow(a, b)},
                                                         {Min, a <= b ? a : b},
                                                         {Max, b > a ? b : a}};
        return std::ranges::find(results, opcode, &std::pair<MathOpcode, double>::first)->second;
    }

    // Held by reference, so the program has to outlive this object.
    const MathProgram& m_program;
    // One history for each filter of the program, indexed by the operand of its instruction.
    std::vector<std::vector<double>> m_seen;
};
