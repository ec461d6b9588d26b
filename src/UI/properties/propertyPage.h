#pragma once

#include "UI/framework/typedEntry.h"
#include "UI/framework/typing.h"
#include "UI/properties/propertyRows.h"

#include <wx/panel.h>

#include <optional>

class PropertyGrid;

/// A list of named values that the user edits in place, in a dialog or in a child window.
///
/// Its owner says what the rows are at this moment, as plain data, and nothing else:
///
///     class IdleWindow : public eChildFrame {
///     public:
///         explicit IdleWindow(MdiArea& area) : eChildFrame(area, {.title = "Idle"}) { rebuild(); }
///         void rebuild() override { m_page->refresh(); }
///         void applyColourScheme() override { m_page->applyColourScheme(); }
///
///     private:
///         PropertyRows rows() {
///             PropertyRows rows{choiceRow("Valve", m_valve, {{"None", 0}, {"Stepper", 1}})};
///             if (m_valve == 1) rows.push_back(numberRow("Steps", m_steps, {.maximum = 255}));
///             return rows;
///         }
///         int m_valve = 0;
///         int m_steps = 100;
///         PropertyPage* m_page = new PropertyPage(this, [this] { return rows(); });
///     };
///
/// The page asks for the rows after every change of the user, and whenever `refresh` is called. It compares
/// them with what it shows and repaints the difference, so that a refresh costs next to nothing, and leaves
/// selection, focus and a half-typed value alone. Rows are told apart by their labels.
///
/// Keys are those of `entryKeys.h`: arrows and Tab lead from row to row and store what was typed, and a typed
/// character or Ctrl+V takes the place of the highlighted value. Delete and Backspace empty a text. Behind
/// the last row of a dialog come its buttons. Space turns a switch; F4 or Alt+Down opens a list or a dialog.
/// In a list, keys only move the highlight, until what was typed names one entry alone.
class PropertyPage : public wxPanel, public TypedEntry {
public:
    using Description = std::function<PropertyRows()>;

    /// Shows nothing before the first `refresh`.
    PropertyPage(wxWindow* parent, Description rows);

    /// Shows the rows as they are now.
    void refresh();

    /// Called when the page got other rows, for whoever fits a window to them.
    std::function<void()> onRowsChanged;

    /// In a dialog: what Return does, unless it ends an edit.
    std::function<void()> onAccept;

    /// The owner has refused the value that he was given last. A command that needs it waits.
    bool wasTurnedDown = false;

    bool commitEdit() override;
    void cancelEdit() override;
    bool hasTypedValue() const override;
    bool isRefused() const override;
    void selectNothing() override;
    /// The user has asked for the page: its first row offers itself again.
    void beginAnew() {
        m_isLeft = false;
        offerFirstRow();
    }

    /// Whether a letter says something in the selected row: it begins a text, or a search in its choices.
    bool takesLetters() const;

    /// Empties every value that can be empty.
    void clearAll();

    /// Whether the user may change anything here.
    void setEditable(bool editable);

    /// Width of the left column in 96-DPI units. Without it the column is as wide as its longest label.
    void setLabelWidth(int units);

    /// The label of the selected row, or an empty text.
    wxString selectedRow() const;
    void selectRow(const wxString& label);

    /// Takes the colours of the scheme in force.
    void applyColourScheme();

private:
    void build(const wxString& selected);
    void update(std::size_t row, const ePropertyItem& before);
    void offerFirstRow();
    void dress(std::size_t row);
    void dressAll();
    void place();
    /// Room for all rows, with every value that they can take.
    wxSize DoGetBestClientSize() const override;
    int widthOf(const wxString& text) const;

    /// Lets the owner act once the grid has finished with the present event: he may open dialogs.
    void later(std::function<void()> change);
    void runChanges();
    bool storeEdit();
    void openDialog(const ePropertyItem& item, const wxString& typed);

    void onKey(wxKeyEvent& event);
    bool takeBack(const wxKeyEvent& event);
    bool paste(const wxKeyEvent& event);
    bool replace(const ePropertyItem& item, const wxString& text);
    bool enter(int key, bool isShiftDown);
    bool leave(int key, bool forward);
    std::optional<std::size_t> rowBeside(bool forward) const;
    bool press(int key);
    void onCharacter(wxKeyEvent& event);

    Description m_describe;
    PropertyRows m_rows; ///< as shown
    std::vector<std::function<void()>> m_changes;
    PropertyGrid* m_grid;
    TypedWord m_word;
    bool m_editable = true;
    bool m_isLeft = false;  ///< by `selectNothing`: no row offers itself, and the first one comes next
    int m_labelWidth = 0;   ///< as the owner wants it
    int m_longestLabel = 0; ///< in pixels
};
