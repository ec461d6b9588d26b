/*
 * Gives a choice row the toolkit's combo box, then refills its list through `fillList` with the
 * row's labels and current selection.
 */
#include "UI/properties/listEditor.h"

#include "UI/framework/listPopup.h"

#include <wx/odcombo.h>
#include <wx/propgrid/editors.h>
#include <wx/propgrid/propgrid.h>

namespace {

class ListEditor : public wxPGChoiceEditor {
public:
    wxString GetName() const override { return "List"; }

    wxPGWindowList CreateControls(wxPropertyGrid* grid, wxPGProperty* property, const wxPoint& position,
                                  const wxSize& size) const override {
        const wxPGWindowList controls = wxPGChoiceEditor::CreateControls(grid, property, position, size);
        if (auto* list = dynamic_cast<wxOwnerDrawnComboBox*>(controls.GetPrimary()))
            fillList(*list, property->GetChoices().GetLabels(), property->GetChoiceSelection());
        return controls;
    }
};

} // namespace

const wxPGEditor* listEditor() {
    // Registered once, on the first call: the toolkit takes over the object, and later calls hand
    // out the same pointer.
    static const wxPGEditor* const editor = wxPropertyGrid::RegisterEditorClass(new ListEditor);
    return editor;
}
