#pragma once

#include "Application/shell/updateFeed.h"

#include <wx/dialog.h>

class wxCheckBox;

/// Offers the download pages of newer releases. It downloads nothing itself.
class UpdateDialog : public wxDialog {
public:
    /// After a check that nobody asked for, the user can tick releases of which he wants to hear no more.
    UpdateDialog(wxWindow* parent, long runningBuild, const std::vector<UpdateRelease>& releases,
                 bool userRequested);

    std::vector<long> ignoredBuilds() const;

private:
    void onOpenLink(const wxString& url);

    std::vector<std::pair<long, wxCheckBox*>> m_checkBoxes;
};
