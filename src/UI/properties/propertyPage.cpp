/*
 * Shows a list of described rows in a property grid and carries the user's edits back to their
 * owner. refresh asks the description function for the rows, then either updates the properties in
 * place or builds the grid anew. Row numbers index both m_rows and the grid's properties, so the
 * two must change together. An edit does not store at once: it is queued by later, carried out by
 * runChanges after the present event, and followed by a refresh. Keys arrive in onKey before the
 * editor sees them and go on to enter, which leaves the row or changes it through press; typed
 * characters come through onCharacter.
 */
#include "UI/properties/propertyPage.h"

#include "Application/entry/entryKeys.h"
#include "Foundation/settings/appSettings.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/properties/propertyGrid.h"
#include "UI/properties/propertyKinds.h"

#include <wx/clipbrd.h>
#include <wx/wupdlock.h>

#include <gtk/gtk.h>

#include <algorithm>
#include <optional>

namespace {

constexpr int narrowestValue = 60; ///< the right column, at 96 DPI
constexpr Rgb darkSchemeText{240, 240, 240}, darkSchemeDisabledText{120, 120, 120},
    darkSchemeLines{64, 64, 64};

/// A row without a value: its text runs across the page.
bool isTitle(const ePropertyItem& item) {
    return std::holds_alternative<CategoryTitle>(item.value) || std::holds_alternative<Note>(item.value);
}

/// In the light scheme rows are tinted by their ground, in the dark one by their text.
Rgb groundColour(const ePropertyItem& item) {
    const eAppSettings& settings = appSettings();
    if (item.conflict) return rgbOf(Colours::alert);
    const bool tinted = !settings.darkModeActive && settings.colourScheme() != plainColourScheme;
    return tinted ? item.tint : settings.backgroundColour();
}

Rgb textColour(const ePropertyItem& item) {
    const eAppSettings& settings = appSettings();
    // The order decides: a conflict outranks a note, and a note outranks the scheme. In the dark
    // scheme a row without a tint gets the scheme's own colour, as Tints::none would be no colour
    // to write with.
    if (item.conflict) return rgbOf(Colours::alertText);
    if (std::holds_alternative<Note>(item.value)) return rgbOf(Colours::faintText);
    if (!settings.darkModeActive) return settings.foregroundColour();
    if (settings.colourScheme() == plainColourScheme) return Colours::plainText;
    return item.tint == Tints::none ? settings.schemeColour(1) : item.tint;
}

/// The window looks for a menu's key only when nobody has taken it.
void runMenuKey(const wxWindow& window) {
    // GTK hands out a copy of the event, or null outside of one. The copy belongs to this function
    // and has to be freed on each way out.
    GdkEvent* const key = gtk_get_current_event();
    if (!key) return;
    if (key->type == GDK_KEY_PRESS)
        gtk_window_activate_key(GTK_WINDOW(gtk_widget_get_toplevel(window.GetHandle())), &key->key);
    gdk_event_free(key);
}

} // namespace

// The grid must exist before the colours are applied to it. No rows are described yet: m_rows
// stays empty until the first refresh.
PropertyPage::PropertyPage(wxWindow* parent, Description rows)
    : wxPanel(parent), m_describe(std::move(rows)), m_grid(new PropertyGrid(this)) {
    applyColourScheme();
    Bind(wxEVT_SIZE, [this](wxSizeEvent&) { place(); });
    m_grid->Bind(wxEVT_SET_FOCUS, [this](wxFocusEvent& event) {
        event.Skip();
        // Focus that only moves within the page changes nothing. The selection waits until the
        // focus event is over.
        if (!IsDescendant(event.GetWindow())) CallAfter(&PropertyPage::offerFirstRow);
    });
    m_grid->Bind(wxEVT_CHAR_HOOK, &PropertyPage::onKey, this);
    m_grid->Bind(wxEVT_CHAR, &PropertyPage::onCharacter, this);
    // With nothing selected, the toolkit would take any key as a wish for the first row.
    m_grid->Bind(wxEVT_KEY_DOWN, [this](wxKeyEvent& event) {
        // Without a selected row the event ends here, and its key is offered to the menus instead.
        // Plain characters also bring up the notice when no row, or only a title, could take them.
        const auto row = m_grid->selectedRow();
        event.Skip(row.has_value());
        if (!row) runMenuKey(*m_grid);
        const bool isText = !event.HasModifiers() && wxIsprint(event.GetUnicodeKey());
        if (isText && (!row || isTitle(m_rows[*row]))) m_grid->sayNothingIsSelected();
    });
    m_grid->Bind(wxEVT_COMBOBOX_CLOSEUP, [this](wxCommandEvent& event) {
        event.Skip();
        // refresh does nothing while a list is open, so this call catches up on what was missed
        // meanwhile.
        CallAfter([this] { CallAfter(&PropertyPage::refresh); }); // the chosen value follows the closing
    });
    m_grid->Bind(wxEVT_PG_CHANGED, [this](wxPropertyGridEvent& event) {
        const auto row = m_grid->rowOf(event.GetProperty());
        if (!row) return;
        m_grid->takeNoticeAway();
        // Row and value are copied into the change. By the time it runs, m_rows may hold other
        // rows, and the property may be gone.
        later([this, item = m_rows[*row], value = event.GetValue()] {
            if (m_editable)
                storeProperty(item, value);
            else
                dressAll(); // the row was left on only for this edit
        });
    });
    m_grid->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) {
        const auto row = m_grid->selectedRow();
        if (row) openDialog(m_rows[*row], "");
    });
}

