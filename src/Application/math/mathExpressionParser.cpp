/*
 * Turns the text of a formula into postfix instructions in one pass, without a tree in between.
 * Each parse method has its operands emitted first and then adds its own instruction. Control goes
 * from the conditional through the operator levels to signs and primaries, and from round brackets
 * and function arguments back to the conditional. The methods share the position, the nesting
 * depth and the growing program. A fault is thrown and becomes the returned `Failure` at the entry
 * point. One parser serves one text, since `parse` moves the program out.
 */
#include "Application/math/mathExpressionParser.h"

#include "Application/math/mathEvaluator.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace {

using enum MathOpcode;

constexpr std::size_t longestText = 8192;
constexpr std::size_t mostInstructions = 1024;
// Conditionals and signs share this count, and each round bracket costs one of both: a number
// alone takes 2 and `(1)` takes 4, so 31 brackets around a number are the most.
constexpr int deepestNesting = 64;

struct Word {
    std::string_view text;
    MathOpcode opcode;
};

constexpr Word equality[] = {{"==", Equal}, {"!=", NotEqual}};
// The longer spellings come first, or `<` would match the start of `<=` and leave the `=` behind.
constexpr Word relational[] = {{"<=", LessOrEqual}, {">=", GreaterOrEqual}, {"<", Less}, {">", Greater}};
constexpr Word additive[] = {{"+", Add}, {"-", Subtract}};
constexpr Word multiplicative[] = {{"*", Multiply}, {"/", Divide}};
/// The operators between two operands, from the loosest binding to the tightest.
constexpr std::span<const Word> operatorLevels[] = {equality, relational, additive, multiplicative};

constexpr Word functions[] = {{"floor", Floor},   {"ceiling", Ceiling}, {"abs", Abs},     {"sqrt", Sqrt},
                              {"ln", Ln},         {"log10", Log10},     {"round", Round}, {"pow", Pow},
                              {"filter", Filter}, {"min", Min},         {"max", Max}};

bool isDigit(char c) {
    return c >= '0' && c <= '9';
}

char lowerCase(char c) {
    return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
}

bool isLetter(char c) {
    return lowerCase(c) >= 'a' && lowerCase(c) <= 'z';
}

/// Recursive descent. The first fault is thrown as a `Failure`.
class MathExpressionParser {
public:
    explicit MathExpressionParser(std::string_view source) : m_source(source) {}

    MathProgram parse() {
        parseConditional();
        skipWhitespace();
        if (m_position < m_source.size()) fail("Unexpected token");
        return std::move(m_program);
    }

private:
    void parseConditional() {
        descend();
        parseOperators(0);
        // Both branches are emitted and computed; nothing jumps over one. In `a ? b : c ? d : e`
        // the second conditional belongs to the last branch.
        if (match("?")) {
            parseConditional();
            require(":", "Expected ':' in conditional expression");
            parseConditional();
            emit(Conditional);
        }
        --m_depth;
    }

    void parseOperators(std::size_t level) {
        if (level == std::size(operatorLevels)) return parseUnary();
        parseOperators(level + 1);
        // The loop binds to the left: `8 - 3 - 2` subtracts 3 before the 2 is read and gives 3,
        // where recursion on the same level would give 7.
        while (const Word* word = matchOneOf(operatorLevels[level])) {
            parseOperators(level + 1);
            emit(word->opcode);
        }
    }

    void parseUnary() {
        // Counted here as well, because a row of signs recurses without passing
        // `parseConditional`.
        descend();
        if (match("+")) {
            parseUnary();
        } else if (match("-")) {
            parseUnary();
            emit(Negate);
        } else {
            parsePrimary();
        }
        --m_depth;
    }

    void parsePrimary() {
        // `match` skips whitespace even when it fails, so the `peek` calls further down see the
        // first character of the operand.
        if (match("(")) {
            parseConditional();
            require(")", "Expected ')'");
        } else if (match("[")) {
            parseReference();
        } else if (isLetter(peek())) {
            parseFunction();
        } else {
            parseNumber();
        }
    }

    void parseReference() {
        const std::size_t start = m_position;
        m_position = std::min(m_source.find_first_of("[]", start), m_source.size());
        if (peek() == '[') fail("Unexpected '['");
        const std::string_view name = trimWhitespace(textFrom(start));
        require("]", "Expected ']'");
        if (name.empty()) fail("Empty channel name");
        // The operand is the index that the name gets in the next line. A name used twice gets two
        // entries, and names and lookbacks have to grow together.
        emit(Reference, static_cast<double>(m_program.referenceNames.size()));
        m_program.referenceNames.emplace_back(name);
        m_program.referenceLookbacks.push_back(0);
    }

