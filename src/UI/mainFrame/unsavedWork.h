#pragma once

#include "Foundation/helpers/result.h"

#include <wx/string.h>

/// What becomes of the open values? The one answer for everything that replaces them or ends the client. It
/// stands before the question that is asked anyway, and is empty when nothing happens to them:
///
///     confirm(&frame, {.text = lossOfValues() + localizedText(Text::askRestoreDefaults), …});

/// Others take their place, also in the connected car. What nothing else holds is kept in the quick saves,
/// but for what a device password protects.
wxString lossOfValues();

/// The client ends.
wxString lossAtExit();

/// The ECU starts anew: what its flash lacks of the open values.
wxString lossAtRestart();

/// At every end of the client, asked for or not: what was recorded goes to the device's logs, and the values
/// to the quick saves, if their car's flash lacks them or nothing else holds them. By this copy the next
/// day's client tells what the car has lost. What an ECU keeps behind its password is not copied.
Result<void> keepWork();
