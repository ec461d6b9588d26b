#pragma once

#include "Application/liveData/channelChoices.h"
#include "UI/properties/channelRow.h"

#include <wx/dialog.h>

class ChannelList;
class wxTextCtrl;

/// The dialog in which the user picks a channel by name.
///
/// The words in its text field narrow the list while they are typed; the arrow keys move in the list without
/// leaving the field.
class eChooseChannelDialog : public wxDialog {
public:
    /// With a `search` in its field only the channels with these words are listed. `wanted` is the name of
    /// the channel to begin with.
    eChooseChannelDialog(wxWindow* parent, std::vector<ChannelChoice> channels, const wxString& search,
                         const wxString& wanted);

    /// The channel that the user marked last; nothing while there was none.
    std::optional<int> chosen() const { return m_chosen; }

private:
    void filter(const wxString& wanted);
    void mark(long row);
    void onFilterKey(wxKeyEvent& event);

    std::vector<ChannelChoice> m_channels;
    std::vector<int> m_shown; ///< indexes of the listed channels
    std::optional<int> m_chosen;
    ChannelList* m_list;
    wxTextCtrl* m_filter;
};

/// Lets the user pick a channel of the live log map with this dialog.
class DialogChannelChooser final : public ChannelChooser {
public:
    std::optional<int> choose(int channel, const wxString& name, Offer offer) override;
};
