#pragma once

#include <vector>

struct LiveData;

/// When the frames of a log were made. Where some are missing (a lost cable, a pause), the time goes on.
///
/// Times are counted in frames from the log's start: those that are there, and those that are missing.
class LogTimes {
public:
    explicit LogTimes(const LiveData& live) : m_live(live) {}

    /// The time at a place in the log, which may lie between two frames.
    double at(double frame);

    /// Frames without a gap between them.
    struct Stretch {
        int first;
        int end;
        int missing; ///< frames before it: the time of a frame is its index + `missing`
    };
    /// All that have a part in the frames from `first` up to `end`, cut to these.
    std::vector<Stretch> stretches(int first, int end);

private:
    struct Gap {
        int frame; ///< behind it
        int missing;
    };
    void update();

    const LiveData& m_live;
    int m_log = 0;    ///< revision of the frames
    int m_layout = 0; ///< revision of the channels
    int m_known = 0;  ///< recorded frames that have been looked at
    std::vector<Gap> m_gaps;
};
