#pragma once

#include "Foundation/helpers/result.h"

#include <vector>

/// What becomes of the open values? The one answer for everything that replaces them or ends the client. It
/// stands before the question that is asked anyway, and is empty when nothing happens to them:
///
///     confirm(&frame, {.text = lossOfValues() + localizedText(Text::askRestoreDefaults), …});

/// Others take their place, also in the connected car. What nothing else holds is kept in the quick saves,
/// but for what a device password protects.
wxString lossOfValues();

/// The client ends. What goes with it, each worth a question of its own: the open values, and a recorded log
/// that has a minute of a running engine or more.
std::vector<wxString> lossesAtExit();

/// The ECU starts anew: what its flash lacks of the open values.
wxString lossAtRestart();

/// At every end of the client: values that are neither in a file nor in a flash go to the quick saves, unless
/// an ECU keeps them behind its password, and a short run of the engine goes to the device's logs.
Result<void> keepUnasked();
/// For an end at which nobody can be asked. The recorded log goes to the device's logs.
Result<void> keepAllWork();
