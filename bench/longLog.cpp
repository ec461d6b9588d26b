/*
 * Builds the logs that benchmarks share. A simulated car is driven once for twenty minutes, and
 * its frames are repeated until a log has the length asked for. Logs stay in a static map by frame
 * count, so each length is filled once.
 */
#include "longLog.h"

#include "Simulator/ecuMemory.h"
#include "Simulator/simulatedCar.h"

#include <cstdlib>
#include <map>

namespace {

constexpr char xmlFolder[] = QOR_SOURCE_DIR "/data/XML";

std::vector<eLogFrame> drive() {
    SimulatorOptions options;
    options.xmlFolder = xmlFolder;
    EcuMemory memory;
    SimulatedCar car(options, memory);
    if (!car.install(3075)) std::abort();
    std::vector<eLogFrame> frames(20 * LongLog::framesPerMinute);
    for (int i = 0; i < std::ssize(frames); ++i)
        std::ranges::copy(car.liveFrame(i), frames[i].bytes.begin());
    return frames;
}

LiveData& logOf(int frameCount) {
    static const std::vector<eLogFrame> driven = drive();
    static std::map<int, LiveData> logs;
    LiveData& live = logs[frameCount];
    if (!live.frames.hasFrames() && !live.liveMap.parseXMLFile(wxString(xmlFolder) + "/log/version3_075.xml"))
        std::abort();
    for (int i = live.frames.recordedFrameCount(); i < frameCount; ++i) {
        // Ten hours go through the drive 30 times. Only the time of day is set anew, so it runs on
        // where the data starts over.
        eLogFrame frame = driven[i % driven.size()];
        frame.setTimeOfDay(i / logFrameRate);
        live.frames.record({&frame, 1});
    }
    live.frames.copyFrames(0, frameCount);
    live.cursorFrame = LiveData::noCursor;
    return live;
}

} // namespace

LongLog::LongLog(int minutes) : live(logOf(minutes * framesPerMinute)) {}
