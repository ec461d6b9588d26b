#pragma once

#include "Application/userLogic/canStreamTable.h"

#include <optional>

class wxWindow;

/// The two small editors of the user CAN stream. Each returns the changed record, or none when the user
/// cancelled. Bits that no row shows, and codes that no list has, stay as they are.

std::optional<eUserCANMessage> editCanMessage(wxWindow* parent, eUserCANMessage message);

/// A received message can only fill the few channels that the ECU takes from the bus.
std::optional<eUserCANItem> editCanItem(wxWindow* parent, eUserCANItem item, bool isReceived);
