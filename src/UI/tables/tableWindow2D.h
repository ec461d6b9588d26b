#pragma once

#include "UI/tables/tableChild.h"

class eGraph2D;

/// The child window of a table with one row: its curve, and the grid below it.
class eChildTable2D : public TableChild {
public:
    eChildTable2D(MdiArea& area, const eParamBlock& node, eMemoryMapTblEntry& table);

    void getState(eChildState& state) override;
    void setState(const eChildState& state) override;
    void fitToContents() override;
    void onActivate(bool active) override;
    bool Destroy() override;

private:
    void refreshGraph() override;
    void enableEditing(bool enabled) override;

    eGraph2D* m_graph;
};