// Brings the page up to date with its description. It may be called at any time, as it puts itself
// off while changes wait or a list is open.
void PropertyPage::refresh() {
    // Once the user's change is stored, or the list he has open is closed, this is called again.
    if (!m_changes.empty() || m_grid->isDroppedDown()) return;

    // Remembered by label and read before the swap, since the selected number belongs to the old
    // rows.
    const wxString selected = selectedRow();
    PropertyRows rows = m_describe();
    const bool sameRows = std::ranges::equal(rows, m_rows, haveSameShape);
    // After the swap the local list holds the previous rows, which update needs for its
    // comparison. Equal shapes imply equal counts, so one index serves both lists.
    m_rows.swap(rows);
    if (!sameRows) {
        build(selected);
    } else {
        for (std::size_t row = 0; row < m_rows.size(); ++row)
            update(row, rows[row]);
        m_grid->updateTextEditor();
    }
    m_grid->renewHint();
}

void PropertyPage::build(const wxString& selected) {
    // Focus, typed text and scroll position are read first, because clearing the grid takes the
    // editor with it.
    const bool wasFocused = m_grid->isEditing();
    const std::optional<wxString> typed = m_grid->typedText();
    const wxPoint view = m_grid->GetViewStart();
    // The typed text is already kept. Marked as unmodified, it is not committed by the toolkit
    // when the selection goes.
    m_grid->EditorsValueWasNotModified();
    {
        const wxWindowUpdateLocker still(m_grid);
        m_grid->Clear();
        for (const ePropertyItem& item : m_rows)
            m_grid->add(item);
        dressAll();
    }
    // Titles do not count, as their text runs across both columns.
    m_longestLabel = 0;
    for (const ePropertyItem& item : m_rows)
        if (!isTitle(item)) m_longestLabel = std::max(m_longestLabel, widthOf(item.label));
    place();
    m_grid->Scroll(view);
    selectRow(selected);
    if (wasFocused) m_grid->edit(typed);
    // The preferred size depends on the rows, so the one the toolkit has cached no longer holds.
    InvalidateBestSize();
    if (onRowsChanged) onRowsChanged();
}

// Changes only what differs from the previous description, so an unchanged row costs no
// repainting.
void PropertyPage::update(std::size_t row, const ePropertyItem& before) {
    const ePropertyItem& now = m_rows[row];
    wxPGProperty* property = m_grid->property(row);
    const bool sameLook = now.tint == before.tint && now.hint == before.hint &&
                          now.enabled == before.enabled && now.conflict == before.conflict;
    const wxVariant value = propertyValue(now);
    const bool sameValue = property->GetValue() == value;
    if (sameLook && sameValue) return;

    if (!sameLook) dress(row);
    if (!sameValue) {
        // The flags of 0 leave out the toolkit's default of refreshing the editor, which would
        // overwrite what the user is typing. The next line refreshes it only if it has no text
        // control.
        property->SetValue(value, nullptr, 0);
        if (m_grid->GetSelection() == property && !m_grid->GetEditorTextCtrl()) m_grid->RefreshEditor();
    }
    m_grid->repaint(row);
}

