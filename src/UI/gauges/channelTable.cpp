/*
 * Shows log channels with their values and units in a virtual list: the toolkit keeps no cells,
 * but asks `OnGetItemText` and `OnGetItemAttr` for each row it draws. `setChannels` fills `m_rows`
 * and measures names and units; `showValues` then brings in the readings and redraws what has
 * changed. The look of a row is worked out in advance by `lookOf` and kept with it. `fitColumns`
 * shares out the width whenever the window, the channels or the restored widths change.
 */
#include "UI/gauges/channelTable.h"

#include "Application/channels/channelFormats.h"
#include "Application/channels/channelReader.h"
#include "Application/liveData/liveData.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"

#include <wx/wupdlock.h>

#include <algorithm>
#include <numeric>

namespace {

// Also the positions in the control. The unit is last, so it can come and go without moving the
// others.
enum Column { nameColumn, valueColumn, unitColumn };

constexpr int strongColour = 7; ///< code of the channels that matter most
constexpr int faultColour = 8;  ///< of those that stand out while they are not 0
constexpr int redColour = 1;
constexpr double everyOtherRow = 0.92; ///< brightness
constexpr SchemeColour cursorText{{0, 0, 160}, {110, 180, 255}};
constexpr Rgb unavailableText{160, 160, 160};

} // namespace

ChannelTable::ChannelTable(wxWindow* parent)
    : wxListCtrl(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                 wxLC_REPORT | wxLC_VIRTUAL | wxLC_SINGLE_SEL | wxBORDER_NONE) {
    AppendColumn(localizedText(Text::nameColumn));
    AppendColumn(localizedText(Text::valueColumn));
    // Widths are set by `fitColumns` alone, so the user cannot drag them.
    Bind(wxEVT_LIST_COL_BEGIN_DRAG, [](wxListEvent& event) { event.Veto(); });
    Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
        fitColumns();
        event.Skip();
    });
}

void ChannelTable::setChannels(std::span<const eLogSymbol::Member> channels) {
    const wxWindowUpdateLocker still(this);
    m_rows.clear();
    const wxString unit = localizedText(Text::unitColumn);
    int widestName = 0, widestUnit = 0;
    for (const eLogSymbol::Member& member : channels) {
        const eLogMapEntry& channel = liveLogMap().entryAt(member.index);
        widestName = std::max(widestName, GetTextExtent(channel.userName).x);
        widestUnit = std::max(widestUnit, GetTextExtent(channel.getUnitText()).x);
        m_rows.push_back({member.index, member.colour});
    }
    const std::pair before(m_nameWidth, m_unitWidth);
    m_nameWidth = widestName + scaled(30);
    // 0 means that no channel has a unit, and the column is then taken away below.
    m_unitWidth = widestUnit == 0
                      ? 0
                      : std::max({widestUnit + scaled(10), GetTextExtent(unit).x + scaled(14), scaled(50)});
    // Restored widths belong to the names and units they were made for, and are dropped when these
    // need other room.
    if (std::pair(m_nameWidth, m_unitWidth) != before) m_restoredWidths.reset();
    const bool hasUnitColumn = GetColumnCount() > unitColumn;
    if (m_unitWidth == 0 && hasUnitColumn) DeleteColumn(unitColumn);
    if (m_unitWidth > 0 && !hasUnitColumn) AppendColumn(unit);

    SetBackgroundColour(colourOf(Colours::ground));
    SetTextColour(colourOf(Colours::text));
    for (int row = 0; row < std::ssize(m_rows); ++row)
        m_rows[row].look = lookOf(row);
    SetItemCount(static_cast<long>(m_rows.size()));
    fitColumns();
    Refresh();
}

wxItemAttr ChannelTable::lookOf(int row) const {
    const eAppSettings& settings = appSettings();
    const int code = m_rows[row].colour;
    const bool isStrong = code == strongColour, isDark = settings.darkModeActive;
    const bool isPlain = settings.colourScheme() == plainColourScheme;
    Rgb colour =
        isPlain ? isDark ? Colours::plainText : settings.backgroundColour() : settings.lineColour(code);
    // Such a channel is red while it is on, and otherwise has the scheme's neutral colour.
    if (code == faultColour && !isPlain)
        colour = m_rows[row].isOn ? settings.lineColour(redColour)
                 : isDark         ? settings.foregroundColour()
                                  : settings.backgroundColour();
    if (row % 2) colour = scaledColour(colour, everyOtherRow);

    // In dark mode the channel's colour goes to the letters, in light mode to the ground. The
    // lines below override the text colour in rising order: strong channels, then past values,
    // then channels that are not available.
    Rgb text = settings.foregroundColour(), ground = settings.backgroundColour();
    (isDark ? text : ground) = colour;
    if (isStrong && !isPlain) text = Colours::white;
    if (m_showsPast) text = cursorText.in(isDark || isStrong);
    if (!liveLogMap().entryAt(m_rows[row].channel).isAvailable()) text = unavailableText;
    return {colourOf(text), colourOf(ground), m_showsPast ? GetFont().Italic() : GetFont()};
}

