#pragma once

#include <wx/string.h>

#include <vector>

/// "mm:ss", from one hour on "hh:mm:ss", with so many decimals. What is beyond them is cut off.
wxString formatLogTime(double seconds, int decimals = 0);

/// A vertical line of the log graph's grid.
struct TimeLine {
    double frame = 0;
    bool isMajor = false;
    bool operator==(const TimeLine&) const = default;
};

/// The lines in the frames from `firstFrame` to `endFrame` at this zoom. Above 4 pixels a frame they are
/// tenths with major seconds; else seconds with major tens, thinned out to stay 6 pixels apart.
std::vector<TimeLine> timeGrid(int firstFrame, double endFrame, double pixelsPerFrame);

/// The seconds from one label of the time axis to the next.
int timeLabelStep(double pixelsPerFrame);
