#include "UI/framework/dialogFitting.h"

#include "UI/framework/displayScale.h"

#include <wx/dialog.h>
#include <wx/sizer.h>
#include <wx/wupdlock.h>

namespace {

constexpr int workAreaMargin = 6;

wxSize scaledLimits(const wxSize& limits) {
    const double scale = getDpiScale();
    const auto grow = [scale](int length) {
        return length == wxDefaultCoord ? wxDefaultCoord : static_cast<int>(length * scale);
    };
    return {grow(limits.x), grow(limits.y)};
}

int sumShownRowHeights(wxSizer& sizer) {
    sizer.CalcMin();
    int height = 0;
    for (const wxSizerItem* row : sizer.GetChildren())
        if (row->IsShown()) height += row->GetMinSizeWithBorder().y;
    return height;
}

} // namespace

void fitDialogToScreen(wxDialog& dialog) {
    dialog.SetClientSize(scaledLimits(dialog.GetClientSize()));
    scaleSizerItems(*dialog.GetSizer());
    fitFrameToSizer(dialog, true);
}

void fitFrameToSizer(wxWindow& window, bool centre, int width) {
    const wxWindowUpdateLocker noFlicker(&window);
    const wxSize frame = window.GetSize() - window.GetClientSize();
    const wxSize room = workArea(&window).GetSize() - wxSize(workAreaMargin, workAreaMargin);

    wxRect place = window.GetRect();
    const wxPoint middle = place.GetPosition() + place.GetSize() / 2;
    if (width != -1) place.width = width + frame.x;
    place.height = sumShownRowHeights(*window.GetSizer()) + frame.y;
    place.SetSize({std::min(place.width, room.x), std::min(place.height, room.y)});

    if (centre) {
        window.SetSize(place.GetSize());
        window.CentreOnParent();
    } else {
        place.SetPosition(middle - place.GetSize() / 2);
        window.SetSize(place);
    }
    window.Layout();
}

void scaleSizerItems(wxSizer& sizer) {
    for (wxSizerItem* item : sizer.GetChildren()) {
        if (wxWindow* window = item->GetWindow()) {
            const wxSize size = scaledLimits(window->GetMinSize());
            window->SetMinSize(size);
            window->SetMaxSize(size);
        } else if (wxSizer* nested = item->GetSizer()) {
            scaleSizerItems(*nested);
        }
    }
}
