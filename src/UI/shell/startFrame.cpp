/*
 * Fills an icon view with the pictures of the icon store, each under its name.
 */
#include "UI/shell/startFrame.h"

#include "UI/framework/displayScale.h"
#include "UI/framework/iconStore.h"
#include "UI/framework/programTitle.h"

#include <wx/imaglist.h>
#include <wx/listctrl.h>

StartFrame::StartFrame()
    : wxFrame(nullptr, wxID_ANY, programTitle(), wxDefaultPosition, scaled(wxSize(1100, 800))) {
    SetIcon(iconStore().getIcon("qorIcon"));
    const int size = iconStore().iconSize();
    auto* pictures = new wxImageList(size, size);
    auto* sheet =
        new wxListCtrl(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxLC_ICON | wxLC_AUTOARRANGE);
    // Assigning hands the image list to the control, which then deletes it. The index that Add
    // returns ties each item to its picture.
    sheet->AssignImageList(pictures, wxIMAGE_LIST_NORMAL);
    for (const wxString& name : iconStore().names())
        sheet->InsertItem(sheet->GetItemCount(), name, pictures->Add(iconStore().getBitmap(name)));
}
