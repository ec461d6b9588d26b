/*
 * Converts between the one text that the editor shows and the parts for single editions.
 * splitParts scans for the brace notation and turns what lies between into common parts; joinParts
 * writes the parts one after the other. Line feeds at a part's edges travel as flags, not in its
 * text, so both functions must treat them alike.
 */
#include "Application/help/helpBodyParts.h"

#include "Foundation/helpers/runMode.h"

#include <wx/arrstr.h>

#include <algorithm>

namespace {

eHelpTextPart makePart(const wxString& device, const wxString& text, std::size_t start, std::size_t end) {
    return {.start = static_cast<int>(start), .end = static_cast<int>(end), .device = device, .text = text};
}

void takeFirstLineFeed(eHelpTextPart& part) {
    part.startsWithNewLine = wxString(part.text).StartsWith("\n", &part.text);
    part.start += part.startsWithNewLine;
}

void takeLastLineFeed(eHelpTextPart& part) {
    part.endsWithNewLine = wxString(part.text).EndsWith("\n", &part.text);
    part.end -= part.endsWithNewLine;
}

} // namespace

// Compares whole words after trimming blanks, with regard to case. An empty list fits every
// edition.
bool matchesEdition(const wxString& devices) {
    const auto isThisEdition = [](const wxString& word) {
        return word.Strip(wxString::both) == (isVetrano() ? vetranoWord : neroxWord);
    };
    return devices.empty() || std::ranges::any_of(wxSplit(devices, ','), isThisEdition);
}

std::vector<eHelpTextPart> splitParts(const wxString& text) {
    std::vector<eHelpTextPart> parts;
    std::size_t done = 0;
    const auto addCommonTextUpTo = [&](std::size_t end) {
        if (end == done) return;
        parts.push_back(makePart(allEditionWords, text.substr(done, end - done), done, end));
        // The last line feed goes first, so a common text that is just one line feed sets only
        // endsWithNewLine and is not written twice by joinParts.
        takeLastLineFeed(parts.back());
        takeFirstLineFeed(parts.back());
    };

    for (std::size_t open = text.find("{{"); open != wxString::npos;) {
        std::size_t close = text.find("}}", open);
        if (close == wxString::npos) break;
        // In "{{nerox:{n}}}" the first two closing braces found include the placeholder's own.
        // Moving on by one keeps the text "{n}" whole.
        while (close + 2 < text.length() && text[close + 2] == '}') // the part ends with a placeholder
            ++close;
        // Without a colon the search yields npos, the largest number, and the test fails. As
        // `done` stays where it is, such braces end up in the next common part.
        if (const std::size_t colon = text.find(':', open); colon < close) {
            addCommonTextUpTo(open);
            parts.push_back(makePart(text.substr(open + 2, colon - open - 2),
                                     text.substr(colon + 1, close - colon - 1), open, close));
            takeFirstLineFeed(parts.back());
            takeLastLineFeed(parts.back());
            done = close + 2;
        }
        open = text.find("{{", close + 2);
    }
    addCommonTextUpTo(text.length());
    return parts;
}

wxString joinParts(const std::vector<eHelpTextPart>& parts, bool allParts) {
    wxString text;
    for (const eHelpTextPart& part : parts) {
        if (!allParts && !matchesEdition(part.device)) continue;
        if (part.startsWithNewLine) text += '\n';
        // Only parts for some editions get braces back, and only in the editor's text. The line
        // feeds are written outside the braces.
        const bool isMarked = allParts && part.device != allEditionWords;
        text += isMarked ? "{{" + part.device + ":" + part.text + "}}" : part.text;
        if (part.endsWithNewLine) text += '\n';
    }
    return text;
}
