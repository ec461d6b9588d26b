#include "Project/import/importReport.h"

#include "Foundation/texts/localizedTexts.h"
#include "Foundation/texts/textNames.h"

void ImportReport::addWarning(const wxString& text) {
    m_pieces.push_back({Style::warning, localizedText(Text::warningPrefix) + text});
}

void ImportReport::addAbort(const wxString& reason) {
    addWarning(reason + '\n');
    addWarning(localizedText(Text::importAborted));
}

wxString ImportReport::plainText() const {
    wxString text;
    for (const Piece& piece : m_pieces)
        text += piece.text;
    return text;
}
