/*
 * Fills the control from two parallel lists: `m_records` holds what can be shown, `m_entries` the
 * icon number and the present item of the record at the same index. `build` renews both lists,
 * while a search only runs `show` again, which throws all items away and adds those of the view.
 * Items lead back to their record through `RecordIndex`. Indices hold only until the next `build`,
 * so whatever must outlast it, the selection and the open branches, is kept as a path. Activated
 * entries go on to the `WindowOpener`, and a selection that has come to rest goes to the host.
 */
#include "UI/explorer/mainTreeView.h"
#include "Foundation/settings/colourSchemes.h"

#include "Application/configTree/configTree.h"
#include "Application/configTree/explorerSearch.h"
#include "Application/configTree/windowTitles.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "Application/userLogic/userFunctions.h"
#include "Foundation/shortcuts/shortcutTable.h"
#include "Foundation/texts/textNames.h"
#include "UI/explorer/windowOpener.h"
#include "UI/framework/colours.h"
#include "UI/framework/iconStore.h"
#include "UI/framework/popupMenu.h"

#include <wx/scopeguard.h>

#include <algorithm>

namespace {

/// Milliseconds that an entry stays selected before its help shows: a held arrow key renders no pages.
constexpr int helpDelay = 70;

/// Leads from an item of the control to its record.
struct RecordIndex : wxTreeItemData {
    explicit RecordIndex(int record) : record(record) {}
    const int record;
};

/// Not the configuration itself: it opens and closes a branch.
bool isBranch(const ExplorerRecord& record) {
    // A record may come without a node, so the pointer is tested before the group question.
    return record.kind == ExplorerRecord::Kind::heading || (record.node && record.node->isGroup());
}

} // namespace

eMainTreeView::eMainTreeView(wxWindow* parent, ExplorerHost& host, WindowOpener& opener)
    : wxTreeCtrl(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                 wxTR_HAS_BUTTONS | wxTR_NO_LINES | wxTR_LINES_AT_ROOT | wxTR_TWIST_BUTTONS | wxTR_HIDE_ROOT |
                     wxTR_FULL_ROW_HIGHLIGHT | wxBORDER_NONE),
      m_host(host), m_opener(opener) {
    applyColourScheme();

    Bind(wxEVT_TREE_ITEM_ACTIVATED,
         [this](wxTreeEvent& event) { open(recordOf(event.GetItem()), &WindowOpener::open); });
    Bind(wxEVT_TREE_ITEM_EXPANDED, [this](wxTreeEvent& event) { onBranch(event, true); });
    Bind(wxEVT_TREE_ITEM_COLLAPSED, [this](wxTreeEvent& event) { onBranch(event, false); });
    Bind(wxEVT_TREE_ITEM_MENU, [this](wxTreeEvent& event) { showMenu(recordOf(event.GetItem())); });
    Bind(wxEVT_TREE_ITEM_GETTOOLTIP,
         [this](wxTreeEvent& event) { event.SetToolTip(hintOf(event.GetItem())); });
    // Each change of the selection starts the one-shot timer anew, so help shows only for the
    // entry on which the user stops.
    Bind(wxEVT_TREE_SEL_CHANGED, [this](wxTreeEvent&) { m_helpTimer.StartOnce(helpDelay); });
    Bind(
        wxEVT_TIMER, [this](wxTimerEvent&) { m_host.showHelpOfSelection(); }, m_helpTimer.GetId());
    Bind(wxEVT_CHAR, &eMainTreeView::onKey, this);
}

void eMainTreeView::applyColourScheme() {
    const bool isGreen = isDarkScheme() && appSettings().colourScheme() == plainColourScheme;
    SetBackgroundColour(colourOf(Colours::ground));
    SetForegroundColour(isGreen ? *wxGREEN : colourOf(Colours::text));
}

void eMainTreeView::build() {
    // The path must be read before the records are rebuilt, because the same index may mean
    // another entry afterwards.
    const int selected = recordOf(GetFocusedItem());
    const wxString selectedPath = selected < 0 ? wxString() : m_records.pathOf(selected);

    m_records.build(configTree(), liveLogMap(), m_showsConfiguration);
    m_records.refreshFunctionLabels(eUserFunctions(mainMemoryMap()));
    takeIcons();

    ExplorerView view = searchExplorer(m_records, m_searchText);
    // Looks only among the entries that the search shows. If the former one is no longer there,
    // the selection that the search has made stands, and its help is shown.
    const auto again = std::ranges::find_if(
        view.shown, [&](int record) { return m_records.pathOf(record) == selectedPath; });
    const bool staysSelected = again != view.shown.end();
    if (staysSelected) view.selected = *again;
    // Must be read before `show`, whose selection starts the timer itself. If the timer was
    // running already, the user has just moved here and still waits for that help.
    const bool showsHelp = !staysSelected || m_helpTimer.IsRunning();
    show(view);
    if (!showsHelp) m_helpTimer.Stop(); // the user may be reading another page
}

