#include "UI/framework/dialogFitting.h"

#include "UI/framework/displayScale.h"

#include <wx/sizer.h>
#include <wx/wupdlock.h>

namespace {

constexpr int workAreaMargin = 6;

int sumShownRowHeights(wxSizer& sizer) {
    sizer.CalcMin();
    int height = 0;
    for (const wxSizerItem* row : sizer.GetChildren())
        if (row->IsShown()) height += row->GetMinSizeWithBorder().y;
    return height;
}

} // namespace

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

void fitToDisplay(wxWindow& dialog, const wxSize& units) {
    wxSize size = scaled(units);
    size.DecTo(workArea(dialog.GetParent()).GetSize());
    size.IncTo(dialog.GetMinSize());
    dialog.SetSize(size);
    dialog.CentreOnParent();
}
