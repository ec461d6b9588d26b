/*
 * Looks up a key's row in a fixed table, then picks the column for the present state. Keys without
 * a row mean `other` in all states.
 */
#include "Application/entry/entryKeys.h"

#include <wx/defs.h>

#include <algorithm>
#include <iterator>

namespace {

using enum EntryKey;

struct Row {
    int keyCode;
    EntryKey resting;
    EntryKey opened;
    EntryKey typing;
};
// In an opened text Up and Down still leave the cell, while Left and Right stay with the text.
constexpr Row rows[] = {
    {WXK_RETURN, other, store, store},          {WXK_NUMPAD_ENTER, other, store, store},
    {WXK_ESCAPE, other, cancel, cancel},        {WXK_TAB, move, storeAndMove, storeAndMove},
    {WXK_UP, move, storeAndMove, storeAndMove}, {WXK_DOWN, move, storeAndMove, storeAndMove},
    {WXK_LEFT, move, other, storeAndMove},      {WXK_RIGHT, move, other, storeAndMove},
};

} // namespace

EntryKey meaningOf(int keyCode, EntryState state) {
    const auto* row = std::ranges::find(rows, keyCode, &Row::keyCode);
    if (row == std::end(rows)) return other;
    // The last branch takes whatever is neither resting nor opened, so a further state would count
    // as typing.
    return state == EntryState::resting  ? row->resting
           : state == EntryState::opened ? row->opened
                                         : row->typing;
}
