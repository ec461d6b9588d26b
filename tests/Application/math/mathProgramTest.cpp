/*
 * Checks the formula compiler and the evaluator without any log. compile() turns a text into
 * postfix instructions or an error with its position; run() then evaluates the program over one
 * block, with the same input for every reference. The tests go from the instructions through error
 * texts and computed values to filters and the flags for steps and conditions. Random damaged
 * texts at the end look for anything that compiles but cannot run.
 */
#include "Application/math/mathEvaluator.h"
#include "randomFormulas.h"

#include <cmath>

using testing::ElementsAre;

namespace {

std::string repeated(std::string_view text, int count) {
    std::string all;
    while (count-- > 0)
        all += text;
    return all;
}

/// One block, in which every reference reads these values. No value comes back as NaN.
std::vector<double> run(const MathProgram& program, const std::vector<double>& input = {0}) {
    // Starts empty in each run, so no filter carries samples over from an earlier program.
    std::vector<MathFilterState> filters;
    MathEvaluator evaluator(program);
    // The number of the reference is ignored: [A] and [B] read the same values.
    const auto read = [&](int, std::span<double> block) { std::ranges::copy(input, block.begin()); };
    std::vector<double> results;
    for (const double result : evaluator.evaluate(static_cast<int>(input.size()), read, filters))
        results.push_back(std::isfinite(result) ? result : NAN);
    return results;
}

} // namespace

TEST(MathProgram, IsPostfixWithOneReferenceForEachPairOfBrackets) {
    using enum MathOpcode;
    // Function names are found in any case, and blanks inside the brackets are dropped. "MAP-2"
    // stays whole, because only the store knows whether it is a name or a lookback.
    const auto program = MathProgram::compile("([ MAP ] - 100) * FILTER (-[MAP-2], 3)");
    ASSERT_TRUE(program);
    // The operands stand before their operator. The sample count 3 remains an ordinary number on
    // the stack, and the 0 of Filter is the index of its state.
    const std::vector<MathInstruction> expected{{Reference, 0}, {Number, 100}, {Subtract},  {Reference, 1},
                                                {Negate},       {Number, 3},   {Filter, 0}, {Multiply}};
    EXPECT_EQ(program->instructions, expected);
    EXPECT_THAT(program->referenceNames, ElementsAre("MAP", "MAP-2"));
    EXPECT_EQ(program->filterCount, 1);
}

TEST(MathProgram, TellsTheFirstFaultAndWhereItIs) {
    // Positions count from 1 and point to where reading stopped, which is one past the end for a
    // text that breaks off. A filter's count is checked once its argument is complete, so 1/0 and
    // 5+6 are computed first and both reported at the closing bracket. The long inputs sit just
    // over the limits: 512 times "1+" makes 1025 instructions, while 511 times, or 1023, passes in
    // the next test.
    const std::pair<std::string, const char*> cases[] = {
        {"", "Expected a number, [channel] or '(' (position 1)"},
        {"2 * * 3", "Expected a number, [channel] or '(' (position 5)"},
        {"1 = 1", "Unexpected token (position 3)"},
        {"[A] * 0,5", "Use a point in decimal numbers (position 8)"},
        {"abs(1,5)", "Use a point in decimal numbers (position 6)"},
        {"[A] ? 1", "Expected ':' in conditional expression (position 8)"},
        {"(1 ", "Expected ')' (position 4)"},
        {"[A[B]]", "Unexpected '[' (position 3)"},
        {"[A", "Expected ']' (position 3)"},
        {"[ ] + 1", "Empty channel name (position 4)"},
        {"1e+", "Invalid exponent (position 4)"},
        {"1e999", "Invalid number (position 6)"},
        {"e5 + 1", "Names of channels stand in brackets: [RPM] (position 3)"},
        {"wave(1)", "Unknown function (position 5)"},
        {"floor[2]", "Expected '(' after function name (position 6)"},
        {"pow(2)", "Expected ',' and a second argument (position 6)"},
        {"abs(1, 2)", "Expected ')' after function arguments (position 6)"},
        {"filter([A], 2.5)", "Filter sample count must be an integer from 1 to 10 (position 16)"},
        {"filter([A], 1/0)", "Filter sample count must be an integer from 1 to 10 (position 16)"},
        {"filter([A], 5+6)", "Filter sample count must be an integer from 1 to 10 (position 16)"},
        {repeated("(", 32) + "1" + repeated(")", 32), "Too many nested operations (position 33)"},
        {repeated("-", 63) + "1", "Too many nested operations (position 64)"},
        {repeated("1+", 512) + "1", "Expression is too long (position 1026)"},
        {repeated(" ", 8192) + "1", "Expression is too long"}};
    for (const auto& [formula, message] : cases) {
        const auto program = MathProgram::compile(formula);
        EXPECT_EQ(program ? "" : program.error(), message) << formula;
    }
}

