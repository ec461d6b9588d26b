#pragma once

#include "UI/properties/propertyRows.h"
#include "UI/properties/rowTints.h"

/// The entries of a list as choices, each by its position.
template <typename List, typename Label>
ePropertyEnumList choicesOf(const List& list, Label label) {
    ePropertyEnumList choices;
    for (const auto& entry : list)
        choices.push_back({std::invoke(label, entry), static_cast<int>(choices.size())});
    return choices;
}

/// The rows of a sensor's first, second and third point.
inline constexpr Rgb pointTints[] = {Tints::sky, Tints::lime, Tints::salmon};
