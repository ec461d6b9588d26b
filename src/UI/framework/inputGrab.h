#pragma once

/// Whether a dialog, a menu, a list that drops down or a drag has taken the user's input for itself.
bool isInputGrabbed();