void eMainTreeView::takeIcons() {
    std::vector<wxString> names;
    Images pictures;
    m_entries.clear();
    for (const ExplorerRecord& record : m_records.all()) {
        // The place in `names` is the icon's number in the image list, so equal icons share one
        // picture. An unknown icon gets the present size of the list, which is where it is
        // appended just below: icons a, b, a give the numbers 0, 1, 0.
        const auto known = std::ranges::find(names, record.icon);
        m_entries.push_back({.image = static_cast<int>(known - names.begin())});
        if (known != names.end()) continue;
        names.push_back(record.icon);
        pictures.push_back(iconStore().getBitmap(record.icon));
    }
    SetImages(pictures);
}

void eMainTreeView::show(const ExplorerView& view) {
    // `show` expands branches itself, and `onBranch` must not take that for the user's doing.
    // Otherwise each branch that a search unfolds would stay open after the search. The guard
    // resets the flag on every way out.
    m_isFilling = true;
    wxON_BLOCK_EXIT_SET(m_isFilling, false);

    Freeze();
    DeleteAllItems();
    // The items are gone with `DeleteAllItems`. An entry that this view leaves out must not keep a
    // stale one, since a valid item is the sign that an entry is shown.
    for (Entry& entry : m_entries)
        entry.item.Unset();
    const wxTreeItemId root = AddRoot("Configuration");
    // This line carries no `RecordIndex`, so `recordOf` gives -1 for it and it can be neither
    // opened nor asked for a menu.
    if (view.shown.empty() && !m_searchText.empty()) AppendItem(root, localizedText(Text::nothingFound));
    for (const int i : view.shown) {
        const ExplorerRecord& record = m_records[i];
        // A parent has to stand before its children in `view.shown`, or its item would not exist
        // yet when they are appended.
        const wxTreeItemId parent = record.parent < 0 ? root : m_entries[record.parent].item;
        // The control takes ownership of the `RecordIndex` and deletes it together with the item.
        m_entries[i].item = AppendItem(parent, record.label, m_entries[i].image, -1, new RecordIndex(i));
        if (record.parent < 0) SetItemBold(m_entries[i].item);
    }
    // Branches are expanded only after all items are in, because one without children does not
    // expand. First come those that the user has opened, then those that the search wants open.
    for (const int i : view.shown)
        if (isBranch(m_records[i]) && m_openBranches.contains(m_records.pathOf(i))) Expand(m_entries[i].item);
    for (const int i : view.expanded)
        Expand(m_entries[i].item);
    Thaw(); // a frozen tree does not know where its items are, and would scroll to none
    if (view.selected >= 0) select(view.selected);
}

void eMainTreeView::select(int record) {
    const wxTreeItemId& item = m_entries[record].item;
    SelectItem(item);
    // `EnsureVisible` may also scroll sideways to a long label. The column is put back, so that
    // only the vertical position changes.
    const int column = GetScrollPos(wxHORIZONTAL);
    EnsureVisible(item);
    Scroll(column, wxDefaultCoord);
}

void eMainTreeView::showConfiguration(bool show) {
    // Rebuilds only when the value really changes, as a rebuild replaces every item.
    if (std::exchange(m_showsConfiguration, show) != show) build();
}

void eMainTreeView::filterByText(const wxString& text) {
    // The text is kept because a later `build` searches with it again.
    m_searchText = text;
    show(searchExplorer(m_records, text));
}

void eMainTreeView::refreshFunctionLabels() {
    // An entry that the search leaves out has no item to rename. Its record has the new label
    // already, and the next `show` takes it from there.
    for (const int record : m_records.refreshFunctionLabels(eUserFunctions(mainMemoryMap())))
        if (m_entries[record].item) SetItemText(m_entries[record].item, m_records[record].label);
}

void eMainTreeView::collapseAll() {
    Scroll(0, 0);
    // The collapse events reach `onBranch` as if the user had closed each branch, so the open
    // branches are forgotten as well.
    CollapseAll();
    SetIndent(GetIndent()); // only this makes the control fit its scroll bars anew
    m_host.showExplorerPanel(true);
    if (IsShown()) SetFocus();
}

const ExplorerRecord* eMainTreeView::selectedEntry() const {
    const int record = recordOf(GetSelection());
    return record < 0 ? nullptr : &m_records[record];
}

int eMainTreeView::recordOf(const wxTreeItemId& item) const {
    // The cast holds because `show` attaches no other kind of data. The hidden root and the line
    // that nothing was found have none and give -1.
    const auto* index = item ? static_cast<const RecordIndex*>(GetItemData(item)) : nullptr;
    return index ? index->record : -1;
}

wxString eMainTreeView::hintOf(const wxTreeItemId& item) const {
    wxRect label;
    // The label counts as whole only if its right edge lies inside the client area. An item
    // without a rectangle gets its full text as a hint.
    const bool isWhole = GetBoundingRect(item, label, true) && label.GetRight() < GetClientSize().x;
    return isWhole ? wxString() : GetItemText(item);
}

