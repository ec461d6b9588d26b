#pragma once

#include "Foundation/helpers/result.h"

/// What becomes of the open values? The one answer for everything that replaces them or ends the client. It
/// stands before the question that is asked anyway, and is empty when nothing happens to them:
///
///     confirm(&frame, {.text = lossOfValues() + localizedText(Text::askRestoreDefaults), …});

/// Others take their place. What nothing else holds is kept in the quick saves.
wxString lossOfValues();

/// The client ends. With it goes a recorded log that is not saved, too.
wxString lossOfAllWork();

/// For an end at which nobody can be asked: the values go to the quick saves, unless an ECU keeps them behind
/// its password, and the recorded log to the device's logs.
Result<void> keepAllWork();