void ChannelTable::showValues(LiveData& liveData) {
    if (GetClientSize().x != m_fittedWidth) fitColumns(); // a scroll bar came or went
    // Past values change the look of every row, also of those whose text stays the same, so the
    // whole list is redrawn.
    if (const bool isPast = showsPast(liveData); isPast != m_showsPast) {
        m_showsPast = isPast;
        for (int row = 0; row < std::ssize(m_rows); ++row)
            m_rows[row].look = lookOf(row);
        Refresh();
    }
    for (int row = 0; row < std::ssize(m_rows); ++row) {
        const ChannelReading reading = readChannel(liveData, m_rows[row].channel);
        wxString value = formatListValue(reading);
        // Rows whose text stays the same are not redrawn.
        if (value == m_rows[row].value) continue;
        m_rows[row].value = std::move(value);
        // Has to be set before `lookOf`, which reads it for the fault colour. A channel without a
        // value counts as off.
        m_rows[row].isOn = reading.hasValue && reading.raw != 0;
        m_rows[row].look = lookOf(row);
        RefreshItem(row);
    }
}

void ChannelTable::selectRow(int row) {
    const long state = wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED;
    SetItemState(row, state, state);
    EnsureVisible(row);
}

wxSize ChannelTable::naturalSize() const {
    wxRect row(0, 0, 0, scaled(20));
    // The top row's offset is the room above the rows, and is added once: an offset of 25 and 10
    // rows of 20 give 225, before the margin. An empty table counts as one row of the assumed
    // height.
    if (!m_rows.empty()) GetItemRect(GetTopItem(), row);
    const int height = row.y + row.height * static_cast<int>(std::max<std::size_t>(m_rows.size(), 1));
    return {m_nameWidth + scaled(100) + m_unitWidth, height + scaled(5)};
}

void ChannelTable::restoreWidths(const std::array<int, 3>& widths) {
    // Widths are ignored when one is negative, or when they come from a table that differs in
    // having a unit column.
    if (std::ranges::min(widths) < 0 || (widths[unitColumn] > 0) != (m_unitWidth > 0)) return;
    m_restoredWidths = widths;
    fitColumns();
}

/// Values get what name and unit leave, unless the window is too narrow for all three.
void ChannelTable::fitColumns() {
    m_fittedWidth = GetClientSize().x;
    const int width = std::max(m_fittedWidth - 1, 0);
    // With 200 for the name, 100 for the value and 50 for the unit, a width of 280 gives a factor
    // of 0.8: name 160, unit 40, and 80 left for the value. At 500 the factor stays 1, and the
    // value gets 250.
    const double squeeze = std::min(1.0, width / static_cast<double>(naturalSize().x));
    int name = static_cast<int>(m_nameWidth * squeeze), unit = static_cast<int>(m_unitWidth * squeeze);
    // Restored widths apply only while they fill the present width exactly. At any other width the
    // computed ones are used, but the restored ones are kept for when it returns.
    if (m_restoredWidths &&
        std::accumulate(m_restoredWidths->begin(), m_restoredWidths->end(), 0L) == width) {
        name = (*m_restoredWidths)[nameColumn];
        unit = (*m_restoredWidths)[unitColumn];
    }
    SetColumnWidth(nameColumn, name);
    SetColumnWidth(valueColumn, std::max(width - name - unit, 0));
    // Without units the column does not exist, so it must not be addressed.
    if (unit > 0) SetColumnWidth(unitColumn, unit);
}

wxString ChannelTable::OnGetItemText(long row, long column) const {
    const eLogMapEntry& channel = liveLogMap().entryAt(m_rows[row].channel);
    return column == nameColumn    ? channel.userName
           : column == valueColumn ? m_rows[row].value
                                   : channel.getUnitText();
}

wxItemAttr* ChannelTable::OnGetItemAttr(long row) const {
    // The toolkit gets a pointer, so the look has to live in the row; a local one would be gone
    // before it is read.
    return const_cast<wxItemAttr*>(&m_rows[row].look); // the toolkit only reads it
}
