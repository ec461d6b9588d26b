#include "UI/properties/propertyGrid.h"

#include "Foundation/texts/textNames.h"
#include "UI/framework/colours.h"
#include "UI/framework/listPopup.h"
#include "UI/framework/noticeLine.h"
#include "UI/framework/textField.h"
#include "UI/framework/typedEntry.h"
#include "UI/properties/propertyKinds.h"
#include "UI/undo/undoGuard.h"

#include <wx/odcombo.h>
#include <wx/settings.h>
#include <wx/stopwatch.h>

#include <gtk/gtk.h>

#include <algorithm>

namespace {

/// F4 opens and closes lists.
bool mayBeOfAMenu(const wxKeyEvent& event) {
    const int key = event.GetKeyCode();
    if (key >= WXK_F1 && key <= WXK_F24) return key != WXK_F4;
    return event.HasModifiers() && event.GetUnicodeKey() != WXK_NONE;
}

} // namespace

PropertyGrid::PropertyGrid(wxWindow* parent)
    : wxPropertyGrid(parent, wxID_ANY, wxDefaultPosition, wxSize(200, 200),
                     wxPG_HIDE_MARGIN | wxPG_STATIC_SPLITTER) {
    SetExtraStyle(wxPG_EX_HELP_AS_TOOLTIPS);
    SetValidationFailureBehavior(wxPG_VFB_STAY_IN_PROPERTY);
    Bind(wxEVT_IDLE, [this](wxIdleEvent& event) {
        tameEditor();
        event.Skip(isKeyboardBeside(*this)); // the toolkit stores a typed value when it has left the page
    });
    Bind(wxEVT_CHAR_HOOK, &PropertyGrid::freeMenuKey, this);
    Bind(wxEVT_LEFT_DOWN, [this](wxMouseEvent& event) { // the toolkit would not leave a refused text
        event.Skip();
        hush();
        if (!refusal().empty()) dropRefused();
    });
    // The click that selects a row also opens its list. Else the next one, meant for an entry, turns the
    // switch below.
    Bind(wxEVT_LEFT_UP, [this](wxMouseEvent& event) {
        event.Skip();
        const wxPropertyGridHitTestResult hit = HitTest(event.GetPosition());
        m_isClicked = hit.GetColumn() == 1 && hit.GetProperty() && hit.GetProperty() == GetSelection();
        if (m_isClicked) CallAfter(&PropertyGrid::dropDown);
    });
    Bind(wxEVT_PAINT, [this](wxPaintEvent& event) {
        event.Skip();
        // Where a menu has covered a part of the rows, the toolkit leaves out the last column of pixels.
        const wxRect uncovered = GetUpdateRegion().GetBox();
        const int width = GetClientSize().x;
        if (uncovered.width < width) RefreshRect({0, uncovered.y, width, uncovered.height}, false);
        const wxPGProperty* selected = GetSelection();
        if (selected && selected->GetCell(0).GetBgCol() == colourOf(Colours::alert))
            SetInternalFlag(wxPG_FL_CELL_OVERRIDES_SEL);
        else
            ClearInternalFlag(wxPG_FL_CELL_OVERRIDES_SEL);
    });
}

/// The toolkit closes the editor now. It would tell the typed value and the focus to a page that is gone.
PropertyGrid::~PropertyGrid() {
    EditorsValueWasNotModified();
    SetEvtHandlerEnabled(false);
}

void PropertyGrid::tameEditor() {
    if (m_tamedEditor == GetEditorControl()) return;
    m_tamedEditor = GetEditorControl();
    wxTextCtrl* const text = GetEditorTextCtrl();
    if (!text) return;
    selectOnFirstClick(*text);
    if (const int longest = longestText(*GetSelection()))
        limitLength(*text, longest, [this, text](const wxString& reason) {
            notice().show(reason, true);
            notice().placeBeside(text->GetRect());
        });
}

/// The click that brings the keyboard puts the caret somewhere, or marks a digit when the hand shakes: the
/// next number would join this one. So does the second half of a double click, whose first half has opened
/// the editor.
void PropertyGrid::selectOnFirstClick(wxTextCtrl& text) {
    // The highlight goes when something is marked in another window. The next number still replaces this one.
    text.Bind(wxEVT_SET_FOCUS, [this, &text](wxFocusEvent& event) {
        event.Skip();
        text.CallAfter([this, &text] {
            if (!m_isFirstClick && !isHalfTyped()) text.SelectAll();
        });
    });
    text.Bind(wxEVT_LEFT_DOWN, [this, age = wxStopWatch()](wxMouseEvent& event) {
        event.Skip();
        const bool isFurther = std::exchange(m_isClicked, true) && isEditing();
        m_isFirstClick = !isFurther || age.Time() < wxSystemSettings::GetMetric(wxSYS_DCLICK_MSEC);
    });
    text.Bind(wxEVT_LEFT_UP, [this, &text](wxMouseEvent& event) {
        event.Skip();
        if (std::exchange(m_isFirstClick, false) && !isHalfTyped())
            text.CallAfter([&text] { text.SelectAll(); });
    });
}

