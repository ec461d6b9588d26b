#pragma once

/// Where the keyboard stands when a key comes, in a cell, on an axis, and in a row of a page or dialog.
enum class EntryState {
    resting, ///< a cell or row is selected, and nothing is being entered
    opened,  ///< the caret is inside a text, where Left and Right move it
    typing   ///< the caret is behind a text that was typed in place of the value
};

/// What a key means there.
enum class EntryKey {
    other, ///< it belongs to the text, to a command, or to the place: Return opens a value or presses OK
    store, ///< takes the text, and stays
    storeAndMove, ///< takes the text, and goes on in the key's direction
    move,
    cancel ///< leaves the value as it was
};

/// The one table of keys for all places where a value is entered. Taking a text that the user has not changed
/// changes nothing. One that is refused stays until the user goes on, with a key that moves or a click: then
/// it is dropped, as what he types next is not meant for it.
EntryKey meaningOf(int keyCode, EntryState state);
