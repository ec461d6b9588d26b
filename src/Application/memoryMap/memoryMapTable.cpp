/*
 * Reads, writes and compares the cells of a table inside the map's image. Reads end in
 * `rawCellIn`, which takes the live image or the reference one; writes, those of the defaults
 * included, end in `setRawCell`, which takes the offset off and limits the number before storing
 * it. 12-bit cells go row by row through `PackedCells12`, as neighbours share a byte, while other
 * storages are addressed as single elements.
 */
#include "Application/memoryMap/memoryMapTable.h"

#include <algorithm>
#include <climits>
#include <cstdlib>
#include <cstring>

/// Rows of 12-bit cells. Two neighbours share three bytes: 0xABC and 0x123 lie as BC A1 23, the first one's
/// high bits in the upper half of the middle byte.
namespace {
namespace PackedCells12 {

/// Every row starts with a byte of its own.
constexpr int rowBytes(int width) {
    // The 4 rounds the last half byte of an odd width up: 3 cells have 36 bits, and 40 / 8 gives 5
    // bytes. Even widths come out exact, 16 cells in 24 bytes.
    return (width * 12 + 4) / 8;
}

int read(std::span<const std::uint8_t> row, int x) {
    const int first = x * 12 / 8;
    return x % 2 == 0 ? row[first] | row[first + 1] >> 4 << 8 : (row[first] & 0x0F) << 8 | row[first + 1];
}

void write(std::span<std::uint8_t> row, int x, int value) {
    const int first = x * 12 / 8;
    const int high = value >> 8 & 0x0F;
    const int low = value & 0xFF;
    if (x % 2 == 0) {
        row[first] = static_cast<std::uint8_t>(low);
        row[first + 1] = static_cast<std::uint8_t>((row[first + 1] & 0x0F) | high << 4);
    } else {
        row[first] = static_cast<std::uint8_t>((row[first] & 0xF0) | high);
        row[first + 1] = static_cast<std::uint8_t>(low);
    }
}

} // namespace PackedCells12
} // namespace

int eMemoryMapTblEntry::getByteSize() const {
    const int rowSize = storage() == Storage::u12 ? PackedCells12::rowBytes(width) : getStorageSize() * width;
    return rowSize * height;
}

eMemoryMapTblEntry::Limits eMemoryMapTblEntry::storageLimits() const {
    switch (storage()) {
    case Storage::ubyte:
        return {0, 0xFF};
    case Storage::sbyte:
    case Storage::percent7:
        return {-0x80, 0x7F};
    case Storage::u12:
        return {0, 0xFFF};
    case Storage::word:
        return {0, 0xFFFF};
    case Storage::sword:
        return {-0x8000, 0x7FFF};
    default:
        return {INT_MIN, INT_MAX};
    }
}

int eMemoryMapTblEntry::rawCellIn(std::span<const std::uint8_t> image, int x, int y) const {
    if (!hasCell(x, y)) return 0;
    if (storage() != Storage::u12) return rawValueIn(image, x + y * width);

    const int rowSize = PackedCells12::rowBytes(width);
    // 64 bits keep the row's position from overflowing. An empty row reads as 0, without the
    // offset.
    const auto row = bytesIn(image, byteOffset + std::int64_t{y} * rowSize, rowSize);
    return row.empty() ? 0 : PackedCells12::read(row, x) + offset;
}

void eMemoryMapTblEntry::setRawCell(int x, int y, int raw) {
    if (!hasCell(x, y)) return;
    // The limits hold for the stored number: with an offset of -40, raw 60 is limited as 100.
    // Should min exceed max, min wins, where `std::clamp` would be undefined.
    const std::int64_t limited =
        std::max<std::int64_t>(min, std::min<std::int64_t>(std::int64_t{raw} - offset, max));
    if (storage() != Storage::u12) {
        setStoredValue(limited, x + y * width);
        return;
    }
    const int rowSize = PackedCells12::rowBytes(width);
    const auto row = writableBytesAt(byteOffset + std::int64_t{y} * rowSize, rowSize);
    // `write` keeps only the low 12 bits, so 0x1005 would be stored as 5. The clamp makes it
    // 0xFFF, whatever min and max allow.
    if (!row.empty())
        PackedCells12::write(row, x, static_cast<int>(std::clamp<std::int64_t>(limited, 0, 0xFFF)));
}

std::vector<int> eMemoryMapTblEntry::firstRow() const {
    std::vector<int> cells;
    for (int x = 0; x < width; ++x)
        cells.push_back(getRawCell(x, 0));
    return cells;
}

bool eMemoryMapTblEntry::setFirstRow(std::span<const int> cells) {
    // The row is read back afterwards, so a value that the limits turn into the old one is no
    // change. Surplus values fall outside the table and are ignored.
    const std::vector<int> before = firstRow();
    for (int x = 0; x < std::ssize(cells); ++x)
        setRawCell(x, 0, cells[x]);
    return firstRow() != before;
}

float eMemoryMapTblEntry::getCellValue(int x, int y, bool display) const {
    const float value = fromRaw(static_cast<float>(getRawCell(x, y)));
    return display ? toDisplayUnits(value) : value;
}

void eMemoryMapTblEntry::setCellValue(int x, int y, float value) {
    setRawCell(x, y, toRaw(value));
}

void eMemoryMapTblEntry::setDefault() {
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            setRawCell(x, y, defaultValue);
}

void eMemoryMapTblEntry::applyHexDefaults() {
    if (cellDefaults.empty()) {
        for (int x = 0; x < width; ++x)
            setRawCell(x, 0, 0);
        return;
    }

    const std::string text = cellDefaults.utf8_string();
    const char* token = text.c_str();
    for (int cell = 0; cell < cellCount() && *token && *token != ' '; ++cell) {
        const char* behind = token + std::strcspn(token, " ");
        char* parsed = nullptr;
        const long raw = std::strtol(token, &parsed, 16);
        // A token counts only if `strtol` used all of it: "1F" gives 31, "1G" gives 0. With 16
        // columns, cell 17 is x = 1, y = 1.
        setRawCell(cell % width, cell / width, parsed == behind ? static_cast<int>(raw) : 0);
        token = behind + std::strspn(behind, " ");
    }
}

void eMemoryMapTblEntry::restoreDefaults() {
    // The list comes second, so cells beyond a short one keep `defaultValue`.
    setDefault();
    if (isAxis || defHex) applyHexDefaults();
}

int eMemoryMapTblEntry::compareCellWithEcu(int x, int y) const {
    if (image().empty() || m_reference.empty()) return 0;
    const int live = getRawCell(x, y);
    const int reference = rawCellIn(m_reference, x, y);
    return (live > reference) - (live < reference);
}

eMemoryMapTblEntry::Cell eMemoryMapTblEntry::findMaxCell() const {
    // When no cell is above 0, this start value is the answer.
    Cell largest;
    for (int x = 0; x < width; ++x)
        for (int y = 0; y < height; ++y)
            if (const int raw = getRawCell(x, y); raw > largest.value) largest = {raw, x, y};
    return largest;
}