    void parseNumber() {
        const std::size_t start = m_position;
        bool hasDigits = skipDigits();
        if (skipOneOf(".")) hasDigits |= skipDigits();
        if (!hasDigits) fail("Expected a number, [channel] or '('");
        if (skipOneOf("eE")) {
            skipOneOf("+-");
            if (!skipDigits()) fail("Invalid exponent");
        }
        // The copy ends with the null that `strtod` needs, and holds only the scanned characters.
        // 1e999 becomes infinite and fails below.
        const double value = std::strtod(std::string(textFrom(start)).c_str(), nullptr);
        if (!std::isfinite(value)) fail("Invalid number");
        emit(Number, value);
    }

    void parseFunction() {
        std::string name;
        for (; isLetter(peek()) || isDigit(peek()); ++m_position)
            name += lowerCase(peek());
        const auto function = std::ranges::find(functions, name, &Word::text);
        if (function == std::end(functions))
            fail(peek() == '(' ? "Unknown function" : "Names of channels stand in brackets: [RPM]");

        require("(", "Expected '(' after function name");
        parseConditional();
        if (operandCount(function->opcode) == 2) {
            require(",", "Expected ',' and a second argument");
            const std::size_t argument = m_program.instructions.size();
            parseConditional();
            if (function->opcode == Filter)
                checkFilterLength(std::span(m_program.instructions).subspan(argument));
        }
        require(")", "Expected ')' after function arguments");
        // Counted after the arguments, so an inner filter has the lower number: in
        // `filter(filter([A], 2), 3)` the inner one is 0 and the outer one 1.
        emit(function->opcode, function->opcode == Filter ? m_program.filterCount++ : 0);
    }

    /// A length that changes from sample to sample is left to the evaluator.
    void checkFilterLength(std::span<const MathInstruction> length) const {
        const auto varies = [](const auto& each) {
            return each.opcode == Reference || each.opcode == Filter;
        };
        // Neither could run below, where there is no reader and no filter state.
        if (std::ranges::any_of(length, varies)) return;
        // The instructions of an argument form a program of their own: `2 + 3` gives 5 and passes,
        // `1 / 2` gives 0.5 and fails. It is a named object because the evaluator keeps a
        // reference to it.
        const MathProgram constant{.instructions = {length.begin(), length.end()}};
        std::vector<MathFilterState> noFilters;
        if (!isFilterLength(MathEvaluator(constant).evaluate(1, {}, noFilters).front()))
            fail("Filter sample count must be an integer from 1 to 10");
    }

    void emit(MathOpcode opcode, double operand = 0) {
        if (m_program.instructions.size() == mostInstructions) fail("Expression is too long");
        m_program.instructions.push_back({opcode, operand});
    }

    void descend() {
        if (++m_depth > deepestNesting) fail("Too many nested operations");
    }

    char peek() const { return m_position < m_source.size() ? m_source[m_position] : '\0'; }
    std::string_view textFrom(std::size_t start) const { return m_source.substr(start, m_position - start); }

    bool skipOneOf(std::string_view characters) {
        if (characters.find(peek()) == std::string_view::npos) return false;
        ++m_position;
        return true;
    }

    bool skipDigits() {
        const std::size_t start = m_position;
        while (isDigit(peek()))
            ++m_position;
        return m_position > start;
    }

    void skipWhitespace() {
        while (skipOneOf(mathWhitespace)) {
        }
    }

    bool match(std::string_view token) {
        skipWhitespace();
        if (!m_source.substr(m_position).starts_with(token)) return false;
        m_position += token.size();
        return true;
    }

    const Word* matchOneOf(std::span<const Word> words) {
        for (const Word& word : words)
            if (match(word.text)) return &word;
        return nullptr;
    }

    void require(std::string_view token, const char* message) {
        if (!match(token)) fail(message);
    }

    bool isAtDecimalComma() const {
        // `1,5` stops at the comma with a digit on each side. The `max` keeps the start from
        // wrapping below 0.
        const std::string_view around = m_source.substr(std::max<std::size_t>(m_position, 1) - 1, 3);
        return around.size() == 3 && isDigit(around[0]) && around[1] == ',' && isDigit(around[2]);
    }

    [[noreturn]] void fail(const char* message) const {
        if (isAtDecimalComma()) message = "Use a point in decimal numbers";
        // Positions count from 1, so `2 +` fails at position 4. They count bytes: a letter outside
        // ASCII moves them by more than one.
        throw Failure{wxString::Format("%s (position %zu)", message, m_position + 1)};
    }

    std::string_view m_source;
    MathProgram m_program;
    std::size_t m_position = 0;
    int m_depth = 0;
};

} // namespace

Result<MathProgram> parseMathExpression(std::string_view source) {
    if (source.size() > longestText) return Failure{"Expression is too long"};
    try {
        return MathExpressionParser(source).parse();
    } catch (const Failure& failure) {
        return failure;
    }
}
