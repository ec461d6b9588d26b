/*
 * Compares math channels with the same arithmetic in a plain loop, and times how 20 of them keep
 * up with a growing log. Log pairs a shared log with its own channel store in a temporary folder.
 * LogWith20Channels adds the channels and a follow method, which timeNewFrames calls after each
 * frame it records on a short and on a long log.
 */
#include "Application/math/mathChannelStore.h"
#include "longLog.h"
#include "support/common/tempFolder.h"

#include <benchmark/benchmark.h>

#include <cmath>

/// A formula over ten hours takes at most 1.5 times as long as the same arithmetic written by hand. A live
/// frame costs 20 math channels no more after ten hours than after one minute.

namespace {

constexpr const char* formula = "([MAP]-100)*0.145 + sqrt([RPM])/[TPS]";

struct Log : LongLog {
    TempFolder folder;
    MathChannelStore math{live};

    explicit Log(int minutes) : LongLog(minutes) { math.load(folder.path("mathChannels.xml")); }
};

void formulaByHand(benchmark::State& state) {
    const Log log(Log::tenHours);
    const auto placeOf = [&](const char* name) { return log.live.liveMap.findChannel(name)->byteOffset; };
    const int map = placeOf("MAP"), rpm = placeOf("RPM"), tps = placeOf("TPS");
    for (auto _ : state) {
        std::vector<float> values;
        // Room for two values per frame is taken up front, so push_back never has to move the
        // values.
        values.reserve(2 * (eFrameStore::maxFrames + 1));
        for (int next = 0; next < log.live.frames.recordedFrameCount();) {
            // The run is fetched once, before its first frame. Counting next inside therefore
            // doesn't disturb it, and leaves next at the start of the following run.
            for (const eLogFrame& frame : log.live.frames.recordedRun(next)) {
                // A frame holds two 16-bit samples of each of these channels, two bytes apart.
                for (const int sample : {0, 2}) {
                    const auto word = [&](int place) -> double {
                        return readLittleEndian<std::uint16_t>(frame.bytes, place + sample);
                    };
                    values.push_back(static_cast<float>((word(map) - 100) * 0.145 +
                                                        std::sqrt(word(rpm)) / (word(tps) / 10)));
                }
                ++next;
            }
        }
        benchmark::DoNotOptimize(values.data());
    }
}
BENCHMARK(formulaByHand)->Unit(benchmark::kMillisecond);

void formulaAsMathChannel(benchmark::State& state) {
    Log log(Log::tenHours);
    const int id = *log.math.addOrUpdate(noChannel, {"x", formula});
    for (auto _ : state)
        benchmark::DoNotOptimize(
            MathChannelValues(log.live, log.live.frames, log.math.definitions()).channelInfo(id).range);
}
BENCHMARK(formulaAsMathChannel)->Unit(benchmark::kMillisecond);

struct LogWith20Channels : Log {
    std::vector<int> ids;

    explicit LogWith20Channels(int minutes) : Log(minutes) {
        for (int i = 0; i < 20; ++i) {
            // Odd channels filter the one added just before them, as 1 does with [math.0], so half
            // of the channels depend on another math channel.
            const wxString own =
                i % 2 == 0 ? wxString(formula) : wxString::Format("filter([math.%d], 5) - [RPM-3]", i - 1);
            ids.push_back(*math.addOrUpdate(noChannel, {std::to_string(i), own}));
        }
        // Asking for the ranges once here keeps the first pass over the whole log out of the
        // measured time.
        follow();
    }
    void follow() {
        for (const int id : ids)
            benchmark::DoNotOptimize(math.displayRange(id));
    }
};

void liveFrameWith20MathChannels(benchmark::State& state) {
    timeNewFrames<LogWith20Channels>(state);
}
BENCHMARK(liveFrameWith20MathChannels)->UseManualTime()->Iterations(3000)->Unit(benchmark::kMicrosecond);

} // namespace
