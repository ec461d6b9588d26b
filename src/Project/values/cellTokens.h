#pragma once

#include <wx/string.h>

class eMemoryMapTblEntry;

/// The cells of a project table, one after the other: hexadecimal numbers with an optional minus sign,
/// separated by runs of blanks.
///
/// A token that is no such number reads as 0, and so does every cell behind the end of the text. A blank at
/// the very start gives an empty first cell.
class CellTokens {
public:
    explicit CellTokens(const wxString& data);

    int next();
    bool atEnd() const { return m_position >= m_data.length(); }

private:
    wxString m_data;
    std::size_t m_position = 0;
};

/// All raw cells of a table, with a blank behind each.
wxString cellsText(const eMemoryMapTblEntry& table);
