#pragma once

class MdiArea;
class eChildFrame;
class wxWindow;
struct WindowSubject;

/// The command "Autotune": asks for the settings, and shows the results.
void runAutotune(wxWindow* parent);

/// Opens the window of the results. None without a log, or for a firmware without a VE table to tune.
eChildFrame* openAutotuneWindow(MdiArea& area, const WindowSubject& subject);
