/*
 * Turns names and values from the definitions into pieces of source text that a compiler reads as
 * nothing but names, comments, strings or declarations. The character tests at the top know ASCII
 * letters and digits only, whatever the locale, and the text filters are built on them. `cTypeOf`
 * and `memberDeclaration` send their names through `asIdentifier`, and `defineLines` aligns its
 * constants with `padded`. No function keeps state, so they can be called in any order.
 */
#include "Core/export/sourceText.h"

#include <algorithm>

namespace {

bool isCapital(wxUniChar c) {
    return c >= 'A' && c <= 'Z';
}

bool isLetter(wxUniChar c) {
    return isCapital(c) || (c >= 'a' && c <= 'z');
}

bool isDigit(wxUniChar c) {
    return c >= '0' && c <= '9';
}

// The last two are Unicode's line and paragraph separators, at which TypeScript also ends a line
// comment.
bool breaksLine(wxUniChar c) {
    return c < ' ' || c == 0x2028 || c == 0x2029;
}

} // namespace

wxString identifierForName(const wxString& prefix, const wxString& name, bool isBitMask) {
    wxString text = prefix + "_" + name + (isBitMask ? "_BM" : "");
    if (const size_t end = text.find('$'); end != wxString::npos)
        text.Truncate(end > 0 && text[end - 1] == ' ' ? end - 1 : end);

    wxString identifier;
    for (size_t i = 0; i < text.length(); ++i) {
        const wxUniChar c = text[i];
        const bool isSeparated = identifier.EndsWith("_");
        if (isLetter(c) || (isDigit(c) && !identifier.empty())) {
            // A capital opens a new word after a character from 'Z' on, such as a small letter:
            // the M of "ignMode" gets its "_", while "ECU" stays whole.
            if (isCapital(c) && !isSeparated && (i == 0 || text[i - 1] >= 'Z')) identifier += '_';
            identifier += c;
        } else if (!isSeparated) {
            identifier += c == '+' ? "_PLUS_" : "_";
        }
    }
    return identifier.Upper();
}

wxString asIdentifier(const wxString& name) {
    wxString identifier;
    for (const wxUniChar c : name)
        identifier += isLetter(c) || (isDigit(c) && !identifier.empty()) ? c : wxUniChar('_');
    return identifier;
}

wxString inComment(const wxString& text) {
    wxString comment;
    for (const wxUniChar c : text)
        comment += breaksLine(c) || c == '\\' ? wxUniChar(' ') : c;
    return comment;
}

wxString inQuotes(const wxString& text) {
    wxString literal = "\"";
    for (const wxUniChar c : text) {
        if (c == '"' || c == '\\') literal += '\\';
        literal += breaksLine(c) ? wxUniChar(' ') : c;
    }
    return literal + '"';
}

wxString padded(const wxString& text, std::size_t length) {
    // The `min` keeps the unsigned difference from wrapping when the text is longer than `length`;
    // such a text comes back whole.
    return text + wxString(' ', length - std::min(length, text.length()));
}

wxString initializerItems(std::span<const wxString> items, std::size_t perLine) {
    wxString text;
    for (std::size_t count = 1; count <= items.size(); ++count) {
        text += items[count - 1];
        // `perLine` must not be 0. Three items at two to a line give "a,b", a line break, then
        // ",c".
        if (count % perLine == 0) text += '\n';
        if (count < items.size()) text += ',';
    }
    return text;
}

wxString defineLines(std::span<const ListConstant> constants, const char* valueFormat) {
    std::size_t longest = 0;
    for (const ListConstant& constant : constants)
        longest = std::max(longest, constant.identifier.length());
    wxString text;
    for (const ListConstant& constant : constants)
        text << "#define " << padded(constant.identifier, longest) << "  "
             << wxString::Format(valueFormat, constant.value) << '\n';
    return text;
}

int storedValueOf(const ValueList& list, int itemValue) {
    if (!list.bitFlags || itemValue < 1) return itemValue;
    // Item 4 gives 8 and item 32 the top bit; beyond that the shift would be undefined, hence 0.
    return itemValue <= 32 ? static_cast<int>(1u << (itemValue - 1)) : 0;
}

wxString cTypeOf(const eMemoryMapEntry& entry) {
    // Trimmed first, or trailing blanks would turn into "_".
    return padded(asIdentifier(entry.getCTypeName().Trim()), 6);
}

wxString memberDeclaration(const eMemoryMapEntry& entry, const wxString& type, const wxString& name) {
    wxString text = wxString::Format("\t %-12s    %s", type, asIdentifier(name));
    if (entry.isString())
        text += wxString::Format("[%2d]", entry.getStorageSize());
    else if (entry.bitWidth())
        text << " : " << entry.bitWidth();
    return text + ';';
}

wxString fillerLine(const eMemoryMapEntry& entry) {
    return entry.freeBits ? wxString::Format("\t %-12s : %i; \n", "ubyte", int{entry.freeBits}) : wxString();
}
