#pragma once

class wxWindow;

/// Lets the ECU record a scope capture, and shows how far it has come. When the record is full, or the user
/// has seen enough, the connection is asked to fetch it. After Cancel the capture stays the one it was.
void captureScope(wxWindow* parent);
