#include "Application/memoryMap/storage.h"

namespace {

struct StorageRow {
    const char* name;
    Storage storage;
    int size;
};

constexpr StorageRow rows[] = {
    {"ubyte", Storage::ubyte, 1},
    {"sbyte", Storage::sbyte, 1},
    {"word", Storage::word, 2},
    {"sword", Storage::sword, 2},
    {"string8", Storage::string8, 8},
    {"string16", Storage::string16, 16},
    {"string32", Storage::string32, 32},
    {"percent7", Storage::percent7, 1},
    {"u12", Storage::u12, 1},
};

} // namespace

std::optional<Storage> storageByName(const wxString& name) {
    for (const StorageRow& row : rows)
        if (name == row.name) return row.storage;
    return std::nullopt;
}

int storageSize(Storage storage) {
    const auto index = static_cast<std::size_t>(storage);
    return index < std::size(rows) ? rows[index].size : 0;
}
