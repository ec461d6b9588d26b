#pragma once

#include "Foundation/helpers/result.h"

#include <wx/string.h>

class eMemoryMapEntry;

/// What a place for a number takes, in the user's units: a cell, a breakpoint, a row of a page or of a
/// dialog.
struct EntryRules {
    double lowest = 0;
    double highest = 100;
    double step = 0; ///< the smallest difference that can be stored; from 1 on whole numbers stand there
    wxString unit = {};

    /// Those of a variable, or of a table's cells.
    static EntryRules of(const eMemoryMapEntry& entry);
};

/// "0 … 5 V", with as many decimals as a step has.
wxString describeLimits(const EntryRules& rules);
/// How many decimals it takes to tell two stored numbers apart, up to 6.
int decimalsOf(double step);

/// The one reader of numbers that people type or paste, with a decimal point or comma, and perhaps with the
/// unit behind them. A number is taken as it was meant or refused; the failure says why, in the user's
/// language: the limits, or how to write it. Nothing is cut to the limits.
///
/// Where whole numbers stand, "4,000" and "1.250" are refused: nobody can tell a thousand from a fraction.
Result<double> readNumber(const wxString& text, const EntryRules& rules);

/// The same for a name or comment that the ECU is to hold. The failure tells the letters that it lacks.
Result<void> checkEcuText(const wxString& text);

/// What an entry does to each selected cell.
enum class CellOperation { set, add, subtract, multiply, divide, percent, multiplyByLambda };

struct CellEntry {
    CellOperation operation = CellOperation::set;
    double value = 0;

    bool operator==(const CellEntry&) const = default;
};

/// The same reader for cells, which also take operations:
///
///     5      sets 5             5+ 5-   add 5, take 5 away       +5% -5%   add 5 %, take 5 % away
///     -5     sets −5            5* 5/   multiply, divide         110%      leaves 110 % of each cell
///                               mbl     multiplies by the lambda target
///
/// A bare "5%" is refused, since it would leave a twentieth where somebody wants 5 % more; so is "+5".
Result<CellEntry> readCellEntry(const wxString& text, const EntryRules& rules);

/// What the entry makes of a cell, before it is rounded to the step. It fails with the limits when they do
/// not take the result: then no cell changes. `lambdaTarget` stands for the value of `multiplyByLambda`.
Result<double> applyEntry(const CellEntry& entry, double present, const EntryRules& rules,
                          double lambdaTarget = 1);
