#pragma once

#include <wx/string.h>

#include <optional>

/// How a value lies in the ECU's memory. All numbers are little-endian.
///
/// The order is that of the definition files' storage codes, which the developer exports print.
enum class Storage {
    ubyte,
    sbyte,
    word,
    sword,
    string8,
    string16,
    string32,
    percent7,  ///< signed byte of which 127 stand for 100 percent
    u12,       ///< 12 bits; two neighbouring table cells share three bytes
    structure, ///< a record of the definition file; has no value of its own
    unknown    ///< takes no room, reads 0 and ignores writes
};

/// The storage that a definition file calls by this name; none for the names it does not know.
std::optional<Storage> storageByName(const wxString& name);
/// The other way round. A structure has the name of its definition, and none here.
wxString storageName(Storage storage);

/// Bytes of one element. A structure's size depends on its definition, and is 0 here.
int storageSize(Storage storage);

constexpr bool isStringStorage(Storage storage) {
    return storage == Storage::string8 || storage == Storage::string16 || storage == Storage::string32;
}

/// Bytes and words: a variable of these storages is a number, and they may be divided into bit fields.
constexpr bool isNumberStorage(Storage storage) {
    return storage <= Storage::sword || storage == Storage::percent7;
}
