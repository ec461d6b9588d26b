#pragma once

#include "UI/childWindows/childFrame.h"

class QuickTuneView;

/// The window to tune by from the driver's seat: the mixture against its target, and a grid of channels in
/// large figures.
///
/// A right click offers what can be changed at that place; a double click switches between lambda and AFR, or
/// picks a cell's channel. All of it is kept in the options, not on the desktop.
class eQuickTuneDisplay : public eChildFrame {
public:
    explicit eQuickTuneDisplay(MdiArea& area);

    void rebuild() override;
    void update() override;
    bool needsFastUpdate() const override { return true; }

private:
    std::optional<int> cellAt(const wxMouseEvent& event) const;
    void showBarMenu();
    void showCellMenu(int cell);
    void showAfr(bool afr);
    void chooseChannel(int cell);
    void keepSettings();

    QuickTuneView* m_view;
    bool m_skipsTick = false;
};
