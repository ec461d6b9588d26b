#pragma once

#include "Application/liveData/channelIds.h"
#include "Foundation/helpers/rgb.h"

#include <span>

/// A client channel that stands for a numbered family of frame channels: element k, counted from 1, is the
/// frame channel whose name is the prefix followed by k ("analogIn1" … "analogIn6").
struct eArrayChannelGroup {
    int id;
    const char* displayName;
    const char* prefix;
    int elementCount;
    bool bits; ///< the elements are switches
};

/// All groups, by rising id.
std::span<const eArrayChannelGroup> arrayChannelGroups();

/// The group with this id, or null.
const eArrayChannelGroup* findArrayChannelGroup(int id);

/// The colour in which every view draws a group's element, for light or dark backgrounds.
Rgb arrayElementColour(int element, bool dark);
