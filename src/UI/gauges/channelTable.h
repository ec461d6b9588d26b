#pragma once

#include "Application/liveData/logMap.h"

#include <wx/listctrl.h>

#include <array>
#include <optional>

struct LiveData;

/// A list of live channels with their values and units.
///
/// The columns always share the width that there is. Only rows whose text changed are painted again, so that
/// a long list may follow the engine.
class ChannelTable : public wxListCtrl {
public:
    explicit ChannelTable(wxWindow* parent);

    void setChannels(std::span<const eLogSymbol::Member> channels);
    /// Shows the newest values, or those under the log graph's cursor.
    void showValues(LiveData& liveData);

    int selectedRow() const {
        return static_cast<int>(GetNextItem(-1, wxLIST_NEXT_ALL, wxLIST_STATE_SELECTED));
    }
    void selectRow(int row);

    /// The size at which every text is seen.
    wxSize naturalSize() const;
    int columnWidth(int column) const { return column < GetColumnCount() ? GetColumnWidth(column) : 0; }
    /// Widths of name, value and unit from an earlier run. They hold at the size that they fill, and until
    /// the texts ask for others.
    void restoreWidths(const std::array<int, 3>& widths);

private:
    struct Row {
        int channel;
        int colour;
        wxString value;
        bool isOn = false; ///< the channel is not 0
        wxItemAttr look;
    };
    wxString OnGetItemText(long row, long column) const override;
    wxItemAttr* OnGetItemAttr(long row) const override;

    void fitColumns();
    wxItemAttr lookOf(int row) const;

    std::vector<Row> m_rows;
    int m_nameWidth = 0;
    int m_unitWidth = 0;
    int m_fittedWidth = 0;
    std::optional<std::array<int, 3>> m_restoredWidths;
    bool m_showsPast = false;
};
