/*
 * Wraps a report list that is filled as a whole and hands selection, activation, menu and delete
 * to its owner as row numbers. `show` works under `m_isFilling`, so the selection it makes does
 * not reach `onSelect`. Double clicks and keys go through `tell`, which calls the owner after the
 * event; selections and right clicks are passed on at once. After each fill and each change of
 * size, `fillWidth` stretches the last column.
 */
#include "UI/userLogic/recordList.h"

#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"

#include <wx/wupdlock.h>

RecordList::RecordList(wxWindow* parent, wxSize size, long style)
    : wxListCtrl(parent, wxID_ANY, wxDefaultPosition, scaled(size),
                 wxLC_REPORT | wxLC_SINGLE_SEL | wxBORDER_THEME | style) {
    Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
        // Waits until the list has dealt with the new size itself, which `Skip` lets it do.
        CallAfter(&RecordList::fillWidth);
        event.Skip();
    });
    Bind(wxEVT_LIST_ITEM_SELECTED, [this](wxListEvent& event) {
        if (onSelect && !m_isFilling) onSelect(event.GetIndex());
    });
    Bind(wxEVT_LIST_ITEM_ACTIVATED, [this](wxListEvent& event) { tell(onActivate, event.GetIndex()); });
    // At once: a menu that opens after the click's own event closes again with the button's release.
    Bind(wxEVT_LIST_ITEM_RIGHT_CLICK, [this](wxListEvent& event) {
        if (onMenu && event.GetIndex() >= 0) onMenu(event.GetIndex());
    });
    Bind(wxEVT_LIST_KEY_DOWN, [this](wxListEvent& event) {
        // This is −1 while no row is selected, and `tell` then drops the key.
        const long selected = GetNextItem(-1, wxLIST_NEXT_ALL, wxLIST_STATE_SELECTED);
        if (event.GetKeyCode() == WXK_DELETE) tell(onDelete, selected);
        if (event.GetKeyCode() == WXK_MENU) tell(onMenu, selected);
        event.Skip();
    });
}

/// The listener may fill the list anew, which the toolkit does not survive within a key's or a double
/// click's event.
void RecordList::tell(const std::function<void(int)>& listener, long row) {
    if (listener && row >= 0)
        CallAfter([this, listener, row] {
            // The list may have been filled anew since the event and be shorter now; a row that is
            // gone is not reported.
            if (row < GetItemCount()) listener(row);
        });
}

void RecordList::show(const std::vector<Column>& columns, const std::vector<Row>& rows, int selected) {
    constexpr int margins = 16;
    const wxWindowUpdateLocker still(this);
    m_isFilling = true;
    ClearAll();
    for (const Column& column : columns) {
        // `GetColumnCount()` counts the columns added so far, so it is also the index of the one
        // being measured.
        int width = GetTextExtent(column.heading).x;
        for (const Row& row : rows)
            if (GetColumnCount() < std::ssize(row.cells))
                width = std::max(width, GetTextExtent(row.cells[GetColumnCount()]).x);
        // Each column overwrites this, so the last one's width remains for `fillWidth`. At 96 DPI,
        // a column of 100 whose widest text takes 120 gets 120 + 16 = 136.
        m_leastLastWidth = std::max(scaled(column.width), width + scaled(margins));
        AppendColumn(column.heading, wxLIST_FORMAT_LEFT, m_leastLastWidth);
    }
    for (const Row& row : rows) {
        // Each row needs at least one cell. Columns for which it has none stay blank.
        const long place = InsertItem(GetItemCount(), row.cells.front());
        for (int column = 1; column < std::ssize(row.cells); ++column)
            SetItem(place, column, row.cells[column]);
        if (!row.ground) continue;
        SetItemBackgroundColour(place, colourOf(*row.ground));
        SetItemTextColour(place, *wxBLACK);
    }
    // Row 9 of a list of 4 becomes row 3. In an empty list, or with −1, the place is negative and
    // nothing is selected.
    if (const long place = std::min(selected, GetItemCount() - 1); place >= 0) {
        SetItemState(place, wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED,
                     wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED);
        EnsureVisible(place);
    }
    fillWidth();
    m_isFilling = false;
}

void RecordList::fillWidth() {
    const int last = GetColumnCount() - 1;
    int room = GetClientSize().x;
    for (int column = 0; column < last; ++column)
        room -= GetColumnWidth(column);
    // With little or even negative room the column keeps its least width, and the list scrolls
    // sideways.
    if (last >= 0) SetColumnWidth(last, std::max(room, m_leastLastWidth));
}
