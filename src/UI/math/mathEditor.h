#pragma once

#include <optional>

class wxWindow;

/// The dialog for one math channel: its name, formula, decimals and unit. `noChannel` is for a new one.
///
/// OK saves the channel, and its id is the answer. What the store refuses is told under the fields, and the
/// dialog stays as the user filled it. F4 inserts a channel from the chooser into the formula.
std::optional<int> editMathChannel(wxWindow* parent, int id);
