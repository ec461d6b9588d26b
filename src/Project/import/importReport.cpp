/*
 * Collects the messages of an import as styled pieces in reading order and joins them to plain
 * text on request.
 */
#include "Project/import/importReport.h"

#include "Foundation/texts/localizedTexts.h"
#include "Foundation/texts/textNames.h"

void ImportReport::addWarning(const wxString& text) {
    m_pieces.push_back({Style::warning, localizedText(Text::warningPrefix) + text});
}

void ImportReport::addAbort(const wxString& reason) {
    // Inserting at the front moves the pieces already there, so references taken from pieces() do
    // not survive this.
    m_pieces.insert(m_pieces.begin(),
                    {Style::warning, localizedText(Text::warningPrefix) + localizedText(Text::importAborted) +
                                         reason + '\n'});
}

wxString ImportReport::plainText() const {
    wxString text;
    for (const Piece& piece : m_pieces)
        text += piece.text;
    return text;
}
