/*
 * Fills a log with frames of a simulated drive. The drive is simulated once in a process, on the
 * first call, and its frames are then recorded again and again with new times.
 */
#include "drivenLog.h"

#include "Application/liveData/liveData.h"
#include "Simulator/ecuMemory.h"
#include "Simulator/simulatedCar.h"

#include <wx/log.h>

#include <cstdlib>

namespace {

constexpr char xmlFolder[] = QOR_SOURCE_DIR "/data/XML";

std::vector<eLogFrame> drive() {
    SimulatorOptions options;
    options.xmlFolder = xmlFolder;
    EcuMemory memory;
    SimulatedCar car(options, memory);
    if (!car.install(3075)) std::abort();
    std::vector<eLogFrame> frames(drivenFrames);
    for (int i = 0; i < drivenFrames; ++i)
        std::ranges::copy(car.liveFrame(i), frames[i].bytes.begin());
    return frames;
}

} // namespace

void recordDrive(LiveData& live, int frameCount) {
    const wxLogNull quiet;
    static std::vector<eLogFrame> frames = drive();
    if (!live.liveMap.parseXMLFile(wxString(xmlFolder) + "/log/version3_075.xml")) std::abort();
    // Whole drives are added, so an empty log asked for 45,000 frames ends with 60,000.
    while (live.frames.recordedFrameCount() < frameCount) {
        // The times go on from the end of the log, since each pass records the same frames.
        for (int i = 0; i < drivenFrames; ++i)
            frames[i].setTimeOfDay((live.frames.recordedFrameCount() + i) / logFrameRate);
        live.frames.record(frames);
    }
}
