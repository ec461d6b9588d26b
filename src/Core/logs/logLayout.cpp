/*
 * Finds the firmware behind a run of frames by trial: a log map fits when its frame stamp goes up
 * by one in more than half of the steps. The known map is tried first, then the definitions beside
 * the newest one until one fits. Where none does, or the known map has no channels, the origin
 * keeps firmware 0.
 */
#include "Core/logs/logLayout.h"

#include "Foundation/files/programPaths.h"
#include "Foundation/helpers/firmwareVersions.h"

#include <wx/dir.h>
#include <wx/filefn.h>

namespace {

bool countsFrames(std::span<const eLogFrame> frames, const eLogMap& channels) {
    const eLogMapEntry* stamp = channels.findChannel("frameStamp");
    if (!stamp || frames.size() < 2) return false;
    int steps = 0;
    // The difference is cut to a byte, so the wrap from 255 to 0 counts as a step of one too.
    for (std::size_t i = 1; i < frames.size(); ++i)
        steps +=
            std::uint8_t(stamp->rawValueIn(frames[i].bytes) - stamp->rawValueIn(frames[i - 1].bytes)) == 1;
    return steps > static_cast<int>(frames.size()) / 2;
}

} // namespace

LogOrigin findOrigin(std::span<const eLogFrame> frames, const eLogMap& known) {
    if (known.channelCount() == 0) return {};
    if (countsFrames(frames, known)) return {.firmware = known.firmware()};
    wxArrayString definitions;
    wxDir::GetAllFiles(wxPathOnly(programPaths().liveDefinition(newestFirmwareVersion)), &definitions,
                       "version3_*.xml", wxDIR_FILES);
    eLogMap other = known;
    other.layoutChanged = [](const eLogMap&) {};
    for (const wxString& path : definitions) {
        if (!other.parseXMLFile(path) || !countsFrames(frames, other)) continue;
        for (eLogMapEntry& channel : other.channels()) // as the user has set them
            if (const eLogMapEntry* same = known.findChannel(ifDefined(channel.name)))
                channel.display = same->display;
        return {other.firmware(), std::move(other)};
    }
    return {};
}
