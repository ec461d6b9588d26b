#pragma once

#include "UI/mainFrame/commandHandler.h"

#include <vector>

/// One row for each command of the command table.
const std::vector<CommandHandler>& commandHandlers();
