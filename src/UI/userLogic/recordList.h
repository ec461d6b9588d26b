#pragma once

#include "Foundation/helpers/rgb.h"

#include <wx/listctrl.h>

#include <functional>
#include <optional>
#include <vector>

/// The ground of a row that the ECU cannot work with.
inline constexpr Rgb faultyRow{255, 128, 128};

/// A list of rows of texts, of which the user selects one. Its owner fills it as a whole, and hears of rows
/// by their place.
class RecordList : public wxListCtrl {
public:
    struct Column {
        const char* heading;
        int width; ///< at least, at 96 DPI
    };
    struct Row {
        std::vector<wxString> cells;
        std::optional<Rgb> ground; ///< a light colour, with black text on it
    };

    /// `size` is the least, at 96 DPI.
    RecordList(wxWindow* parent, wxSize size, long style = wxLC_VRULES);

    /// Selects the row with this number, or the nearest, without calling `onSelect`; −1 selects none.
    void show(const std::vector<Column>& columns, const std::vector<Row>& rows, int selected);

    std::function<void(int row)> onSelect;
    std::function<void(int row)> onActivate; ///< a double click, or Return
    std::function<void(int row)> onMenu;     ///< a right click, or the menu key
    std::function<void(int row)> onDelete;

private:
    void tell(const std::function<void(int)>& listener, long row);
    /// The last column takes the room that the others leave.
    void fillWidth();

    bool m_isFilling = false;
    int m_leastLastWidth = 0;
};
