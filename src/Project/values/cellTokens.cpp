/*
 * Reads, checks and writes the cells of a project table as hexadecimal text. cellsText writes row
 * by row, and CellTokens reads such a text from left to right, one token a call; holdsCells walks
 * it in the same way.
 */
#include "Project/values/cellTokens.h"

#include "Application/memoryMap/memoryMapTable.h"

#include <cerrno>
#include <cwchar>
#include <limits>
#include <string>

CellTokens::CellTokens(const wxString& data) : m_data(data) {}

std::optional<int> CellTokens::nextCell() {
    const wchar_t* const start = m_data.wc_str() + m_position;
    const std::size_t length = std::wcscspn(start, L" ");
    // The position moves on before the token is judged, so a bad token is passed over and the next
    // call reads the one behind it.
    m_position += length + std::wcsspn(start + length, L" ");

    wchar_t* parsed = nullptr;
    errno = 0;
    const long value = std::wcstol(start, &parsed, 16);
    // The number must fill the whole token: "1G" stops behind the 1 and is refused.
    const bool isCell = length > 0 && parsed == start + length && errno == 0 &&
                        value >= std::numeric_limits<int>::min() && value <= std::numeric_limits<int>::max();
    return isCell ? std::optional(int(value)) : std::nullopt;
}

bool holdsCells(const wxString& data, std::int64_t count, const eMemoryMapTblEntry& table,
                bool areConverted) {
    const auto room = table.storageLimits();
    CellTokens tokens(data);
    int previous = std::numeric_limits<int>::min();
    for (; count > 0; --count) {
        const std::optional<int> cell = tokens.nextCell();
        if (!cell || (table.isAxis && *cell < previous)) return false;
        previous = *cell;
        // Storage holds the raw number less the offset: 300 with an offset of 100 needs room for
        // 200. The 64 bits keep the subtraction from overflowing.
        const std::int64_t stored = std::int64_t{*cell} - table.offset;
        if (!areConverted && (stored < room.min || stored > room.max)) return false;
    }
    return true;
}

wxString cellsText(const eMemoryMapTblEntry& table) {
    std::string text;
    char cell[16];
    for (int y = 0; y < table.height; ++y) {
        for (int x = 0; x < table.width; ++x) {
            const int raw = table.getRawCell(x, y);
            // A negative cell is written as sign and magnitude: -26 becomes "-1A".
            text.append(cell, std::snprintf(cell, sizeof cell, raw < 0 ? "-%X " : "%X ", std::abs(raw)));
        }
    }
    return wxString::FromAscii(text.data(), text.size());
}
