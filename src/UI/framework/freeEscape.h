#pragma once

#include <functional>

class wxTopLevelWindow;

/// Calls `work` when Escape is pressed in the window and nothing in it has taken the key: no open editor, no
/// selection, no search. The toolkit's own key events come before those have had their turn.
void bindFreeEscape(wxTopLevelWindow& window, std::function<void()> work);
