#pragma once

#include "Application/liveData/logMap.h"
#include "UI/childWindows/childFrame.h"

class ChannelTable;

/// The child window that lists the live values of a group of channels.
///
/// A group comes from the live-channel definition, or is one of three that users put together: "Custom 1" to
/// "Custom 3". Any channel in any list can be added to those, and their own windows change them. They are
/// kept with the desktops, as channel ids.
class eLogGroupWindow : public eChildFrame {
public:
    eLogGroupWindow(MdiArea& area, const wxString& group);

    void getState(eChildState& state) override;
    void setState(const eChildState& state) override;
    void rebuild() override;
    void update() override;
    void fitToContents() override;
    void applyColourScheme() override { rebuild(); }

private:
    /// Of the users' groups, from 0; −1 for one of the definition.
    int customGroup() const;
    void showMenu();
    void onKey(wxKeyEvent& event);

    void addChannel(int row, int toGroup);
    void removeChannel(int row);
    bool canMove(int row, int distance) const;
    void moveChannel(int row, int distance);

    wxString m_group;
    std::vector<eLogSymbol::Member> m_channels; ///< by row
    std::vector<int> m_places; ///< of the rows in a custom group, which may hold channels that are not shown
    ChannelTable* m_table;
};
