#pragma once

#include "Application/autotune/resultTable.h"
#include "UI/tables/tableWindow3D.h"

#include <memory>

/// Shows what autotune has made of a log, in one view at a time. Nothing in it can be edited; its commands
/// apply the selected proposals to the VE table.
class eChildTable3DAutoTune : public eChildTable3D {
public:
    eChildTable3DAutoTune(MdiArea& area, std::unique_ptr<ResultTable> results);

    void rebuild() override;
    void onActivate(bool active) override;
    bool Destroy() override;

private:
    void tableChanged() override;
    void showView(const ResultView& view);

    std::unique_ptr<ResultTable> m_results;
    const ResultView* m_shown = resultViews;
};
