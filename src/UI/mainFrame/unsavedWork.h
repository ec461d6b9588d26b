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

/// At every end of the client, asked for or not: values that are neither in a file nor in a flash go to the
/// quick saves, unless an ECU keeps them behind its password, and what was recorded to the device's logs.
Result<void> keepWork();