TEST(MathProgram, ComputesNumbersOrNoValue) {
    // Comparisons run from left to right, so 3 > 2 > 1 is 1 > 1, or 0. round(-2.5) gives -3, away
    // from zero. A missing value spreads even where floating point would hide it: 1 / (1 / 0) is
    // not 0, ln(0) < 1 is not true, and pow of a missing value to 0 is not 1. Only the branch not
    // chosen by a condition does no harm.
    const std::pair<std::string, double> cases[] = {
        {"2 + 3 * -4 - 1", -11},
        {"8 / 4 / 2", 1},
        {"3 > 2 > 1", 0},
        {"1 < 2 == 3 >= 3", 1},
        {"0 ? 1 : 0 ? 2 : 3", 3},
        {".5e1 + 5. + 1E+1", 20},
        {"round(-2.5) * ceiling(1.1) + floor(-0.5)", -7},
        {"min(2, 3) * max(-1, abs(-5)) + log10(100) + ln(1)", 12},
        {"pow(0, 0) + sqrt(0)", 1},
        {"1 ? 5 : 1 / 0", 5},
        {repeated("(", 31) + "1" + repeated(")", 31), 1},
        {repeated("1+", 511) + "1", 512},
        {"1 / 0", NAN},
        {"1 / (1 / 0)", NAN},
        {"ln(0) < 1", NAN},
        {"pow(sqrt(-1), 0)", NAN},
        {"min(pow(10, 400), 1)", NAN},
        {"1 / 0 ? 1 : 1", NAN},
        {repeated("1==1<1+1*min(1,", 30) + "1" + repeated(")", 30), NAN}}; // the stack is too small
    for (const auto& [formula, value] : cases) {
        const auto program = MathProgram::compile(formula);
        ASSERT_TRUE(program) << formula;
        EXPECT_THAT(run(*program).front(), testing::NanSensitiveDoubleEq(value)) << formula;
    }
}

TEST(MathProgram, ATypedNumberEqualsTheSampleThatShowsIt) {
    // The float 0.9 is about 0.89999998 as a double, so compared plainly with a typed 0.9 it would
    // be smaller and every line but the last would turn round.
    const std::pair<const char*, double> cases[] = {
        {"[A] == 0.9", 1}, {"[A] >= 0.9", 1}, {"[A] < 0.9", 0}, {"0.9 != [A]", 0}, {"[A] > 0.899", 1}};
    for (const auto& [formula, value] : cases)
        EXPECT_EQ(run(*MathProgram::compile(formula), {0.9F}).front(), value) << formula;
}

TEST(MathProgram, FilterAveragesWhatItHasSeen) {
    // Until three samples are there, the mean is over those seen: 3, then (3 + 6) / 2. A NAN
    // blanks the results as long as it is among the last three; afterwards (3 + 6 + 9) / 3 is 6
    // again, so it must not linger in a running sum.
    const std::vector<double> means{3, 4.5, 6, 9, NAN, NAN, NAN, 6};
    EXPECT_THAT(run(*MathProgram::compile("filter([A], 3)"), {3, 6, 9, 12, NAN, 3, 6, 9}),
                testing::Pointwise(testing::NanSensitiveDoubleEq(), means));
}

TEST(MathProgram, KnowsStepsAndConditions) {
    // The first flag tells that the value moves in steps, the second that it can only be 0 or 1. A
    // choice counts as a condition only if both its branches do, so 1 : 0 does and 1 : 2 does not.
    // min() of a condition keeps the steps but not the second flag.
    const std::tuple<const char*, bool, bool> cases[] = {
        {"[A] * 2", false, false},        {"1", false, false},         {"round([A])", true, false},
        {"[A] > 1", true, true},          {"[A] ? 1 : 0", true, true}, {"[A] ? [B] < 2 : 0", true, true},
        {"min([A] > 1, 1)", true, false}, {"[A] ? 1 : 2", true, false}};
    for (const auto& [formula, stepped, boolean] : cases) {
        const auto program = MathProgram::compile(formula);
        EXPECT_EQ(program->stepped, stepped) << formula;
        EXPECT_EQ(program->booleanResult, boolean) << formula;
    }
}

/// At its best under the sanitizers, with QOR_FORMULAS=1000000.
TEST(MathProgram, AnyTextIsRefusedOrRuns) {
    RandomFormulas formulas({"A", "B-2"});
    int compiled = 0;
    const int count = RandomFormulas::wantedCount(3000);
    for (int i = 0; i < count; ++i) {
        const std::string text = formulas.damaged();
        if (const auto program = MathProgram::compile(text)) {
            // The results are not looked at; the run only has to end without a crash, with huge,
            // infinite and missing inputs too.
            run(*program, {0, -1.5, 3, 1e308, INFINITY, NAN});
            ++compiled;
        } else {
            ASSERT_FALSE(program.error().empty()) << text;
        }
    }
    // Guards the test itself: if nearly all texts were refused, or none, one of the two paths
    // would hardly be tried.
    EXPECT_GT(compiled, count / 20);
    EXPECT_LT(compiled, count);
}
