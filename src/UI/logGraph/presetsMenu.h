#pragma once

#include "UI/framework/popupMenu.h"

/// The user's presets, each of which fills this graph page, and the lines that save and manage them. While
/// he has none he gets those of the firmware's definition.
MenuRows presetsMenu(int page);
