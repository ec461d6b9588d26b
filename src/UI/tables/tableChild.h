#pragma once

#include "UI/childWindows/childFrame.h"
#include "UI/childWindows/childToolBar.h"
#include "UI/tables/editedTable.h"

#include <wx/eventfilter.h>

class eTable3D;
class eThinTableSplitter;

/// What the child windows of all tables share: the table, its grid in a splitter, and a notice of edits that
/// the ECU did not take, until the next key or click in the window, or of what keeps live autotune from its
/// work. A subclass puts a graph beside the grid, and sets the tools.
class TableChild : public eChildFrame, protected TableWindow, private wxEventFilter {
public:
    ~TableChild() override { wxEvtHandler::RemoveFilter(this); }
    void rebuild() override;
    void update() override;
    /// The user watches the engine in the active window.
    bool needsFastUpdate() const override { return isActive(); }
    void onActivate(bool active) override;

protected:
    /// `table` is the map's table that the node names, or one that stands in for it.
    TableChild(MdiArea& area, const ChildTraits& traits, const eParamBlock& node, eMemoryMapTblEntry& table);

    /// The graph catches up with the table.
    virtual void refreshGraph() = 0;

    void enableEditing(bool enabled) override;
    void tableChanged() override;
    void tableEdited(const Result<void>& outcome) override;

    ChildTool helpTool();

    /// Makes so much room for grid and graph, as far as the desktop shows it at once.
    void setContentSize(const wxSize& size);

    EditedTable m_table;
    eThinTableSplitter* m_splitter;
    eTable3D* m_grid;

private:
    /// Without an ECU the engine's marks move with the log graph's cursor, and with the log. They go with the
    /// engine.
    struct ShownFrame {
        int cursor = -1;
        int frameCount = 0;
        int logGeneration = 0;
        int clock = 0; ///< of the live frames, also beside an opened log
        bool hasValues = false;
        bool operator==(const ShownFrame&) const = default;
    };

    int FilterEvent(wxEvent& event) override;
    void refreshNotice();

    wxString m_failure; ///< of the last edit
    ShownFrame m_shownFrame;
};
