/*
 * Translates between storages, their names in definition files and their sizes in bytes, all from
 * one table.
 */
#include "Application/memoryMap/storage.h"

namespace {

struct StorageRow {
    const wchar_t* name;
    Storage storage;
    int size;
};

// The rows keep the order of `Storage`, as its value is the index here. `structure` and `unknown`
// lie behind the last row and so get an empty name and size 0.
constexpr StorageRow rows[] = {
    {L"ubyte", Storage::ubyte, 1},
    {L"sbyte", Storage::sbyte, 1},
    {L"word", Storage::word, 2},
    {L"sword", Storage::sword, 2},
    {L"string8", Storage::string8, 8},
    {L"string16", Storage::string16, 16},
    {L"string32", Storage::string32, 32},
    {L"percent7", Storage::percent7, 1},
    {L"u12", Storage::u12, 1},
};

} // namespace

std::optional<Storage> storageByName(const wxString& name) {
    for (const StorageRow& row : rows)
        if (name == row.name) return row.storage;
    return std::nullopt;
}

wxString storageName(Storage storage) {
    const auto index = static_cast<std::size_t>(storage);
    return index < std::size(rows) ? rows[index].name : L"";
}

int storageSize(Storage storage) {
    const auto index = static_cast<std::size_t>(storage);
    return index < std::size(rows) ? rows[index].size : 0;
}