void PropertyPage::dress(std::size_t row) {
    const ePropertyItem& item = m_rows[row];
    wxPGProperty* property = m_grid->property(row);
    property->SetHelpString(item.hint);
    if (std::holds_alternative<CategoryTitle>(item.value)) return; // would switch all its rows
    // A number that is being typed waits: the link may be back in a moment.
    const bool isTyped = m_grid->selectedRow() == row && hasTypedValue();
    const bool isEditable = item.enabled && (m_editable || isTyped);
    m_grid->EnableProperty(property, isEditable);
    property->SetTextColour(isEditable ? colourOf(textColour(item)) : m_grid->GetCellDisabledTextColour(),
                            wxPG_DONT_RECURSE);
    property->SetBackgroundColour(colourOf(groundColour(item)), wxPG_DONT_RECURSE);
    // A note is a category for the toolkit, whose caption font would make it look like a title.
    // The grid's ordinary font sets it apart.
    if (std::holds_alternative<Note>(item.value)) property->GetOrCreateCell(0).SetFont(m_grid->GetFont());
}

void PropertyPage::dressAll() {
    for (std::size_t row = 0; row < m_rows.size(); ++row)
        dress(row);
}

void PropertyPage::applyColourScheme() {
    const wxColour ground = colourOf(Colours::ground);
    SetBackgroundColour(ground);
    m_grid->SetEmptySpaceColour(ground);
    m_grid->SetCellBackgroundColour(ground);
    if (isDarkScheme()) {
        m_grid->SetCellTextColour(colourOf(darkSchemeText));
        m_grid->SetCellDisabledTextColour(colourOf(darkSchemeDisabledText));
        m_grid->SetSelectionTextColour(colourOf(Colours::selectedText));
        m_grid->SetCaptionBackgroundColour(colourOf(darkSchemeLines));
        m_grid->SetCaptionTextColour(colourOf(darkSchemeText));
        m_grid->SetLineColour(colourOf(darkSchemeLines));
    } else {
        m_grid->SetCaptionTextColour(*wxBLACK);
    }
    m_grid->SetSelectionBackgroundColour(colourOf(Colours::selection));
    // Rows take the disabled colour from the grid, so they are dressed after its colours are set.
    dressAll();
    m_grid->Refresh();
}

void PropertyPage::setEditable(bool editable) {
    // Nothing is done when the state stays the same. The exchange stores the new one before
    // dressAll reads it.
    if (std::exchange(m_editable, editable) == editable) return;
    dressAll();
    m_grid->Refresh(); // the toolkit repaints a row before it has its colours
}

// The width is in units at 96 DPI. With 0 or less, the longest label decides.
void PropertyPage::setLabelWidth(int units) {
    m_labelWidth = units;
    place();
}

void PropertyPage::place() {
    const wxSize size = GetClientSize();
    // With a scale of 1, a page 300 wide and a longest label of 260, the labels get 240 and the
    // values keep their 60. On a page 400 wide the labels get their full 260.
    const int labels =
        m_labelWidth > 0 ? scaled(m_labelWidth) : std::min(m_longestLabel, size.x - scaled(narrowestValue));
    // Nor may the values' column be narrower than an editor's arrows in between.
    m_grid->SetSplitterPosition(std::min(labels, m_grid->GetSplitterPosition()));
    // By now the splitter stands at the smaller of its old and new positions. It may move to the
    // right only after the grid has its new width.
    m_grid->SetSize(size);
    m_grid->SetSplitterPosition(labels);
}

int PropertyPage::widthOf(const wxString& text) const {
    // The 12 units are room around the text, so that it does not touch the edges of its column.
    return m_grid->GetTextExtent(text).x + scaled(12);
}

wxSize PropertyPage::DoGetBestClientSize() const {
    int longestValue = scaled(narrowestValue);
    for (const ePropertyItem& item : m_rows)
        for (const wxString& text : widestTexts(item))
            longestValue = std::max(longestValue, widthOf(text));
    // The arrows are allowed one and a half row heights: 30 pixels for rows of 20. The height
    // counts titles too, as they take up a row each.
    const int rowHeight = m_grid->GetRowHeight(), arrows = rowHeight * 3 / 2;
    return {m_longestLabel + longestValue + arrows, static_cast<int>(m_rows.size()) * rowHeight};
}

wxString PropertyPage::selectedRow() const {
    const auto row = m_grid->selectedRow();
    return row ? m_rows[*row].label : wxString();
}

void PropertyPage::selectRow(const wxString& label) {
    // The first row with this label is taken if several share it. A label that is no longer there
    // leaves the selection alone.
    const auto row = std::ranges::find(m_rows, label, &ePropertyItem::label);
    if (row != m_rows.end()) m_grid->SelectProperty(m_grid->property(row - m_rows.begin()));
}

