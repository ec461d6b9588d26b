#pragma once

#include "UI/mainFrame/frameLink.h"

#include <memory>

class QorFrame;
class wxString;

/// The connection to the ECU, with everything that it asks of the user and of the windows.
///
/// It begins to look for an ECU when it is built, and lets go of it when it is destroyed. `wantedPorts`: see
/// Core/converter/converterList.h.
std::unique_ptr<FrameLink> createLink(QorFrame& frame, const wxString& wantedPorts);
