#pragma once

class wxWindow;

/// The list of the user's math channels, to add, edit and remove them. Modal; every change is saved at once
/// and shows in all windows.
void showMathChannelManager(wxWindow* parent);
