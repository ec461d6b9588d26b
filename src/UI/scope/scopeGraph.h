#pragma once

#include "Application/scope/scopeLayout.h"
#include "UI/plot/chartView.h"

#include <functional>

/// The picture of the program's scope capture. A click sets both cursors, a drag moves the second.
class eScopeGraph : public ChartView {
public:
    explicit eScopeGraph(wxWindow* parent);

    const ScopeView& view() const { return m_view; }
    /// Shows the whole of another capture, without the cursors that measured the one before.
    void showCapture(const eDecodedScope& scope);
    /// Zooms or scrolls along the time.
    void move(const std::function<void(ScopeViewport&)>& change);
    /// For a graph that is lower than its lanes.
    void scrollDownTo(int units);

    std::function<void()> onViewChanged = [] {};

private:
    void paint(wxDC& dc) override;
    void onSize(wxSizeEvent& event);
    void onMouse(wxMouseEvent& event);
    void showView();

    ScopeView m_view;
    PixelBuffer m_picture;
};
