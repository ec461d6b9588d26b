/*
 * Turns the logger's sparse records, one channel value each, into complete frames. The records are
 * first sorted into one track per channel, with slots counted into frame numbers. Then the frames
 * are built in rising order, each track filling in its samples, and handed to LogLoading in
 * batches. That order matters, as a track only moves forward through its notes.
 */
#include "Core/logs/loggerImport.h"

#include "Application/liveData/liveData.h"
#include "Core/logs/logLoading.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr std::uint8_t magic[] = {'N', 'Q', '3', 0};
constexpr std::size_t headSize = 12;
constexpr std::size_t recordSize = 4;
constexpr int slots = 48;
constexpr int slotsPerFrame = 4;
constexpr std::size_t framesAtOnce = 256;
constexpr int secondsOfDay = 86400;

/// What the logger has noted of one channel, in time order.
class Track {
public:
    // A channel jumps when a value between two notes would mean nothing: bits, switches, names
    // from a list, or where its definition rules out interpolation.
    explicit Track(const eLogMapEntry& channel)
        : m_channel(channel), m_jumps(!channel.interpolate || channel.bitWidth() > 0 ||
                                      channel.getType() == "bool" || !channel.listName().empty()) {}

    void add(int frame, std::uint16_t value) {
        // The record has 16 bits whatever the channel stores. For a signed byte only the low half
        // counts: 0x00FF becomes -1, for an unsigned one 255.
        const bool isByte = m_channel.getStorageSize() == 1;
        const bool hasSign = m_channel.storage() == Storage::sbyte || m_channel.storage() == Storage::sword;
        const int stored = isByte ? (hasSign ? static_cast<std::int8_t>(value) : value & 0xFF)
                                  : (hasSign ? static_cast<std::int16_t>(value) : value);
        m_notes.push_back({frame, stored + m_channel.offset});
    }

    bool isEmpty() const { return m_notes.empty(); }

    /// Writes the channel's samples into the frame. Frames come in rising order.
    void write(eLogFrame& target, int frame) {
        // Passes every note up to this frame, so that of several notes in one frame the last one
        // counts.
        while (m_next < m_notes.size() && m_notes[m_next].frame <= frame)
            ++m_next;
        m_channel.bindTo(target);
        // Samples are spread evenly over the frame: the third of four in frame 7 is taken at 7.5.
        for (int sample = 0; sample < m_channel.elementCount; ++sample)
            m_channel.setRawValue(valueAt(frame + double(sample) / m_channel.elementCount), sample);
    }

private:
    struct Note {
        int frame;
        int raw;
    };

    /// Before the first note its value counts, behind the last one the last.
    int valueAt(double frame) const {
        // Needs at least one note, which is why readRecords drops empty tracks.
        const Note& before = m_notes[m_next > 0 ? m_next - 1 : 0];
        if (m_jumps || m_next == 0 || m_next == m_notes.size()) return before.raw;
        const Note& after = m_notes[m_next];
        // From 100 in frame 10 to 220 in frame 22, the value at 13.5 is 135. The later note lies
        // behind the present frame and the earlier one does not, so the divisor is never zero.
        return std::lround(
            std::lerp(before.raw, after.raw, (frame - before.frame) / (after.frame - before.frame)));
    }

    eLogMapEntry m_channel; ///< a copy, so that the live map stays bound to its frame
    bool m_jumps;
    std::vector<Note> m_notes;
    std::size_t m_next = 0; ///< the first note behind the present frame
};

/// The tracks of all channels that the logger can name, by its numbers.
std::vector<std::optional<Track>> emptyTracks(const eLogMap& map) {
    // One place for each value of the record's number byte, so that it can serve as an index
    // unchecked. Where channels share a number, the first one has it.
    std::vector<std::optional<Track>> tracks(256);
    for (const eLogMapEntry& channel : map.channels())
        if (channel.channel > 0 && channel.channel < std::ssize(tracks) && !tracks[channel.channel])
            tracks[channel.channel].emplace(channel);
    return tracks;
}

struct Recording {
    std::vector<Track> tracks;
    int frameCount = 0;
};

Recording readRecords(const eLogMap& map, std::span<const std::uint8_t> records) {
    auto tracks = emptyTracks(map);
    Recording recording;
    int round = 0;
    int lastSlot = -1;
    for (; records.size() >= recordSize; records = records.subspan(recordSize)) {
        const int slot = records[1];
        if (slot >= slots) continue;
        // A slot that does not rise starts the next round. Slot 47 of round 0 falls into frame 11,
        // slot 0 after it into (48 + 0) / 4 = 12.
        if (slot <= lastSlot) ++round;
        lastSlot = slot;
        const int frame = (round * slots + slot) / slotsPerFrame;
        if (frame > eFrameStore::maxFrames) break; // the last one does not fit, which the loading tells
        // Records of unknown channels count too, so that the time they took is kept.
        recording.frameCount = frame + 1;
        if (auto& track = tracks[records[0]]) track->add(frame, readLittleEndian<std::uint16_t>(records, 2));
    }
    for (auto& track : tracks)
        if (track && !track->isEmpty()) recording.tracks.push_back(std::move(*track));
    return recording;
}

} // namespace

Result<LoadedLog> importNq3Log(LiveData& live, const wxString& path, bool append,
                               const LogProgressListener& onProgress) {
    const auto content = readWholeFile(path);
    if (!content) return Failure{content.error()};
    if (content->size() < headSize || !std::ranges::equal(std::span(*content).first(4), magic))
        return Failure{localizedText(Text::notALoggerFile)};
    // The remainder is taken while the number is unsigned, so that it fits an int whatever the
    // file holds.
    const int start = static_cast<int>(readLittleEndian<std::uint32_t>(*content, 8) % secondsOfDay);
    Recording recording = readRecords(live.liveMap, std::span(*content).subspan(headSize));
    // Returns before LogLoading is used, so the store keeps its frames.
    if (recording.frameCount == 0) return Failure{localizedText(Text::logFileEmpty, path)};

    // The logger does not note the ECU's frame count, from which views take the time between two frames.
    const eLogMapEntry* counter = std::as_const(live.liveMap).findChannel("frameStamp");
    eLogMapEntry frameStamp = counter ? *counter : eLogMapEntry();

    LogLoading loading(live, path, append);
    std::vector<eLogFrame> frames;
    for (int frame = 0; frame < recording.frameCount; ++frame) {
        eLogFrame& next = frames.emplace_back();
        // Wraps at midnight: one second after 86399 comes 0.
        next.setTimeOfDay((start + frame / logFrameRate) % secondsOfDay);
        frameStamp.bindTo(next);
        // Rises by one and wraps after 255, the pattern by which LogLoading recognizes the
        // channels.
        frameStamp.setRawValue(frame % 256);
        for (Track& track : recording.tracks)
            track.write(next, frame);
        if (frames.size() < framesAtOnce && frame + 1 < recording.frameCount) continue;
        if (!loading.add(frames)) break;
        frames.clear();
        if (onProgress) onProgress(double(frame) / recording.frameCount);
    }
    // Bytes left over behind the last whole record mean that the file was cut. The head's size was
    // checked above, so the subtraction cannot wrap.
    return loading.outcome((content->size() - headSize) % recordSize != 0);
}
