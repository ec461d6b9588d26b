#pragma once

#include "UI/childWindows/childFrame.h"
#include "UI/tables/editedTable.h"

class NoticeLine;
class eTable3D;
class eThinTableSplitter;

/// The child window of a table over two axes: its cells as a grid, as a 3D graph, or both.
class eChildTable3D : public eChildFrame, private TableWindow {
public:
    eChildTable3D(MdiArea& area, const eParamBlock& node);

    /// What the window shows, by the number that layout files hold.
    enum class View { table, graph, sideBySide, stacked };

    void getState(eChildState& state) override;
    void setState(const eChildState& state) override;
    void rebuild() override;
    void update() override;
    /// The user watches the engine in the active window.
    bool needsFastUpdate() const override { return isActive(); }
    void fitToContents() override;
    void onActivate(bool active) override;

protected:
    void enableEditing(bool enabled) override;

private:
    void buildToolBar();
    void toggleLocks();

    void show(View view);
    void arrange(View view);
    void setPaneSize(const wxSize& size);
    void refreshViews();

    void tableChanged() override;
    void tableEdited(const Result<void>& outcome) override;

    EditedTable m_table;
    View m_view = View::sideBySide;
    eThinTableSplitter* m_splitter;
    eTable3D* m_grid;
    wxWindow* m_graph;
    NoticeLine* m_notice;
    int m_seenCursorFrame = -1;
};
