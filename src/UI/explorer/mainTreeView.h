#pragma once

#include "Application/configTree/explorerRecords.h"

#include <wx/stopwatch.h>
#include <wx/timer.h>
#include <wx/treectrl.h>

#include <set>
#include <vector>

class WindowOpener;
struct ExplorerView;

/// What the explorer asks of the frame around it.
class ExplorerHost {
public:
    /// What is typed takes the former text's place.
    virtual void focusSearchBox(const wxString& typed) = 0;
    /// The user opens a window: an explorer that hides itself makes room.
    virtual void showExplorerPanel(bool show) = 0;
    /// The selection has come to rest.
    virtual void showHelpOfSelection() = 0;

protected:
    ~ExplorerHost() = default;
};

/// The tree on the left, from which the user opens everything: settings and tables as the ECU's definition
/// has them, windows with live data, and a gauge for every live channel.
///
/// It shows all entries, or what a search finds with the best match selected. Branches that the user has
/// opened stay open through searches and changes of the definitions.
class eMainTreeView : public wxTreeCtrl {
public:
    eMainTreeView(wxWindow* parent, ExplorerHost& host, WindowOpener& opener);

    /// Takes the colours of the scheme in force.
    void applyColourScheme();

    /// Takes all entries anew, after the definitions or the available strategies changed.
    void build();

    /// Whether the settings are there. They are not while a connected ECU keeps its values to itself.
    void showConfiguration(bool show);

    /// Shows what a search for this text finds, or everything without one. When it finds nothing, a line says
    /// so.
    void filterByText(const wxString& text);
    /// Brings the selected entry's window to the front. A branch unfolds.
    void openSelected();

    /// The user may have named user functions.
    void refreshFunctionLabels();

    void collapseAll();

    /// Null while nothing is selected.
    const ExplorerRecord* selectedEntry() const;

private:
    struct Entry {
        int image = 0;       ///< its icon's number
        wxTreeItemId item{}; ///< none while the entry is not shown
    };

    void takeIcons();
    void show(const ExplorerView& view);
    void select(int record);
    int recordOf(const wxTreeItemId& item) const;
    /// The whole label of an item that the explorer is too narrow for.
    wxString hintOf(const wxTreeItemId& item) const;
    /// The entries below one that are shown. They stand right behind it.
    std::vector<int> shownBelow(int record) const;

    /// `show` brings the window of an entry that has one.
    void open(int record, void (WindowOpener::*show)(const WindowSubject&));
    void openAll(int record);
    void putAllAway(int record);
    void showMenu(int record);
    void onBranch(wxTreeEvent& event, bool isOpen);
    void onKey(wxKeyEvent& event);

    ExplorerHost& m_host;
    WindowOpener& m_opener;
    ExplorerRecords m_records;
    std::vector<Entry> m_entries;      ///< one for each record
    std::set<wxString> m_openBranches; ///< paths of those that the user opened
    wxString m_searchText;
    wxTimer m_helpTimer{this};
    wxString m_marker; ///< the letter that has just set one: a search begins with it when another one follows
    wxStopWatch m_sinceMarker;
    bool m_showsConfiguration = true;
    bool m_isFilling = false;
};
