#pragma once

/// What the program's windows need to hear of the memory map that they show.
///
/// The shell implements it for the main memory map; no other map has a watcher.
class MemoryMapWatcher {
public:
    virtual ~MemoryMapWatcher() = default;

    /// A step was recorded, dropped, undone or redone: the undo list and the Undo and Redo commands follow.
    virtual void undoHistoryChanged() = 0;
    /// An edit is over: every window may show something that is no longer true.
    virtual void valuesChanged() = 0;
};