std::vector<int> eMainTreeView::shownBelow(int record) const {
    std::vector<int> below;
    // Records stand in tree order, so everything below a record follows it with a parent index no
    // smaller than its own. Take 4 with child 5 and grandchild 6: their parents are 4 and 5. If 7
    // has the parent 0, the loop ends there.
    for (int i = record + 1; i < std::ssize(m_entries) && m_records[i].parent >= record; ++i)
        if (m_entries[i].item) below.push_back(i);
    return below;
}

void eMainTreeView::openSelected() {
    const int record = recordOf(GetSelection());
    // `open` toggles a branch, so one that is already expanded is left alone, or this would close
    // it.
    if (record >= 0 && !IsExpanded(GetSelection())) open(record, &WindowOpener::bringToFront);
}

void eMainTreeView::open(int index, void (WindowOpener::*show)(const WindowSubject&)) {
    if (index < 0) return;
    const ExplorerRecord& record = m_records[index];
    // Past this line a node is no group, on which the casts to `eParamBlock` below rely.
    if (isBranch(record)) return Toggle(m_entries[index].item);

    m_host.showExplorerPanel(false);
    if (record.kind == ExplorerRecord::Kind::mathChannels) {
        // Goes up the window chain as a menu command, so that whoever handles that command opens
        // the window.
        wxCommandEvent command(wxEVT_MENU, Command::mathChannels);
        ProcessWindowEvent(command);
    } else if (!record.node || !m_opener.showDialog(*this, static_cast<const eParamBlock&>(*record.node))) {
        // Reached when there is no node or the node has no dialog. A subject may be missing too,
        // and then nothing opens.
        if (const auto subject = subjectOf(record, mainMemoryMap())) (m_opener.*show)(*subject);
    }
}

void eMainTreeView::openAll(int branch) {
    std::vector<WindowSubject> subjects;
    for (const int i : shownBelow(branch)) {
        // Wizards are left out, so opening a whole branch does not start them.
        if (m_records[i].node && m_records[i].node->kind == eTreeNodeKind::wizard) continue;
        if (const auto subject = subjectOf(m_records[i], mainMemoryMap())) subjects.push_back(*subject);
    }
    m_opener.openAll(subjects);
    // The dialogs come last and one after another, since each stays until the user closes it. The
    // windows are then in place already.
    for (const int i : shownBelow(branch))
        if (m_records[i].function >= 0)
            m_opener.showDialog(*this, static_cast<const eParamBlock&>(*m_records[i].node));
}

void eMainTreeView::putAllAway(int branch) {
    // Goes through the shown entries only: during a search, windows of entries that it does not
    // list stay.
    for (const int i : shownBelow(branch))
        if (const auto subject = subjectOf(m_records[i], mainMemoryMap())) m_opener.putAway(*subject);
}

void eMainTreeView::showMenu(int branch) {
    if (branch < 0 || !isBranch(m_records[branch])) return;
    showPopupMenu(*this, {{"Collapse subitems", [&] { Collapse(m_entries[branch].item); }},
                          {"Collapse all", [&] { collapseAll(); }},
                          {"Open all windows on desktop", [&] { openAll(branch); }},
                          {"Close all windows on desktop", [&] { putAllAway(branch); }}});
}

void eMainTreeView::onBranch(wxTreeEvent& event, bool isOpen) {
    event.Skip();
    if (m_isFilling) return;
    // Stored as a path, which is still good after `build` has numbered the records anew.
    const wxString path = m_records.pathOf(recordOf(event.GetItem()));
    if (isOpen)
        m_openBranches.insert(path);
    else
        m_openBranches.erase(path);
}

/// The toolkit would look for the start of a label, and a blank in what is typed would open it.
void eMainTreeView::onKey(wxKeyEvent& event) {
    constexpr long pause = 2000; // milliseconds
    const wxUniChar typed = event.GetUnicodeKey();
    // Shift does not count as a modifier here, so capitals start a search too, while key
    // combinations with Ctrl or Alt go on to the control.
    const bool isText = !event.HasModifiers() && wxIsalnum(typed);
    const bool isMarker = isText && !liveData().history.empty() &&
                          shortcutTable().matches(KeyFunction::setLogMarker, {wxToupper(event.GetKeyCode())});
    // Taken and cleared with every key, so the letter counts only for the one that follows
    // directly.
    const wxString marker = std::exchange(m_marker, {});
    if (isMarker) {
        m_marker = typed;
        m_sinceMarker.Start();
    } else if (isText) {
        // Say M sets a marker. M and then A within two seconds search for "MA", but A after three
        // seconds searches for "A" alone.
        m_host.focusSearchBox((m_sinceMarker.Time() < pause ? marker : wxString()) + typed);
    } else if (event.GetKeyCode() == WXK_ESCAPE) {
        m_host.focusSearchBox({});
    } else {
        event.Skip();
    }
}
