#pragma once

#include "UI/properties/propertyRows.h"

/// The entries of a list as choices, each by its position.
template <typename List, typename Label>
ePropertyEnumList choicesOf(const List& list, Label label) {
    ePropertyEnumList choices;
    for (const auto& entry : list)
        choices.push_back({std::invoke(label, entry), static_cast<int>(choices.size())});
    return choices;
}

/// The rows of a sensor's first, second and third point.
inline constexpr Rgb pointTints[] = {{226, 247, 254}, {233, 255, 164}, {255, 213, 213}};
