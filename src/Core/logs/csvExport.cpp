/*
 * Turns recorded frames into semicolon-separated text. The export settles the frame range and the
 * channel ids, makes one column object per id in the order of the header, and then lets the
 * columns append their cells row by row to one text buffer. That buffer goes to the file in large
 * pieces, and between two pieces the caller can cancel. Columns keep their last text from row to
 * row, so they live as long as one export and see its frames in order.
 */
#include "Core/logs/csvExport.h"

#include "Application/liveData/channelReferences.h"
#include "Application/liveData/liveData.h"
#include "Application/liveData/mathChannelSource.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/texts/systemLanguage.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <numeric>
#include <utility>

namespace {

constexpr std::size_t bufferSize = 4 << 20; ///< text between two looks at the user's wish to go on

/// "%.3f;", or just ";" for what is no number. Single-precision numbers have up to 39 digits.
using Cell = std::array<char, 48>;
// Returns the length with the semicolon, as the text has no terminating zero. A negative number of
// 39 digits takes 1 + 39 + 1 + 3 = 44 characters, so it fits the cell.
std::size_t formatCell(Cell& cell, double value, char decimalMark) {
    constexpr int decimals = 3;
    char* end = cell.data();
    if (std::isfinite(value)) {
        // One character less than the cell holds is offered, which keeps room for the semicolon.
        end = std::to_chars(end, end + cell.size() - 1, value, std::chars_format::fixed, decimals).ptr;
        // to_chars writes a point in every locale. With three decimals it stands four characters
        // before the end: in "12.500" that is index 6 - 4 = 2.
        end[-decimals - 1] = decimalMark;
    }
    *end++ = ';';
    return end - cell.data();
}

/// One channel's cells. Most channels stand still from row to row, so the last text is kept.
class Column {
public:
    Column(LiveData& live, int channel, char decimalMark)
        : m_live(live), m_channel(channel), m_decimalMark(decimalMark) {
        if (!isMathChannelId(channel)) m_entry = &std::as_const(live.logMap()).entryAt(channel);
    }

    // Rows of one frame are spread evenly over the elements that a channel has in it. With 4
    // elements and 2 rows, row 1 takes element 1 * 4 / 2 = 2; with 1 element and 4 rows, each row
    // takes element 0.
    void append(std::string& text, int frame, const eLogFrame& bytes, int row, int rowsPerFrame) {
        if (m_entry) {
            const int raw = m_entry->rawValueIn(bytes.bytes, row * m_entry->elementCount / rowsPerFrame);
            // An empty m_lastRaw equals no number, so the first row is formatted whatever its raw
            // value is.
            if (raw != m_lastRaw) {
                m_length = formatCell(
                    m_cell, m_entry->valueIn(bytes, true, row * m_entry->elementCount / rowsPerFrame),
                    m_decimalMark);
                m_lastRaw = raw;
            }
        } else {
            const auto samples = m_live.logMap().mathChannels->samples(m_channel, frame);
            // Without samples for this frame NAN goes in, which leaves just the semicolon and
            // keeps the later columns in their places.
            m_length = formatCell(
                m_cell, samples.empty() ? NAN : samples[row * samples.size() / rowsPerFrame], m_decimalMark);
        }
        text.append(m_cell.data(), m_length);
    }

private:
    LiveData& m_live;
    int m_channel;
    char m_decimalMark;
    const eLogMapEntry* m_entry = nullptr; ///< null for a math channel
    std::optional<int> m_lastRaw;
    Cell m_cell;
    std::size_t m_length = 0;
};

/// Record 0 stands for "none" and is no column.
std::vector<int> chosenChannels(const LiveData& live, const CsvOptions& options) {
    const eLogMap& map = live.logMap();
    if (options.channels) return expandSpecialChannels(map, *options.channels);
    // Five records give the ids 1 to 4. The lower bound of 0 matters for an empty map, where -1
    // would turn into a huge vector size.
    std::vector<int> channels(std::max(map.channelCount() - 1, 0));
    std::iota(channels.begin(), channels.end(), 1);
    if (map.mathChannels) std::ranges::copy(map.mathChannels->ids(), std::back_inserter(channels));
    return channels;
}

std::string header(const eLogMap& map, std::span<const int> channels) {
    std::string text = "TIME;";
    for (int channel : channels) {
        std::string name = getChannelName(map, channel).utf8_string();
        // A semicolon or a line break inside a name would shift the names against the cells below
        // them.
        std::ranges::replace_if(
            name, [](char c) { return c == ';' || c == '\n' || c == '\r'; }, ' ');
        text += name + ";";
    }
    return text + "\n";
}

} // namespace

Result<void> exportCsv(LiveData& live, const wxString& path, const CsvOptions& options,
                       const std::function<bool(double)>& goOn) {
    const int recorded = live.frames.recordedFrameCount();
    const bool selected = options.selectionStart != options.selectionEnd;
    // The selection may have been drawn in either direction. With 120 and 40 and 100 recorded
    // frames, the frames 40 to 99 are written.
    const int first = selected ? std::min(options.selectionStart, options.selectionEnd) : 0;
    const int last =
        selected ? std::min(std::max(options.selectionStart, options.selectionEnd), recorded) : recorded;

    const std::vector<int> channels = chosenChannels(live, options);
    const char decimalMark = systemDecimalMark();
    std::vector<Column> columns;
    for (int channel : channels)
        columns.emplace_back(live, channel, decimalMark);

    bool cancelled = false;
    const auto written = replaceFile(path, [&](wxOutputStream& file) {
        std::string text = header(live.logMap(), channels);
        const double start = live.times.at(first);
        for (int frame = first; frame < last; ++frame) {
            const eLogFrame& bytes = live.frames.getLogFrame(frame);
            for (int row = 0; row < options.rowsPerFrame; ++row) {
                Cell time;
                // Time counts from the first exported frame, and the rows divide the frame's own
                // span. Row 2 of 4, in a frame 3 units after the start, lies at 3.5 / logFrameRate
                // seconds.
                const double seconds =
                    (live.times.at(frame) - start + double(row) / options.rowsPerFrame) / logFrameRate;
                text.append(time.data(), formatCell(time, seconds, decimalMark));
                for (Column& column : columns)
                    column.append(text, frame, bytes, row, options.rowsPerFrame);
                text += '\n';
            }
            // The size is looked at after whole frames, so a piece may be somewhat longer than
            // bufferSize. An export that stays below it never asks goOn.
            if (text.size() < bufferSize) continue;
            if (!file.WriteAll(text.data(), text.size())) return false;
            text.clear();
            cancelled = !goOn(double(frame - first) / (last - first));
            if (cancelled) return false;
        }
        return file.WriteAll(text.data(), text.size());
    });
    // Answering false is the way to make replaceFile give up the file, so a cancelled export comes
    // back as a failure and is turned into success here.
    return cancelled ? Result<void>() : written;
}
