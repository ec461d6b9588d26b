/*
 * Lets a writer edit descriptions in a grid with one row per name and a coloured stripe for the
 * state of each row. Showing rows keeps a copy of the stored ones, and after each edit the cells
 * are compared with that copy before onChanged is called. Row heights follow the wrapped text, so
 * whatever changes the width, the font or the contents sizes the rows again.
 */
#include "UI/helpEditor/descriptionGrid.h"

#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"

namespace {

enum Column { stateColumn, nameColumn, descriptionColumn, columnCount };

constexpr Rgb missing{186, 38, 28}, stored{34, 168, 22}, changed{250, 226, 15};

} // namespace

DescriptionGrid::DescriptionGrid(wxWindow* parent) : wxGrid(parent, wxID_ANY) {
    CreateGrid(0, columnCount);
    HideRowLabels();
    DisableDragGridSize();
    SetDefaultCellOverflow(false);
    SetDefaultCellAlignment(wxALIGN_LEFT, wxALIGN_TOP);
    SetDefaultRenderer(new wxGridCellAutoWrapStringRenderer);
    SetDefaultEditor(new wxGridCellAutoWrapStringEditor);
    // The stripe is narrower than the width a grid accepts by default, so the limit has to be
    // lowered before the column sizes are set.
    SetColMinimalAcceptableWidth(1);
    SetColLabelSize(scaled(20));
    SetColLabelValue(stateColumn, wxString());
    SetColLabelValue(nameColumn, "Name");
    SetColLabelValue(descriptionColumn, "Description");
    SetColSize(stateColumn, scaled(10));
    SetColSize(nameColumn, scaled(120));
    for (const int column : {stateColumn, nameColumn}) {
        // SetColAttr takes over the reference, so each column needs an attribute object of its
        // own.
        auto* const attributes = new wxGridCellAttr;
        attributes->SetReadOnly();
        SetColAttr(column, attributes);
    }

    Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
        event.Skip();
        const int free = GetSize().x - GetColLeft(descriptionColumn) - scaled(16); // beside the scroll bar
        // Gives the description what the other columns leave: at a scale of 1, a grid 500 wide
        // with columns of 10 and 120 has 500 - 130 - 16 = 354. A grid 200 wide would leave 54 and
        // gets 100.
        const int width = std::max(free, scaled(100));
        if (width == GetColSize(descriptionColumn)) return; // only the scroll bar has come or gone
        // Closes an open editor first, since it would not follow the new size of its cell.
        finishEditing();
        SetColSize(descriptionColumn, width);
        AutoSizeRows(false);
    });
    Bind(wxEVT_GRID_COL_SIZE, [this](wxGridSizeEvent&) { AutoSizeRows(false); });
    // The row grows while its editor is open, to leave room for another line of typing.
    Bind(wxEVT_GRID_EDITOR_SHOWN,
         [this](wxGridEvent& event) { SetRowSize(event.GetRow(), GetRowSize(event.GetRow()) + scaled(20)); });
    Bind(wxEVT_GRID_EDITOR_HIDDEN, [this](wxGridEvent&) {
        // Put off until the event is over. By then another cell may be in editing, and sizing the
        // rows would take away the extra height it has just been given.
        CallAfter([this] {
            if (!IsCellEditControlEnabled()) AutoSizeRows(false);
        });
    });
    Bind(wxEVT_GRID_CELL_CHANGED, [this](wxGridEvent&) {
        showStates();
        onChanged();
    });
}

void DescriptionGrid::show(const HelpRows& rows, const HelpRows& stored) {
    const wxGridUpdateLocker still(this);
    m_stored = stored;
    // Setting cells from code sends no change event, so refilling the grid does not call
    // onChanged.
    if (GetNumberRows() > 0) DeleteRows(0, GetNumberRows());
    AppendRows(static_cast<int>(rows.size()));
    for (int i = 0; i < std::ssize(rows); ++i) {
        SetCellValue(i, nameColumn, rows[i].name);
        SetCellValue(i, descriptionColumn, rows[i].description);
    }
    showStates();
    AutoSizeRows(false);
}

HelpRows DescriptionGrid::rows() const {
    HelpRows rows;
    for (int i = 0; i < GetNumberRows(); ++i)
        rows.push_back({GetCellValue(i, nameColumn), GetCellValue(i, descriptionColumn)});
    return rows;
}

void DescriptionGrid::setPointSize(int points) {
    wxFont font = GetDefaultCellFont();
    font.SetPointSize(points);
    SetDefaultCellFont(font);
    AutoSizeRows(false);
}

void DescriptionGrid::showStates() {
    const HelpRows shown = rows();
    for (int i = 0; i < std::ssize(shown); ++i) {
        // Rows are compared by position, name and description together. With two stored rows, a
        // third shown row counts as not stored.
        const bool isStored = i < std::ssize(m_stored) && shown[i] == m_stored[i];
        // An empty description is tested first, so it shows as missing even when the stored one is
        // empty too.
        SetCellBackgroundColour(i, stateColumn,
                                colourOf(shown[i].description.empty() ? missing
                                         : isStored                   ? stored
                                                                      : changed));
    }
    ForceRefresh();
}
