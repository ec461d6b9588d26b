#include "UI/framework/dialogButtons.h"

#include "Foundation/texts/localizedTexts.h"
#include "UI/framework/displayScale.h"

#include <wx/button.h>
#include <wx/dialog.h>
#include <wx/sizer.h>

wxSizer* createOkButton(wxDialog& dialog) {
    constexpr int okText = 530;
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->AddStretchSpacer();
    auto* ok = new wxButton(&dialog, wxID_OK, localizedText(okText));
    ok->SetDefault();
    row->Add(ok);
    return row;
}

wxSizer* createOkCancelButtons(wxDialog& dialog) {
    constexpr int cancelText = 529, gap = 10;
    wxSizer* row = createOkButton(dialog);
    row->Add(new wxButton(&dialog, wxID_CANCEL, localizedText(cancelText)), 0, wxLEFT, scaled(gap));
    return row;
}