/// The keyboard has a row to begin with.
void PropertyPage::offerFirstRow() {
    const auto row = std::ranges::find_if_not(m_rows, isTitle);
    // A page that was left through selectNothing does not take a selection back merely because it
    // gets the focus.
    if (!m_isLeft && !m_grid->GetSelection() && row != m_rows.end()) selectRow(row->label);
}

bool PropertyPage::hasTypedValue() const {
    return m_grid->typedText().has_value();
}

// The flag is lowered first, so that only what happens during this commit counts. It is read after
// storeEdit, which has run the queued changes by then.
bool PropertyPage::commitEdit() {
    wasTurnedDown = false;
    return storeEdit() && !wasTurnedDown;
}

bool PropertyPage::storeEdit() {
    // An open list is closed and waiting changes are stored first. refresh would do nothing while
    // either remains.
    if (m_grid->isDroppedDown()) m_grid->foldUp();
    runChanges();
    // A text already known to be refused is not committed again. A successful commit raises the
    // grid's change event, which only queues the new value.
    const bool isStored = m_grid->refusal().empty() && m_grid->CommitChangesFromEditor();
    // The row stays selected and visible with the focus in its editor, so the user can correct the
    // text where it stands.
    if (!isStored) {
        m_grid->EnsureVisible(m_grid->GetSelection());
        m_grid->GetEditorControl()->SetFocus();
        m_grid->explainRefusal();
    }
    // Stores what the commit has just queued, so that the caller finds it stored on return and
    // need not wait for the next event.
    runChanges();
    m_grid->highlight();
    return isStored;
}

bool PropertyPage::isRefused() const {
    return m_grid->isRefused();
}

void PropertyPage::cancelEdit() {
    if (hasTypedValue()) m_grid->cancelEdit();
}

void PropertyPage::selectNothing() {
    if (m_grid->isDroppedDown()) m_grid->foldUp();
    // The typed text has to go before the selection does, as the toolkit commits an open editor
    // when its row is deselected.
    cancelEdit();
    // Queued changes are dropped and not stored. A runChanges still to come finds the list empty
    // and returns.
    m_changes.clear();
    m_isLeft = true;
    m_grid->ClearSelection();
}

// Clears directly, without the queue, and refreshes once at the end.
void PropertyPage::clearAll() {
    for (const ePropertyItem& item : m_rows)
        if (const auto* text = std::get_if<TextValue>(&item.value); text && text->clear) text->clear();
    refresh();
}

// Puts a change off until the present event is over. It may lead to a rebuild, which would delete
// the property whose event is still being handled.
void PropertyPage::later(std::function<void()> change) {
    m_changes.push_back(std::move(change));
    CallAfter(&PropertyPage::runChanges);
}

void PropertyPage::runChanges() {
    if (m_changes.empty()) return;
    // The list is emptied before the changes run, so one that queues another does not alter the
    // list being walked. Of two queued changes the first call runs both, and the second finds
    // nothing.
    for (const auto& change : std::exchange(m_changes, {}))
        change();
    refresh();
}

void PropertyPage::openDialog(const ePropertyItem& item, const wxString& typed) {
    const auto* text = std::get_if<TextValue>(&item.value);
    if (!text || !text->open) return;
    // The function is copied, because the item may refer to a row that is replaced before the
    // dialog opens.
    later([this, open = text->open, typed] {
        open(typed);
        m_grid->SetFocus(); // its button goes when there are other rows now
    });
}

void PropertyPage::onKey(wxKeyEvent& event) {
    m_grid->hush();
    if (m_word.goesOnWith(event)) return;
    const int key = event.GetKeyCode() == WXK_NUMPAD_ENTER ? WXK_RETURN : event.GetKeyCode();
    // Alt+Down opens a list or dialog as F4 does, and goes no further whether or not the row has
    // one. Shift alone is no modifier to HasModifiers, so Shift+Tab still reaches enter. Keys that
    // nobody here takes are skipped on to the editor.
    if (event.GetModifiers() == wxMOD_ALT && key == WXK_DOWN)
        press(WXK_F4);
    else
        event.Skip(!(event.HasModifiers() ? takeBack(event) || paste(event) : enter(key, event.ShiftDown())));
}

