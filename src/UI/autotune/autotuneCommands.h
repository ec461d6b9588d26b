#pragma once

class MdiArea;
class eChildFrame;
class wxWindow;
struct WindowSubject;

/// The command "Autotune": asks for the settings, and shows the results.
void runAutotune(wxWindow* parent);

/// Opens the window of the results. None for a firmware without a VE table to tune; none either without a
/// log or while the ECU is locked, which the user hears if it was he who asked.
eChildFrame* openAutotuneWindow(MdiArea& area, const WindowSubject& subject);
