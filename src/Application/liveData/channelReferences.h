#pragma once

#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <span>
#include <vector>

class eLogMap;

/// Texts that stand for a channel, and back.
///
/// A channel here is a record index of the log map, an array group's id, a math channel's id or `noChannel`.

/// What people read. Empty for `noChannel` and for record 0, which stands for "none".
wxString getChannelName(const eLogMap& map, int channel);

/// How log presets store a channel: "mathLog:8192", "virtualLog:4096", or a frame channel's name, which
/// survives a new firmware's numbering.
wxString formatMathChannelName(const eLogMap& map, int channel);
/// The way back; also takes a math channel by its name ("math.…"). `noChannel` when there is no such channel.
int parseMathChannelName(const eLogMap& map, const wxString& text);

/// The channel that a user typed or picked by its display name. An empty text is `noChannel`; an unknown one
/// fails with words for the user.
Result<int> resolveChannelName(const eLogMap& map, const wxString& text, bool withMathAndArrays);

/// The channels behind these, each once, in order of appearance: groups give way to their elements. Takes
/// frame channels by id, as a graph page holds them, and gives them by record index.
std::vector<int> expandSpecialChannels(const eLogMap& map, std::span<const int> ids);
