#pragma once

#include "Foundation/helpers/runMode.h"

class QorFrame;

/// Starts the client anew and loses nothing by it: the open project goes to the quick saves and the recording
/// to the device's logs, and a client of the same edition opens both again. Where no copy may be
/// written the user decides, and where none can be, this client goes on.
void restartClient(QorFrame& frame, Edition edition = runMode().edition);
