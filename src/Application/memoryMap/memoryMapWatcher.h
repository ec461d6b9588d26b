#pragma once

class eMemoryMapTblEntry;

/// What the program's windows need to hear of the memory map that they show.
///
/// The shell implements it for the main memory map; no other map has a watcher.
class MemoryMapWatcher {
public:
    virtual ~MemoryMapWatcher() = default;

    /// A step was recorded, dropped, undone or redone: the undo list and the Undo and Redo commands follow.
    virtual void undoHistoryChanged() = 0;
    /// Many values are others at once, after an undo or an import: child windows and the user functions'
    /// labels follow.
    virtual void valuesRestored() = 0;
    /// Defaults or the ECU's own image replaced all values: what is remembered about single cells, such as
    /// autotune's locks, is void.
    virtual void imagesReplaced() = 0;
    /// The same for all cells of one table, which a preset brought.
    virtual void tableReplaced(const eMemoryMapTblEntry& table) = 0;
};
