#pragma once

#include "UI/mainFrame/commandHandler.h"

#include <vector>

/// One row for each command that the client has. A command without a row stands in menus and toolbar, but
/// switched off.
const std::vector<CommandHandler>& commandHandlers();
