#pragma once

#include "Application/scope/scopeData.h"
#include "Application/scope/scopeLayout.h"

/// One lane of the scope graph while `layoutScope` fills it.
struct ScopeLane {
    const ScopeData& scope;
    const ScopeView& view;
    ScopeFigure& figure;
    int top = 0;
    int height = 0;

    int bottom() const { return top + height; }
    int xOf(double time) const { return view.viewport.xOf(time); }
    /// The texts at edges and pulses grow with the zoom.
    int points(int least) const { return static_cast<int>(view.viewport.zoom() * 0.2f) + least; }

    void add(const ScopeFigure::Bar& bar) const { figure.bars.push_back(bar); }
    void dot(const ScopeFigure::Dot& dot) const { figure.dots.push_back(dot); }
    void write(ScopeFigure::Label label) const { figure.labels.push_back(std::move(label)); }
};

// What the ECU heard (scopeTriggerLanes.cpp)

/// A line for each edge, with the number of its tooth; a dot marks the reference tooth and flagged edges.
void drawPrimaryTrigger(const ScopeLane& lane);
/// A line for each edge of CAM#1 (`cam` 0) or CAM#2, with its crank angle. Below it the first tells the ratio
/// of the last two intervals, the second the nearest tooth.
void drawCam(const ScopeLane& lane, int cam);

// What it did (scopeOutputLanes.cpp): a row for each output, each pulse with its duration and with the angle
// of its end, between the top dead centres of the cylinders.

void drawIgnition(const ScopeLane& lane);
void drawInjection(const ScopeLane& lane);
