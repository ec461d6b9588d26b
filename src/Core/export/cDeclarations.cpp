/*
 * Writes C declarations of memory map entries as text, with names made into identifiers and padded
 * to line up.
 */
#include "Core/export/cDeclarations.h"

#include "Core/export/sourceText.h"

wxString cTypeOf(const eMemoryMapEntry& entry) {
    return padded(asIdentifier(entry.getCTypeName().Trim()), 6);
}

wxString memberDeclaration(const eMemoryMapEntry& entry, const wxString& type, const wxString& name) {
    wxString text = wxString::Format("\t %-12s    %s", type, asIdentifier(name));
    // The string test comes first, so a text never gets a width; 3 bits give " : 3" before the
    // semicolon.
    if (entry.isString())
        text += wxString::Format("[%2d]", entry.getStorageSize());
    else if (entry.bitWidth())
        text << " : " << entry.bitWidth();
    return text + ';';
}

wxString fillerLine(const eMemoryMapEntry& entry) {
    return entry.freeBits ? wxString::Format("\t %-12s : %i; \n", "ubyte", int{entry.freeBits}) : wxString();
}
