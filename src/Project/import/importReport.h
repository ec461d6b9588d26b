#pragma once

#include <wx/string.h>

#include <vector>

/// What an import tells the user: running text in three styles. Lines end where the texts end them.
class ImportReport {
public:
    enum class Style { normal, section, warning };
    struct Piece {
        Style style;
        wxString text;
    };

    void addReport(const wxString& text) { m_pieces.push_back({Style::normal, text}); }
    /// A heading on a line of its own, behind an empty one.
    void addSection(const wxString& text) { m_pieces.push_back({Style::section, '\n' + text + '\n'}); }
    void addWarning(const wxString& text);
    /// The import has changed nothing: this comes before all that it did until then.
    void addAbort(const wxString& reason = {});

    const std::vector<Piece>& pieces() const { return m_pieces; }
    wxString plainText() const;

private:
    std::vector<Piece> m_pieces;
};
