#pragma once

#include <wx/string.h>

#include <cstdint>
#include <span>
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

/// One coordinate of the points of a scatter plot, from 0 to 1 over its scale, for one piece of the log after
/// the other.
///
/// Channels come in steps, and thousands of frames would fall on one pixel. So each value is moved by up to
/// half a step, by a small generator that gives the same picture every time.
class eScatterAxis {
public:
    eScatterAxis() = default;
    /// `filter` is the number of values in a mean.
    eScatterAxis(const ScatterScale& scale, int seed, int filter);

    /// Goes on with the first sample of each of these frames. A scale without a range has all values at 0.
    void read(const eFrameStore& frames, int first, std::span<const bool> isBehindGap);
    /// The value of one frame, `index` frames behind the first that was read.
    float valueOf(const eFrameStore& frames, int firstFrame, int index) const;

    /// Of the frames that were read last.
    std::span<const float> values() const { return std::span(m_values).subspan(m_filter); }
    /// For each of them the mean of its value and those before it, as many as the filter asks or as there
    /// are since the last gap in the log.
    std::span<const float> means() const { return m_means; }

private:
    struct Jitter {
        std::uint8_t a = 0, b = 0, c = 0, x = 0;
        int next();
    };
    static constexpr int framesPerMark = 1024;

    void readValues(const eFrameStore& frames, int first, std::span<float> values);
    float place(float value, float step, Jitter& jitter) const;

    ScatterScale m_scale;
    Jitter m_jitter;
    std::vector<Jitter> m_marks; ///< before every 1,024th frame, so that any value is found again at once
    int m_read = 0;
    int m_filter = 0;
    int m_summed = 0;
    double m_sum = 0;
    std::vector<float> m_values; ///< behind the last `m_filter` of the pieces before
    std::vector<float> m_means;
    std::vector<float> m_samples;
};
