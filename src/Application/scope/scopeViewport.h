#pragma once

struct eDecodedScope;

/// The stretch of a capture that the scope shows.
///
/// Times are tenths of a millisecond, widths and places are 96-DPI units. The zoom is the width of a tenth of
/// a millisecond: always above 0.1, and 40 at most.
class ScopeViewport {
public:
    /// Shows the whole of another capture, which ends with its last primary edge.
    void setCapture(const eDecodedScope& scope);
    /// A view of the whole capture stays one; any other keeps its zoom.
    void setWidth(int width);

    float zoom() const { return m_zoom; }
    /// The time at the left edge, from 0 to `length`.
    int position() const { return m_position; }
    int length() const { return m_length; }

    /// Places far outside the view are brought nearer, so that sums of them are safe.
    int xOf(double time) const;
    double timeAt(double x) const { return m_position + x / m_zoom; }

    void scrollTo(double position);
    /// The steps grow with the zoom; the middle of the view stays in place.
    void zoomIn();
    void zoomOut();
    /// Two times, in either order, fill nine tenths of the view. Equal ones change nothing.
    void zoomTo(double timeA, double timeB);
    void zoomFullOut();

private:
    float zoomStep() const;
    void zoomAroundMiddle(float zoom);
    void setZoom(float zoom);

    float m_zoom = 2; ///< in single precision ten steps from 0.1 lead beyond 1, where they become larger
    int m_position = 0;
    int m_length = 10;
    int m_width = 0;
    bool m_showsAll = true;
};
