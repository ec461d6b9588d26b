#pragma once

#include <wx/string.h>

#include <cstdint>
#include <optional>

class eMemoryMapTblEntry;

/// The cells of a project table, one after the other: hexadecimal numbers with an optional minus sign,
/// separated by runs of blanks.
///
/// A token that is no such number reads as 0, and so does every cell behind the end of the text. A blank at
/// the very start gives an empty first cell.
class CellTokens {
public:
    explicit CellTokens(const wxString& data);

    int next() { return nextCell().value_or(0); }
    /// Nothing where `next` reads 0 for lack of a number.
    std::optional<int> nextCell();
    bool atEnd() const { return m_position >= m_data.length(); }

private:
    wxString m_data;
    std::size_t m_position = 0;
};

/// Whether the text holds so many numbers, and the table's storage has room for each. Numbers that are
/// still to be converted need none: another firmware has stored them. Those of an axis must not fall, since
/// the ECU looks for its place between rising breakpoints.
bool holdsCells(const wxString& data, std::int64_t count, const eMemoryMapTblEntry& table,
                bool areConverted = false);

/// All raw cells of a table, with a blank behind each.
wxString cellsText(const eMemoryMapTblEntry& table);
