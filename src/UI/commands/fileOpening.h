#pragma once

#include "Application/shell/commandLine.h"

class QorFrame;

/// Opens a file that the program was started with, and tells the user when that fails.
void openFile(QorFrame& frame, const CommandLine::File& file);
