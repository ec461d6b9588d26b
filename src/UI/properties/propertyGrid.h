#pragma once

#include <wx/propgrid/propgrid.h>
#include <wx/weakref.h>

#include <optional>
#include <vector>

class NoticeLine;
class wxOwnerDrawnComboBox;
struct ePropertyItem;

/// The toolkit's property grid as a page of rows uses it, numbered from the top.
///
/// It is made harmless for values that go to an engine: what cannot be stored is refused with the reason
/// beside it, and the arrows go on from what was typed.
/// A row in the colours of an alert keeps them while it is selected.
class PropertyGrid : public wxPropertyGrid {
public:
    explicit PropertyGrid(wxWindow* parent);
    ~PropertyGrid() override;

    void add(const ePropertyItem& item);
    void Clear() override;
    wxPGProperty* property(std::size_t row) const { return m_properties[row]; }
    std::optional<std::size_t> rowOf(const wxPGProperty* property) const;
    std::optional<std::size_t> selectedRow() const { return rowOf(GetSelection()); }

    /// Repaints one row, in its turn. The toolkit's own way repaints at once, which takes longer than all the
    /// rest of a refresh.
    void repaint(std::size_t row);
    /// The toolkit shows the hint of the row under the mouse as it was when the mouse came.
    void renewHint();

    /// Whether the focus is in the selected row's editor.
    bool isEditing() const { return GetEditorControl() && IsEditorFocused(); }
    /// Puts it there, with this text in place of the value.
    void edit(const std::optional<wxString>& text);
    /// The next number takes the place of the value.
    void highlight();
    /// The text of an edit that has changed something.
    std::optional<wxString> typedText() const;
    /// It goes on when the user comes back. One that was refused is replaced.
    bool isHalfTyped() const;
    void cancelEdit();
    bool isRefused() const { return m_refused && typedText() == m_refused; }
    /// Ends the edit of a text that cannot be stored. The reason covers its row until `hush`.
    void dropRefused();
    /// Turns the selected number up or down.
    void step(int steps);
    /// The same as if the user typed the new number: it is not stored yet.
    void turn(int steps);
    /// Lets a text or number being edited show the stored value, unless the user is changing it.
    void updateTextEditor();

    /// What is wrong with the value being typed; empty when it can be stored.
    wxString refusal() const;
    /// Shows it beside the row until the edit ends well.
    void explainRefusal();
    void sayNothingIsSelected();
    /// With the next key or click, what was said has been read, unless it is about an open edit.
    void hush();
    /// Behind an accepted entry nothing is left to read.
    void takeNoticeAway();

    /// The list of a choice row.
    void dropDown();
    /// Opens it at the entry that begins with a typed character.
    void findInList(wxKeyEvent& character);
    void foldUp();
    /// Takes the entry that is highlighted.
    void choose();
    bool isDroppedDown() const;
    bool isEntryTyped() const; ///< one entry alone is named by it

    void ScrollWindow(int dx, int dy, const wxRect* rect = nullptr) override;
    bool CommitChangesFromEditor(wxUint32 flags = 0) override;
    bool DoOnValidationFailure(wxPGProperty* property, wxVariant& value) override;
    void DoOnValidationFailureReset(wxPGProperty* property) override;

private:
    bool isTyped() const;
    /// The toolkit gives the selected row a new editor at many an occasion, without a word.
    void tameEditor();
    void selectOnFirstClick(wxTextCtrl& text);
    NoticeLine& notice();
    void selectTouchedRow();
    /// A check box and an open list swallow every key, also "Make permanent" and "Kill the engine". Such a
    /// key takes the keyboard from them, and is then pressed again.
    void freeMenuKey(wxKeyEvent& event);
    wxOwnerDrawnComboBox* list() const;

    std::vector<wxPGProperty*> m_properties;
    wxWeakRef<wxWindow> m_tamedEditor;
    bool m_isFirstClick = false;
    bool m_isClicked = false; ///< since the whole value was highlighted
    std::optional<wxString> m_refused;
    NoticeLine* m_notice = nullptr;
};