/// While the user types, Ctrl+Z and Ctrl+Y are meant for that, and not for an earlier edit.
bool PropertyPage::takeBack(const wxKeyEvent& event) {
    const int key = event.GetKeyCode();
    if (event.GetModifiers() != wxMOD_CONTROL || (key != 'Z' && key != 'Y') || !hasTypedValue()) return false;
    // Drops the whole typed text at once, not its last character. Ctrl+Y is taken as well but
    // changes nothing, so it cannot redo an earlier edit.
    if (key == 'Z') m_grid->cancelEdit();
    return true;
}

/// What is pasted on a highlighted value replaces it, as a typed character does. In an editor the toolkit
/// pastes.
bool PropertyPage::paste(const wxKeyEvent& event) {
    const auto row = m_grid->selectedRow();
    const bool isPaste = event.GetModifiers() == wxMOD_CONTROL && event.GetKeyCode() == 'V';
    if (!isPaste || !row || m_grid->isEditing() || !m_editable || !m_rows[*row].enabled) return false;
    wxTextDataObject text;
    // The locker keeps the clipboard open for the length of this statement. A clipboard that
    // cannot be opened, or holds no text, leaves the key to others.
    if (const wxClipboardLocker clipboard; !clipboard || !wxTheClipboard->GetData(text)) return false;
    // Only the first line is used: from 12, CR, LF, 34 the first cut leaves 12 and CR, the second
    // 12.
    const wxString line = text.GetText().BeforeFirst('\n').BeforeFirst('\r');
    return !line.empty() && replace(m_rows[*row], line);
}

/// Puts what the user begins to write in the place of a row's value.
bool PropertyPage::replace(const ePropertyItem& item, const wxString& text) {
    // A text that cannot be typed into hands the characters to its dialog; other texts and numbers
    // begin an edit with them. For the remaining kinds false lets the key go on.
    const auto* present = std::get_if<TextValue>(&item.value);
    if (present && !present->store)
        openDialog(item, text);
    else if (present || std::holds_alternative<NumberValue>(item.value))
        m_grid->edit(text);
    else
        return false;
    return true;
}

bool PropertyPage::enter(int key, bool isShiftDown) {
    if (m_grid->isDroppedDown()) {
        if (key == WXK_ESCAPE) m_grid->foldUp();
        const bool isArrow = key == WXK_UP || key == WXK_DOWN;
        // In an open list Escape closes it without choosing, and most other keys are left to the
        // list. Tab chooses the entry and then moves on below, as do Up and Down once an entry has
        // been typed.
        if (key != WXK_TAB && !(isArrow && m_grid->isEntryTyped())) return key == WXK_ESCAPE;
        m_grid->choose();
    }
    switch (meaningOf(key, m_grid->isEditing() ? EntryState::opened : EntryState::resting)) {
    case EntryKey::storeAndMove:
    case EntryKey::move:
        // Tab goes forward unless Shift is held. Of the other keys only Down and Right go forward.
        return leave(key, key == WXK_TAB ? !isShiftDown : key == WXK_DOWN || key == WXK_RIGHT);
    case EntryKey::cancel:
        if (onAccept && !hasTypedValue()) return false; // the dialog closes
        m_grid->cancelEdit();
        return true;
    case EntryKey::store:
    case EntryKey::other:
        break;
    }
    // In a dialog, Return first stores a typed value and stays; only with nothing typed does it
    // accept the dialog. Otherwise press decides what Return does on this kind of row.
    if (key == WXK_RETURN && hasTypedValue())
        storeEdit();
    else if (key == WXK_RETURN && onAccept)
        onAccept();
    else
        return press(key);
    return true;
}

/// Goes on from a row, also from a refused number: the next one is not meant for that row. Behind the last
/// row nothing is selected, or the next number would take the place of the one just typed. In a dialog a
/// refused one stays there, as OK comes next.
bool PropertyPage::leave(int key, bool forward) {
    // Asked before storing, since afterwards the text no longer counts as typed.
    const bool isTyped = hasTypedValue();
    if (!storeEdit()) {
        if (onAccept && !rowBeside(forward)) return true;
        m_grid->dropRefused();
    }
    // Looked up only after storing, because the stored value may have led to other rows.
    if (const auto row = rowBeside(forward)) {
        m_grid->SelectProperty(m_grid->property(*row));
        m_grid->SetFocus(); // a question about the value has taken it along
        return true;
    }
    // At either end of a dialog the focus moves on to its neighbouring controls. Elsewhere a typed
    // value leaves the grid without a selection, while an untyped Tab goes on to the toolkit and
    // an arrow stops here.
    if (onAccept && (forward || key == WXK_TAB))
        Navigate(forward ? wxNavigationKeyEvent::IsForward : wxNavigationKeyEvent::IsBackward);
    else if (isTyped)
        m_isLeft = false, m_grid->ClearSelection();
    else
        return key != WXK_TAB;
    return true;
}

