#pragma once

#include "Application/parameters/channelUsers.h"

class wxWindow;

/// Lists all outputs or inputs of the ECU with the settings and functions that use them. Free ones are
/// yellow, used ones green, and outputs that two want at a time red.
void showChannelAssignments(wxWindow* parent, ChannelKind kind);
