#pragma once

#include "Foundation/helpers/runMode.h"

class QorFrame;

/// Starts the client anew as the same run: see `RunState`. Where the recording cannot be handed on, this
/// client goes on.
void restartClient(QorFrame& frame);

/// Starts the client of the other edition, for which the project means nothing. An unsaved recording goes to
/// the device's logs; whether unsaved values may go, the user was asked.
void restartForEdition(QorFrame& frame, Edition edition);
