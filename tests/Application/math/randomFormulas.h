/*
 * Builds formula text by filling in templates at random. sound returns nested, well-formed
 * formulas, and damaged takes one of these and breaks it. Both draw from one generator with a
 * fixed seed, so a formula depends on all the calls made before it on the same object.
 */
#pragma once

#include <cstdlib>
#include <random>
#include <string>
#include <vector>

/// Formulas with every operator and function, the same ones in each run.
class RandomFormulas {
public:
    /// `references` are what may stand in brackets.
    explicit RandomFormulas(std::vector<std::string> names) : references(std::move(names)) {}

    /// How many formulas a test tries: QOR_FORMULAS in the environment, else `usual`.
    static int wantedCount(int usual) {
        // Text that doesn't start with a number counts as 0, so no formulas are wanted then.
        const char* const wanted = std::getenv("QOR_FORMULAS");
        return wanted ? std::atoi(wanted) : usual;
    }

    // The limit must not be 0, so there has to be at least one reference. The plain remainder
    // gives the same numbers with each standard library, which std::uniform_int_distribution
    // doesn't promise.
    int below(std::size_t limit) { return static_cast<int>(m_random() % limit); }

    // In a form, # stands for a nested formula and @ for a reference. Each # gets a depth from 0
    // to depth - 1, so the recursion ends. At depth 0 one draw in three gives a number and the
    // others a reference.
    std::string sound(int depth) {
        static const std::vector<std::string> numbers{"0", "1", "2", "3", ".5", "10", "127", "1e30", "1e300"};
        static const std::vector<std::string> forms{
            "#+#",      "#-#",         "#*#",         "#/#",          "(#<#)",
            "(#>#)",    "(#<=#)",      "(#>=#)",      "(#==#)",       "(#!=#)",
            "-#",       "(# ? # : #)", "floor(#)",    "ceiling(#)",   "round(#)",
            "abs(#)",   "sqrt(#)",     "ln(#)",       "log10(#)",     "pow(#, #)",
            "min(#,#)", "max(#,#)",    "filter(#,3)", "filter(#,10)", "filter(#, floor(abs(@)/20))"};
        const auto reference = [&] { return "[" + references[below(references.size())] + "]"; };
        if (depth == 0) return below(3) == 0 ? numbers[below(numbers.size())] : reference();
        std::string formula;
        for (const char c : forms[below(forms.size())])
            formula += c == '#' ? sound(below(depth)) : c == '@' ? reference() : std::string(1, c);
        return formula;
    }

    /// A formula with bytes replaced, pieces dropped, and pieces repeated up to beyond every limit.
    std::string damaged() {
        std::string text = sound(below(7));
        for (int blows = below(4); blows > 0 && !text.empty(); --blows) {
            const int place = below(text.size()), length = 1 + below(8);
            const std::string piece = text.substr(place, length);
            switch (below(4)) {
            case 0:
                text[place] = static_cast<char>(below(256));
                break;
            case 1:
                text[place] = text[below(text.size())];
                break;
            case 2:
                text.erase(place, length);
                break;
            default:
                // Mostly up to 39 copies, but one time in twenty up to 1499, which with pieces of
                // up to 8 bytes adds nearly 12,000 bytes.
                for (int copies = below(20) == 0 ? below(1500) : below(40); copies > 0; --copies)
                    text.insert(place, piece);
            }
        }
        return text;
    }

    std::vector<std::string> references;

private:
    std::mt19937 m_random{16};
};