/// With nothing selected, keys go on from behind the last row, or anew from the first one.
std::optional<std::size_t> PropertyPage::rowBeside(bool forward) const {
    const int rows = static_cast<int>(m_rows.size());
    const auto selected = m_grid->selectedRow();
    // With 5 rows and none selected, a page left through selectNothing starts at -1, so forward
    // gives row 0. Otherwise it starts at 5: backward gives row 4, and forward finds nothing.
    int row = selected ? static_cast<int>(*selected) : m_isLeft ? -1 : rows;
    do
        row += forward ? 1 : -1;
    while (row >= 0 && row < rows && (isTitle(m_rows[row]) || (m_editable && !m_rows[row].enabled)));
    // Titles have been passed over, and disabled rows too while the page is editable. On a page
    // that is not, keys still visit them, so that its values can be read.
    if (row < 0 || row >= rows) return std::nullopt;
    return row;
}

/// Keys that change the selected row's value, or begin to.
bool PropertyPage::press(int key) {
    const auto row = m_grid->selectedRow();
    if (!row) return false;
    const ePropertyItem& item = m_rows[*row];
    if (!item.enabled || !m_editable) return false;
    const auto* state = std::get_if<SwitchValue>(&item.value);
    const auto* text = std::get_if<TextValue>(&item.value);

    // F4 opens the dialog of any text that has one. Return does so only where nothing can be
    // typed, as elsewhere it begins an edit.
    if (text && text->open && (key == WXK_F4 || (key == WXK_RETURN && !text->store))) {
        openDialog(item, "");
    } else if (text && (text->store || text->clear) && (key == WXK_DELETE || key == WXK_BACK)) {
        // Inside an editor, Delete and Backspace belong to the text. Outside, they begin an empty
        // edit if the row can store one, and otherwise queue its clear function.
        if (m_grid->isEditing()) return false;
        text->store ? m_grid->edit(wxString()) : later(text->clear);
    } else if (state) { // Return changes nothing that he has not changed
        if (key != WXK_SPACE) return key == WXK_RETURN;
        // The new state is worked out now and kept with the change, so a refresh in between cannot
        // turn it round.
        later([store = state->store, on = !state->value] { store(on); });
    } else if (std::holds_alternative<ChoiceValue>(item.value)) {
        if (key != WXK_RETURN && key != WXK_SPACE && key != WXK_F4) return false;
        m_grid->dropDown();
    } else {
        if (key != WXK_RETURN || m_grid->isEditing()) return false;
        // No text is passed, so the present value is edited. The empty string passed for Delete is
        // a text of its own and replaces it.
        m_grid->edit(std::nullopt);
    }
    return true;
}

// Tells whether letters mean something on the selected row: texts that can be typed or have a
// dialog, and choices, whose entries are searched by them.
bool PropertyPage::takesLetters() const {
    const auto row = m_grid->selectedRow();
    if (!row || !m_editable || !m_rows[*row].enabled) return false;
    const auto* text = std::get_if<TextValue>(&m_rows[*row].value);
    return text ? text->store || text->open : std::holds_alternative<ChoiceValue>(m_rows[*row].value);
}

/// A character typed on a row that is not being edited replaces its value.
void PropertyPage::onCharacter(wxKeyEvent& event) {
    const auto row = m_grid->selectedRow();
    const wxUniChar typed = event.GetUnicodeKey();
    event.Skip();
    if (!row || !m_editable || !m_rows[*row].enabled || event.HasModifiers() || !wxIsprint(typed)) return;
    const ePropertyItem& item = m_rows[*row];
    const auto* number = std::get_if<NumberValue>(&item.value);
    const bool isDigit = number && beginsNumber(typed, number->rules);
    // A letter that the row has no use for counts as stray. An A is a digit on a hexadecimal
    // number, but stray on a decimal one.
    m_word.isStray = wxIsalpha(typed) && !isDigit && !takesLetters();
    // A choice looks the character up in its list. A number is replaced only by a character that
    // can begin one, and replace itself turns down the kinds that take no text.
    if (std::holds_alternative<ChoiceValue>(item.value))
        m_grid->findInList(event);
    else if (!number || isDigit)
        replace(item, typed);
}
