#pragma once

#include <wx/string.h>

#include <cstdint>
#include <vector>

class eFrameStore;
class eLogMap;
class eLogMapEntry;

/// What an axis of the scatter plot spans: the display range of its channel, in the user's units.
struct ScatterScale {
    /// A record index that the map lacks gives a scale without a range.
    static ScatterScale of(const eLogMap& map, int channel);

    const eLogMapEntry* channel = nullptr;
    wxString title = {}; ///< "MAP [kPa]"
    float min = 0;
    float max = 0;
    int decimals = 0;

    bool operator==(const ScatterScale&) const = default;

    bool hasRange() const { return max - min >= 0.0001f; }
    /// The value at mark `mark` of a scale whose last mark is `lastMark`; empty without a channel.
    wxString label(int mark, int lastMark) const;
};

/// One coordinate of all points of a scatter plot, from 0 to 1 over its scale.
///
/// Channels come in steps, and thousands of frames would fall on one pixel. So each value is moved by up to
/// half a step, by a small generator that gives the same picture every time.
class eScatterAxis {
public:
    /// Drops all values.
    void restart(const ScatterScale& scale, int seed);

    /// Takes the first sample of each of these frames. A scale without a range has all values at 0.
    void append(const eFrameStore& frames, int first, int count);

    const std::vector<float>& values() const { return m_values; }

private:
    struct Jitter {
        std::uint8_t a = 0, b = 0, c = 0, x = 0;
        int next();
    };

    ScatterScale m_scale;
    Jitter m_jitter;
    std::vector<float> m_values;
    std::vector<float> m_samples;
};

/// The mean of a value and those before it, as many as the window is long or as there are, for one value
/// after the other.
class TrailingMean {
public:
    TrailingMean(const std::vector<float>& values, int window, int first);

    float next() {
        m_sum += m_values[m_next++];
        if (m_count < m_window)
            ++m_count;
        else
            m_sum -= m_values[m_next - 1 - m_window];
        return static_cast<float>(m_sum / m_count);
    }

private:
    const float* m_values;
    int m_window;
    int m_next;
    int m_count;
    double m_sum;
};