/// The editor of the row before is hidden, and goes only later. GTK complains when something hidden is moved,
/// so meanwhile it counts as shown, but not on the screen.
void PropertyGrid::ScrollWindow(int dx, int dy, const wxRect* rect) {
    std::vector<GtkWidget*> hidden;
    for (const wxWindow* child : GetChildren())
        if (!child->IsShown()) hidden.push_back(child->GetHandle());
    for (GtkWidget* widget : hidden) {
        gtk_widget_set_child_visible(widget, FALSE);
        gtk_widget_show(widget);
    }
    wxPropertyGrid::ScrollWindow(dx, dy, rect);
    for (GtkWidget* widget : hidden) {
        gtk_widget_hide(widget);
        gtk_widget_set_child_visible(widget, TRUE);
    }
}

void PropertyGrid::freeMenuKey(wxKeyEvent& event) {
    // After a click on the title and a choice from a list, the toolkit still takes the list for focused, and
    // would swallow each key.
    if (event.GetEventObject() == this && isEditing()) SetFocus();
    if (isDroppedDown() && event.GetKeyCode() == WXK_F4) return foldUp();
    const bool isInCheckBox = isEditing() && dynamic_cast<wxBoolProperty*>(GetSelection());
    if (!mayBeOfAMenu(event) || !(isInCheckBox || isDroppedDown())) return event.Skip();
    if (isDroppedDown()) foldUp();
    SetFocus();
    if (GdkEvent* const key = gtk_get_current_event()) {
        gdk_event_put(key);
        gdk_event_free(key);
    }
}

void PropertyGrid::add(const ePropertyItem& item) {
    m_properties.push_back(makeProperty(item, wxString::Format("%zu", m_properties.size())));
    Append(m_properties.back());
}

void PropertyGrid::Clear() {
    m_properties.clear();
    wxPropertyGrid::Clear();
}

void PropertyGrid::renewHint() {
    const wxPGProperty* const touched = HitTest(ScreenToClient(wxGetMousePosition())).GetProperty();
    const wxString hint = touched ? touched->GetHelpString() : wxString();
    if (hint == GetToolTipText()) return;
    if (hint.empty())
        UnsetToolTip(); // an empty text would leave the old one on the screen
    else
        SetToolTip(hint);
}

std::optional<std::size_t> PropertyGrid::rowOf(const wxPGProperty* property) const {
    const auto found = std::ranges::find(m_properties, property);
    if (found == m_properties.end()) return std::nullopt;
    return found - m_properties.begin();
}

void PropertyGrid::repaint(std::size_t row) {
    wxRect area = GetPropertyRect(m_properties[row], m_properties[row]);
    area.SetPosition(CalcScrolledPosition(area.GetPosition()));
    RefreshRect(area);
}

void PropertyGrid::edit(const std::optional<wxString>& text) {
    m_isClicked = false;
    SelectProperty(GetSelection(), true);
    tameEditor();
    wxTextCtrl* editor = GetEditorTextCtrl();
    if (!editor || !text) return;
    editor->SetValue(*text);
    editor->SetInsertionPointEnd();
    EditorsValueWasModified();
}

void PropertyGrid::highlight() {
    m_isClicked = false;
    if (GetEditorTextCtrl() && isEditing()) GetEditorTextCtrl()->SelectAll();
}

/// The toolkit forgets that a refused text is typed when the focus leaves.
bool PropertyGrid::isTyped() const {
    return IsEditorsValueModified() || GetSelection()->HasFlag(wxPG_PROP_INVALID_VALUE);
}

std::optional<wxString> PropertyGrid::typedText() const {
    const wxTextCtrl* editor = GetEditorTextCtrl();
    return editor && isTyped() ? std::optional(editor->GetValue()) : std::nullopt;
}

bool PropertyGrid::isHalfTyped() const {
    const auto text = typedText();
    return text && text != m_refused;
}

void PropertyGrid::cancelEdit() {
    const bool hadFocus = isEditing();
    EditorsValueWasNotModified();
    OnValidationFailureReset(GetSelection());
    updateTextEditor();
    if (hadFocus) SetFocus();
}

