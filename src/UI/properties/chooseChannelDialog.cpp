#include "UI/properties/chooseChannelDialog.h"

#include "Application/channels/channelSearch.h"
#include "Application/liveData/channelReferences.h"
#include "Application/liveData/liveData.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/colours.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/textField.h"

#include <wx/listctrl.h>
#include <wx/sizer.h>

#include <algorithm>

namespace {

/// Asks for the names as it paints them, so that any number of channels is filtered between two keys.
class ChannelList : public wxListView {
public:
    ChannelList(wxWindow* parent, const std::vector<ChannelChoice>& channels, const std::vector<int>& shown)
        : wxListView(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                     wxLC_REPORT | wxLC_VIRTUAL | wxLC_SINGLE_SEL),
          m_channels(channels), m_shown(shown) {
        AppendColumn(localizedText(Text::channelNameColumn));
        Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
            SetColumnWidth(0, GetClientSize().x);
            event.Skip();
        });
        SetMinSize(scaled(wxSize(250, 150)));
    }

private:
    wxString OnGetItemText(long row, long) const override { return m_channels[m_shown[row]].text; }

    const std::vector<ChannelChoice>& m_channels;
    const std::vector<int>& m_shown;
};

/// The words in the dialog's text field narrow the list while they are typed; the arrow keys move in the list
/// without leaving the field.
class eChooseChannelDialog : public wxDialog {
public:
    /// With a `search` in its field only the channels with these words are listed. `wanted` is the name of
    /// the channel to begin with.
    eChooseChannelDialog(std::vector<ChannelChoice> channels, const wxString& search, const wxString& wanted)
        : wxDialog(nullptr, wxID_ANY, {}, wxDefaultPosition, wxDefaultSize,
                   wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
          m_channels(std::move(channels)), m_list(new ChannelList(this, m_channels, m_shown)),
          m_filter(new TextField(this, search)) {
        const int margin = scaled(5);
        auto* foot = new wxBoxSizer(wxHORIZONTAL);
        foot->Add(m_filter, wxSizerFlags(1).CentreVertical().Border(wxRIGHT, margin));
        foot->Add(new DialogButtons(*this), wxSizerFlags().CentreVertical());
        auto* content = new wxBoxSizer(wxVERTICAL);
        content->Add(m_list, wxSizerFlags(1).Expand().Border(wxALL, margin));
        content->Add(foot, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM, margin));
        SetSizerAndFit(content);
        SetSize(scaled(wxSize(400, 600)));
        if (isDarkScheme()) {
            SetBackgroundColour(colourOf(Colours::ground));
            m_list->SetBackgroundColour(colourOf(Colours::ground));
            m_list->SetTextColour(colourOf(Colours::text));
        }

        m_filter->SetMinSize(wxSize(scaled(120), -1));
        m_filter->SetFocus();
        m_filter->SetInsertionPointEnd();
        m_filter->Bind(wxEVT_TEXT, [this](wxCommandEvent&) { filter({}); });
        m_filter->Bind(wxEVT_KEY_DOWN, &eChooseChannelDialog::onFilterKey, this);
        m_list->Bind(wxEVT_LIST_ITEM_ACTIVATED, [this](wxListEvent&) { EndModal(wxID_OK); });
        filter(wanted);
    }

    /// The marked channel; nothing in a list that a search has emptied.
    std::optional<int> chosen() const {
        const long row = m_list->GetFirstSelected();
        return row < 0 ? std::nullopt : std::optional(m_channels[m_shown[row]].channel);
    }

private:
    void filter(const wxString& wanted) {
        FoundChannels found = searchChannels(m_channels, m_filter->GetValue(), wanted);
        m_list->Select(m_list->GetFirstSelected(), false);
        m_shown = std::move(found.indexes);
        m_list->SetItemCount(static_cast<long>(m_shown.size()));
        m_list->Refresh();
        mark(found.best);
        SetTitle(localizedText(Text::selectChannelTitle, static_cast<int>(m_shown.size()),
                               static_cast<int>(m_channels.size())));
    }

    void mark(long row) {
        if (row < 0) return;
        m_list->Select(row);
        m_list->Focus(row); // scrolls there
    }

    void onFilterKey(wxKeyEvent& event) {
        const long last = m_list->GetItemCount() - 1, page = std::max(m_list->GetCountPerPage() - 1, 1);
        const long marked = m_list->GetFirstSelected();
        const auto moveTo = [&](long row) { mark(std::clamp(row, 0L, last)); };
        if (last < 0) {
            event.Skip();
            return;
        }
        switch (event.GetKeyCode()) {
        case WXK_UP:
            return moveTo(marked - 1);
        case WXK_DOWN:
            return moveTo(marked + 1);
        case WXK_PAGEUP:
            return moveTo(marked - page);
        case WXK_PAGEDOWN:
            return moveTo(marked + page);
        default:
            event.Skip();
        }
    }

    std::vector<ChannelChoice> m_channels;
    std::vector<int> m_shown; ///< indexes of the listed channels
    ChannelList* m_list;
    wxTextCtrl* m_filter;
};

} // namespace

const eLogMap& mapOf(ChannelOffer offer) {
    return offer == ChannelOffer::ecuChannels ? projectLogMap() : liveLogMap();
}

std::optional<int> chooseChannel(int channel, const wxString& name, ChannelOffer offer) {
    const eLogMap& map = mapOf(offer);
    const bool withClientChannels =
        offer == ChannelOffer::frameAndMathChannels || offer == ChannelOffer::allChannels;
    std::vector<ChannelChoice> channels = allChannelChoices(map, withClientChannels);
    if (offer != ChannelOffer::allChannels)
        std::erase_if(channels, [](const ChannelChoice& choice) { return isArrayGroupId(choice.channel); });
    eChooseChannelDialog dialog(std::move(channels), name,
                                name.empty() ? getChannelName(map, channel) : name);
    if (dialog.ShowModal() != wxID_OK) return std::nullopt;
    return dialog.chosen();
}
