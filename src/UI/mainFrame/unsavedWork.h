#pragma once

#include "Foundation/helpers/result.h"

/// Is there work that exists nowhere else? The one answer for everything that replaces the project or ends
/// the client. It says what will be lost, to stand before the question that is asked anyway, and is empty
/// when nothing will:
///
///     confirm(&frame, {.text = lossOfValues() + localizedText(Text::askRestoreDefaults), …});

/// With the project go values that are neither in a file nor permanent in an ECU.
wxString lossOfValues();

/// With the client goes a recorded log that is not saved, too.
wxString lossOfAllWork();

/// For an end at which nobody can be asked: the values go to the quick saves, unless an ECU keeps them behind
/// its password, and the recorded log to the device's logs.
Result<void> keepAllWork();
