#pragma once

#include <functional>

/// Opens the list of the recorded edits, the newest on top, or brings it to the front. Undone ones are grey,
/// and the one that the next undo takes back is marked. In developer mode it has a tool for `buildMemoryMap`.
void showUndoList(std::function<void()> buildMemoryMap);
