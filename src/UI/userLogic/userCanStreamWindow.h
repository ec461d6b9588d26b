#pragma once

class wxWindow;

/// Builds the user CAN stream: the messages, the items of the selected one, and a picture of its data bytes.
///
/// Every change reaches the ECU at once. Cancel takes all of them back. Tells the user when the firmware has
/// no user CAN stream.
void editUserCanStream(wxWindow* parent);
