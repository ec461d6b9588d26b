#pragma once

#include <wx/string.h>

#include <optional>

class eMemoryMapEntry;
class eMemoryMapTblEntry;

/// A number with a decimal point or comma. Nothing for any other text, nor for what is no finite number.
std::optional<double> parseDecimal(const wxString& text);

/// What a typed number does to each selected cell.
enum class CellOperation { set, multiply, subtract, add, divide, percent, multiplyByLambda };

struct CellEntry {
    CellOperation operation = CellOperation::set;
    double value = 0;
};

/// Reads what the user typed into a cell: a number, behind it perhaps one of + - * / %. "5-" takes 5 away,
/// "-5" sets -5, "110%" leaves 110 % of each cell, and "mbl" multiplies by the lambda target. Nothing for any
/// other text, nor for "+5".
std::optional<CellEntry> parseCellEntry(const wxString& text);

/// Whether the table can hold a number that is set. Results of arithmetic are cut to its limits.
bool isInRange(const CellEntry& entry, const eMemoryMapTblEntry& table);

/// A number in the user's units as a table's cells show it, with the decimals of the table's definition.
wxString cellText(const eMemoryMapTblEntry& table, double shown);

/// The same for editing, copying and axis headers: with as many decimals as it takes to get the stored number
/// back.
wxString exactText(const eMemoryMapEntry& entry, double shown);
