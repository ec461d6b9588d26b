/*
 * Works out what a log graph's time axis shows: the text of a time, the places of the grid lines
 * and the spacing of the labels. The functions keep no state and do not call each other.
 */
#include "Application/logView/timeScale.h"

#include "Application/liveData/logFrame.h"

#include <cmath>

wxString formatLogTime(double seconds, int decimals) {
    constexpr double roundingError = 1e-6; // 57 / 25 lies just below 2.28
    const auto parts = std::llround(std::pow(10, decimals));
    const auto count = static_cast<long long>(seconds * parts + roundingError);
    const long long whole = count / parts;
    wxString text = wxString::Format("%02lld:%02lld", whole / 60 % 60, whole % 60);
    if (whole >= 3600) text.Prepend(wxString::Format("%02lld:", whole / 3600));
    return decimals > 0 ? text + wxString::Format(".%0*lld", decimals, count % parts) : text;
}

std::vector<TimeLine> timeGrid(int firstFrame, double endFrame, double pixelsPerFrame) {
    const bool isClose = pixelsPerFrame > 4;
    // Zoomed out, the step is in whole seconds: 0.1 pixels a frame gives ceil(2.5) = 3, a line
    // every 30 tenths.
    const int step =
        isClose ? 1 : 10 * static_cast<int>(std::ceil(0.25 / pixelsPerFrame)); // tenths of a second
    const int majorStep = isClose ? 10 : 100;
    constexpr double framesPerTenth = logFrameRate / 10.0;

    std::vector<TimeLine> lines;
    // Starts at the first multiple of the step at or after `firstFrame`, so the lines stay on the
    // same times when the graph scrolls.
    for (int tenth = static_cast<int>(std::ceil(firstFrame / framesPerTenth / step)) * step;
         tenth * framesPerTenth < endFrame; tenth += step)
        lines.push_back({tenth * framesPerTenth, tenth % majorStep == 0});
    return lines;
}

int timeLabelStep(double pixelsPerFrame) {
    constexpr struct {
        double widestZoom;
        int seconds;
    } steps[] = {{0.125, 80}, {0.75, 20}, {1, 10}, {4, 5}, {8, 2}};
    // The first limit that holds wins, so the table must stay in rising order: 0.5 pixels a frame
    // gives 20 seconds.
    for (const auto& step : steps)
        if (pixelsPerFrame <= step.widestZoom) return step.seconds;
    return 1;
}
