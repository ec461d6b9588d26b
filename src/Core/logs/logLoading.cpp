/*
 * Takes a file's frames batch by batch through add, after which outcome sums up what add has
 * counted. The first batch is also the sample by which begin settles the channels, before anything
 * is recorded. A log of another firmware brings its own log map when no earlier frames are kept;
 * behind kept frames, its frames are converted to their layout instead.
 */
#include "Core/logs/logLoading.h"

#include "Application/liveData/liveData.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/texts/textNames.h"

#include <wx/filefn.h>

#include <algorithm>

namespace {

bool countsFrames(std::span<const eLogFrame> frames, const eLogMap& channels) {
    const eLogMapEntry* stamp = channels.findChannel("frameStamp");
    if (!stamp) return false;
    int steps = 0;
    for (std::size_t i = 1; i < frames.size(); ++i)
        steps +=
            std::uint8_t(stamp->rawValueIn(frames[i].bytes) - stamp->rawValueIn(frames[i - 1].bytes)) == 1;
    // A majority is enough, so that some lost frames do not hide the right map: of 100 frames, 51
    // of the 99 steps must be one.
    return steps > static_cast<int>(frames.size()) / 2;
}

/// The channels of another firmware that has made these frames, as the user has set the known ones.
std::optional<eLogMap> findOtherChannels(std::span<const eLogFrame> frames, const eLogMap& known) {
    const wxString folder = wxPathOnly(programPaths().liveDefinition(newestFirmwareVersion));
    eLogMap other = known;
    // A listener that does nothing, so that parsing on trial tells nobody of a changed layout.
    other.layoutChanged = [](const eLogMap&) {};
    for (const wxString& path : filesIn(folder, "version3_*.xml")) {
        if (!other.parseXMLFile(path) || !countsFrames(frames, other)) continue;
        for (eLogMapEntry& channel : other.channels())
            if (const eLogMapEntry* same = known.findChannel(ifDefined(channel.name)))
                channel.display = same->display;
        return other;
    }
    return std::nullopt;
}

bool namesCar(const wxString& path) {
    const wxString device = documentPaths().deviceOf(path);
    return !device.empty() && device != DocumentPaths::defaultDeviceName;
}

} // namespace

void LogLoading::begin(std::span<const eLogFrame> frames) {
    // Appending to a store without recorded frames is thus the same as replacing: the live map is
    // then the known one.
    const int kept = m_append ? m_live.frames.recordedFrameCount() : 0;
    const eLogMap& known = kept > 0 ? m_live.logMap() : m_live.liveMap;
    // Without channels or with a single frame there is nothing to compare, so the known map
    // stands.
    const bool isKnown = known.channelCount() == 0 || frames.size() < 2 || countsFrames(frames, known);
    const auto other = isKnown ? std::nullopt : findOtherChannels(frames, known);
    m_live.openLog(0, kept);
    if (other && kept > 0) m_conversion.emplace(other->layout(), known.layout());
    if (other && kept == 0) m_live.keepLogMap(*other);
}

bool LogLoading::add(std::span<eLogFrame> frames) {
    if (frames.empty()) return true;
    const bool isFirst = m_frameCount == 0;
    if (isFirst) begin(frames);
    // Later batches pass through the conversion that the first one has set up. It works in place,
    // so the caller's frames are changed afterwards.
    if (m_conversion) std::ranges::transform(frames, frames.begin(), *m_conversion);
    const int taken = m_live.frames.record(frames);
    m_frameCount += taken;
    // Of 100 frames offered and 60 taken, the count grows by 60 and the store is full.
    m_full = taken < std::ssize(frames);
    if (isFirst && taken > 0) {
        eFrameStore& log = m_live.frames;
        log.logName += (log.logName.empty() ? "" : "\n") + m_path;
        if (!m_live.history.empty() && !namesCar(m_path))
            log.drivesBeside += "\n" + m_live.recording().logName;
        m_live.logMap().resetObservedRanges();
    }
    return !m_full;
}

Result<LoadedLog> LogLoading::outcome(bool damaged) const {
    // A full store is told before damage. Only a file that is neither, and gave no frame, is a
    // failure.
    if (m_full) return LoadedLog{m_frameCount, localizedText(Text::logDoesNotFit, m_frameCount)};
    if (damaged) return LoadedLog{m_frameCount, localizedText(Text::logFileDamaged, m_frameCount)};
    if (m_frameCount == 0) return Failure{localizedText(Text::logFileEmpty, m_path)};
    return LoadedLog{m_frameCount, {}};
}
