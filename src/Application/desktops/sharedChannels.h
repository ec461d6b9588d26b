#pragma once

#include "Application/desktops/graphPages.h"
#include "Foundation/helpers/programObject.h"

#include <array>
#include <vector>

/// The channels that the user put into the log groups "Custom 1" to "Custom 3", as channel ids.
using CustomLogGroups = std::array<std::vector<int>, 3>;

/// The user's choices of channels that belong to no single window: all log graphs show the same pages, and a
/// custom group is filled from other groups' windows. They are loaded and saved with the desktops.
struct SharedChannels {
    GraphPages pages;
    CustomLogGroups customGroups{{{1, 2}, {1, 2}, {1, 2}}};
};

inline GraphPages& graphPages() {
    return ProgramObject<SharedChannels>::get().pages;
}
inline CustomLogGroups& customLogGroups() {
    return ProgramObject<SharedChannels>::get().customGroups;
}
