#pragma once

#include "Application/math/mathProgram.h"

#include <array>
#include <functional>
#include <span>

/// What one call of `filter` remembers from sample to sample.
struct MathFilterState {
    std::array<double, MathProgram::longestFilter> history{}; ///< a ring of the last values
    int next = 0;
    int count = 0;
};

/// Whether `filter` takes this as its number of samples.
bool isFilterLength(double length);

/// Runs a program over a block of samples at a time. Every place of the stack holds a whole block, so an
/// instruction is one tight loop, and interpreting costs next to nothing.
///
/// There are no errors, only samples without a value: after a division by 0, the root of a negative number,
/// an overflow. Whatever is computed from such a sample has none either; only a branch that is not taken
/// does no harm. `filter (x, n)` is the mean of the last n values of x, or of as many as there were so far;
/// it sees every sample, also in a branch that is not taken.
class MathEvaluator {
public:
    static constexpr int blockSize = 256;

    /// Fills the block with the values of the program's reference with this number.
    using Reader = std::function<void(int reference, std::span<double> block)>;

    explicit MathEvaluator(const MathProgram& program);

    /// The next `count` samples, at most `blockSize`; those without a value are NaN or infinite. Valid until
    /// the next call. The filter states start empty.
    std::span<const double> evaluate(int count, const Reader& reader, std::vector<MathFilterState>& filters);

private:
    const MathProgram& m_program;
    int m_depth = 0; ///< of the stack that the program needs
    std::vector<double> m_stack;
};
