/*
 * Puts an opened log in the place of the live one and back, and reads its frames through the live
 * map. From openLog to closeLog, `aside` holds the live recording. A conversion exists only after
 * keepLogMap; without one, frames are returned as stored.
 */
#include "Application/liveData/liveData.h"

#include "Foundation/files/documentPaths.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/texts/textNames.h"

#include <wx/tokenzr.h>

#include <algorithm>
#include <utility>

void LiveData::openLog(int firstKept, int kept) {
    lastFrameRead = eFrameStore::maxFrames;
    if (kept == 0) forgetLogMap();
    // With a log already opened, `aside` holds the live recording, so the shown log is cropped in
    // place. Another swap would bring the recording back into `frames`.
    if (std::exchange(m_isLogOpened, true))
        return kept > 0 ? frames.copyFrames(firstKept, kept) : frames.clearStoredFrames();
    frames.swap(aside);
    if (kept > 0) frames.logName = aside.logName;
    while (kept > 0) {
        const auto run = aside.recordedRun(firstKept);
        const int taken = frames.record(run.first(std::min<std::size_t>(run.size(), kept)));
        if (taken == 0) return;
        firstKept += taken;
        kept -= taken;
    }
}

void LiveData::closeLog() {
    forgetLogMap();
    if (std::exchange(m_isLogOpened, false)) frames.swap(aside);
    aside.clearStoredFrames();
}

void LiveData::keepLogMap(const eLogMap& map) {
    if (!m_isLogOpened) return;
    // The first map stays, since kept frames are read by it; only the conversion is rebuilt, for
    // the present live layout.
    if (!m_openedMap) m_openedMap = map;
    m_conversion.emplace(m_openedMap->layout(), liveMap.layout());
}

void LiveData::forgetLogMap() {
    m_openedMap.reset();
    m_conversion.reset();
}

wxString LiveData::logTitle() const {
    wxString name;
    for (const wxString& path : wxStringTokenize(frames.logName, "\n"))
        name += (name.empty() ? "" : " + ") + documentPaths().nameWithCar(path);
    if (name.empty()) name = localizedText(Text::untitled);
    return m_isLogOpened ? name + ", " + firmwareVersionText(logMap().firmware()) : name;
}

const eLogFrame& LiveData::storedFrame(int index) const {
    const eLogFrame& frame = frames.getLogFrame(index);
    return m_conversion ? m_converted = (*m_conversion)(frame) : frame;
}
