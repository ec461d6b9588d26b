#pragma once

#include <algorithm>
#include <optional>

/// A stretch of the log that the user has marked. Its ends are frame positions, which may lie between frames
/// and in either order.
struct LogSelection {
    double start = 0;
    double end = 0;

    bool isEmpty() const { return start == end; }
    double earlier() const { return std::min(start, end); }
    double later() const { return std::max(start, end); }
    /// A position between two frames means the earlier one.
    int firstFrame() const { return static_cast<int>(earlier()); }
    int endFrame() const { return static_cast<int>(later()); }
    bool operator==(const LogSelection&) const = default;
};

/// Which part of the log a graph shows: one of 24 zoom levels, and the frame at the right edge.
///
/// The view never begins before the log and never ends behind it, unless the log is too short to fill it.
class LogViewport {
public:
    void setWidth(int pixels);
    void setFrameCount(int frames);

    double pixelsPerFrame() const;
    int position() const { return m_position; } ///< the frame at the right edge
    int range() const { return m_range; }       ///< the number of positions
    bool showsNewest() const { return m_position == m_range - 1; }
    int firstFrame() const;
    double frameAt(int x) const { return firstFrame() + x / pixelsPerFrame(); }

    void scrollTo(int position);
    void scrollBy(int frames) { scrollTo(m_position + frames); }
    void goToNewest() { scrollTo(m_range - 1); }

    /// Goes by so many zoom levels, as far as there are any. What lies under `anchorX` stays there; without
    /// an anchor the middle does, or the newest frame when it is in view.
    void zoomBy(int levels, std::optional<int> anchorX);
    void zoomFullOut(std::optional<int> anchorX) { zoomBy(-m_level, anchorX); }
    /// Takes the level at which the selection fills the view best, and puts it in the middle.
    void zoomToSelection(const LogSelection& selection);

private:
    double visibleFrames() const { return m_width / pixelsPerFrame(); }

    int m_width = 0;
    int m_level = 4;
    int m_range = 2;
    int m_position = 0;
};
