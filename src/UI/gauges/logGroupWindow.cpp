/*
 * Fills a table with the channels of one group and keeps it in step with the live data. A rebuild
 * looks the group up again, by its name, and sets the rows; an update only writes new values into
 * them. Custom groups are shared lists of channel ids that the menu and the keys change directly,
 * after which the rows have to be rebuilt, because they are tied to places in those lists.
 */
#include "UI/gauges/logGroupWindow.h"

#include "Application/desktops/sharedChannels.h"
#include "Application/liveData/liveData.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/childrenManager.h"
#include "UI/framework/popupMenu.h"
#include "UI/gauges/channelTable.h"

#include <wx/settings.h>

#include <algorithm>

namespace {

constexpr int customGroups = 3;
constexpr int customColour = 1;
constexpr int takeWidthsMark =
    2; ///< behind the three column widths of a state; with another they are computed

// Index 0 gives "Custom 1". A window recognizes its custom group by comparing its own name with
// these, so they must stay the same as the names that windows are opened with.
wxString customGroupName(int index) {
    return wxString::Format("Custom %d", index + 1);
}

} // namespace

eLogGroupWindow::eLogGroupWindow(MdiArea& area, const wxString& group)
    : eChildFrame(area, {.title = group}), m_group(group), m_table(new ChannelTable(this)) {
    m_table->Bind(wxEVT_CONTEXT_MENU, [this](wxContextMenuEvent&) { showMenu(); });
    Bind(wxEVT_CHAR_HOOK, &eLogGroupWindow::onKey, this);
    rebuild();
}

int eLogGroupWindow::customGroup() const {
    for (int index = 0; index < customGroups; ++index)
        if (m_group == customGroupName(index)) return index;
    return -1;
}

void eLogGroupWindow::rebuild() {
    const eLogMap& map = liveLogMap();
    // Both lists are emptied together; for a custom group they are filled in step, so that a row
    // is an index into either.
    m_channels.clear();
    m_places.clear();
    if (const int custom = customGroup(); custom >= 0) {
        const std::vector<int>& ids = customLogGroups()[custom];
        for (int place = 0; place < std::ssize(ids); ++place) {
            const int channel = map.getChannelIndex(ids[place]);
            // An id that the current definition lacks is passed over but stays in the stored
            // group, and so shows again with a definition that has it.
            if (channel == noChannel || isClientChannelId(channel)) continue;
            m_channels.push_back({channel, customColour});
            m_places.push_back(place);
        }
    } else if (const eLogSymbol* group = map.findGroup(m_group)) {
        // A name that is not found leaves the table empty.
        m_channels = group->members;
    }
    m_table->setChannels(m_channels);
    followContentSize(m_table->naturalSize());
    update();
}

void eLogGroupWindow::update() {
    m_table->showValues(liveData());
}

void eLogGroupWindow::fitToContents() {
    wxSize wanted = m_table->naturalSize();
    // The frame's own borders and title are taken off, since the size set below is that of the
    // client area. A view 600 high and a frame 30 higher than its client area leave 570.
    const int highest = area().view().height - (GetSize().y - GetClientSize().y);
    if (wanted.y > highest)
        wanted = {wanted.x + wxSystemSettings::GetMetric(wxSYS_VSCROLL_X, m_table), highest};
    SetClientSize(wanted);
}

void eLogGroupWindow::getState(eChildState& state) {
    for (int column = 0; column < 3; ++column)
        state[column] = m_table->columnWidth(column);
    state[3] = takeWidthsMark;
}

void eLogGroupWindow::setState(const eChildState& state) {
    if (state[3] == takeWidthsMark) m_table->restoreWidths({state[0], state[1], state[2]});
}

void eLogGroupWindow::showMenu() {
    // The menu is for the selected row, not for the place of the mouse; without a selection there
    // is none.
    const int row = m_table->selectedRow(), custom = customGroup();
    if (row < 0) return;

    MenuRows groups;
    for (int group = 0; group < customGroups; ++group)
        groups.push_back({localizedText(Text::customGroup, group + 1), [=, this] { addChannel(row, group); },
                          group != custom});
    MenuRows rows{{.label = localizedText(Text::addToCustomGroup), .submenu = groups}};
    // These entries hold row by reference, so the chosen one has to run before showPopupMenu
    // returns.
    if (custom >= 0)
        rows.insert(rows.end(),
                    {{},
                     {localizedText(Text::removeFromCustomGroup), [&] { removeChannel(row); }},
                     {localizedText(Text::menuMoveUp), [&] { moveChannel(row, -1); }, canMove(row, -1)},
                     {localizedText(Text::menuMoveDown), [&] { moveChannel(row, 1); }, canMove(row, 1)}});
    showPopupMenu(*this, rows);
}

void eLogGroupWindow::onKey(wxKeyEvent& event) {
    const int key = event.GetKeyCode();
    // With no row selected the move is refused by canMove, but the key is still used up.
    if (customGroup() >= 0 && event.AltDown() && (key == WXK_UP || key == WXK_DOWN))
        moveChannel(m_table->selectedRow(), key == WXK_UP ? -1 : 1);
    else
        event.Skip();
}

void eLogGroupWindow::addChannel(int row, int toGroup) {
    // The id is stored, not the index, because a rebuild looks the index up in the map that is
    // current then.
    customLogGroups()[toGroup].push_back(liveLogMap().getChannelId(m_channels[row].index));
    childrenManager().updateAllChildren();
}

void eLogGroupWindow::removeChannel(int row) {
    // Only for a window of a custom group: the index would be −1 in any other, so the menu offers
    // this just there.
    std::vector<int>& group = customLogGroups()[customGroup()];
    group.erase(group.begin() + m_places[row]);
    rebuild();
}

bool eLogGroupWindow::canMove(int row, int distance) const {
    // For a group of the definition there are no places, so the answer is always false.
    return row >= 0 && row + distance >= 0 && row + distance < std::ssize(m_places);
}

void eLogGroupWindow::moveChannel(int row, int distance) {
    if (!canMove(row, distance)) return;
    std::vector<int>& group = customLogGroups()[customGroup()];
    // Rows are exchanged by their places. If the ids at places 0, 1 and 2 include a hidden one at
    // 1, moving row 0 down swaps places 0 and 2, and the hidden id keeps its own.
    std::swap(group[m_places[row]], group[m_places[row + distance]]);
    rebuild();
    // The selection follows the channel, so that pressing the key again moves the same one on.
    m_table->selectRow(row + distance);
}
