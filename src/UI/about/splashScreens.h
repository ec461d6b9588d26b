#pragma once

class wxWindow;

/// Pictures with a few lines of text on them. They stay on top of everything, and go by themselves, or at the
/// first key or click.

/// While the program starts.
void showStartScreen();
/// Versions, the identity of the connected ECU and some checksums.
void showAboutScreen(wxWindow* parent);
void showContributorsScreen();
