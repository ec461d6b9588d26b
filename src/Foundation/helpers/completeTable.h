#pragma once

#include <algorithm>
#include <cstddef>

/// Whether a constant table has exactly one row for each enumerator, but for the one that needs none. Behind
/// the last enumerator stands `end`, so that a new one without a row does not compile:
///
///     static_assert(isComplete(rows, &OptionRow::id));
template <typename Row, std::size_t size, typename Enum>
constexpr bool isComplete(const Row (&rows)[size], Enum Row::*key, Enum without = Enum::end) {
    for (int number = 0; number < static_cast<int>(Enum::end); ++number) {
        const auto each = static_cast<Enum>(number);
        if (std::ranges::count(rows, each, key) != (each == without ? 0 : 1)) return false;
    }
    return std::ranges::all_of(rows, [=](const Row& row) { return row.*key < Enum::end; });
}

/// The same for a table in which the row of an enumerator is found by its number.
template <typename Row, std::size_t size, typename Enum>
constexpr bool isInEnumOrder(const Row (&rows)[size], Enum Row::*key) {
    return isComplete(rows, key) && std::ranges::is_sorted(rows, {}, key);
}