void PropertyGrid::dropRefused() {
    const wxString reason = refusal();
    const wxRect row = GetEditorControl()->GetRect();
    cancelEdit();
    undoGuard().noteRefusal();
    notice().show(reason, true);
    notice().place({0, row.y, GetClientSize().x, row.height}, 0);
}

void PropertyGrid::step(int steps) {
    const auto* number = static_cast<const wxNumericProperty*>(GetSelection());
    const wxVariant next = number->AddSpinStepValue(steps);
    EditorsValueWasNotModified();
    if (next != number->GetValue()) ChangePropertyValue(GetSelection(), next);
    updateTextEditor();
}

void PropertyGrid::turn(int steps) {
    const auto* number = dynamic_cast<const wxNumericProperty*>(GetSelection());
    if (!number || !GetEditorTextCtrl()) return;
    wxVariant next = number->AddSpinStepValue(steps);
    edit(number->ValueToString(next));
}

void PropertyGrid::updateTextEditor() {
    wxTextCtrl* text = GetEditorTextCtrl();
    if (!text || isTyped()) return;
    if (text->GetValue() == GetSelection()->GetValueAsString(wxPG_EDITABLE_VALUE)) return;
    RefreshEditor();
    highlight();
}

wxString PropertyGrid::refusal() const {
    const std::optional<wxString> text = typedText();
    wxVariant value;
    wxPGValidationInfo info;
    const bool refused =
        text && GetSelection()->StringToValue(value, *text) && !GetSelection()->ValidateValue(value, info);
    return refused ? info.GetFailureMessage() : wxString();
}

void PropertyGrid::explainRefusal() {
    wxVariant value;
    OnValidationFailure(GetSelection(), value);
}

bool PropertyGrid::DoOnValidationFailure(wxPGProperty*, wxVariant&) {
    notice().show(refusal());
    notice().placeBeside(GetEditorControl()->GetRect());
    m_refused = typedText();
    if (GetEditorTextCtrl()) GetEditorTextCtrl()->SelectAll();
    return false;
}

void PropertyGrid::DoOnValidationFailureReset(wxPGProperty*) {
    if (std::exchange(m_refused, std::nullopt)) hush();
}

NoticeLine& PropertyGrid::notice() {
    if (!m_notice) {
        m_notice = new NoticeLine(this);
        m_notice->onClick = [this] { selectTouchedRow(); };
    }
    return *m_notice;
}

/// Which the notice has covered: a click there selects it, and turns no switch unseen.
void PropertyGrid::selectTouchedRow() {
    wxPGProperty* const row = HitTest(ScreenToClient(wxGetMousePosition())).GetProperty();
    if (!refusal().empty()) dropRefused();
    if (row && SelectProperty(row)) SetFocus();
}

void PropertyGrid::sayNothingIsSelected() {
    notice().show(localizedText(Text::nothingIsSelected), true);
    notice().place({0, 0, GetClientSize().x, GetRowHeight()}, 0);
}

void PropertyGrid::hush() {
    if (m_notice && !m_refused) m_notice->show({});
}

void PropertyGrid::takeNoticeAway() {
    if (m_notice) m_notice->takeAway();
}

wxOwnerDrawnComboBox* PropertyGrid::list() const {
    return dynamic_cast<wxOwnerDrawnComboBox*>(GetEditorControl());
}

void PropertyGrid::dropDown() {
    if (list() && !isDroppedDown()) list()->Popup();
}

void PropertyGrid::findInList(wxKeyEvent& character) {
    if (list()) list()->GetPopupControl()->OnComboCharEvent(character);
}

void PropertyGrid::foldUp() {
    list()->Dismiss();
}

void PropertyGrid::choose() {
    const auto& entries = dynamic_cast<const wxVListBoxComboPopup&>(*list()->GetPopupControl());
    const int entry = entries.wxVListBox::GetSelection();
    foldUp();
    if (entry != wxNOT_FOUND && entry != GetSelection()->GetChoiceSelection())
        ChangePropertyValue(GetSelection(), long{GetSelection()->GetChoices().GetValue(entry)});
}

bool PropertyGrid::isDroppedDown() const {
    return list() && list()->IsPopupShown();
}

bool PropertyGrid::isEntryTyped() const {
    return list() && ::isEntryTyped(*list());
}

/// A refused value stays in its editor when the focus goes elsewhere, and does not fetch it back.
bool PropertyGrid::CommitChangesFromEditor(wxUint32 flags) {
    if (!refusal().empty()) {
        if (isEditing()) explainRefusal();
        return false;
    }
    const bool isDone = wxPropertyGrid::CommitChangesFromEditor(flags);
    if (isDone && m_refused) OnValidationFailureReset(GetSelection()); // it may be the old value again
    return isDone;
}
