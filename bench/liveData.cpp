#include "Application/liveData/liveData.h"
#include "Application/autotune/veProposal.h"
#include "Application/liveData/sampleReader.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/tableSnapshot.h"
#include "Application/tables/tableUse.h"
#include "longLog.h"

#include <benchmark/benchmark.h>

#include <cstring>
#include <random>

/// Live data comes 25 times a second and is read by every view: a frame must decode in under 10 µs, a name be
/// found in under 100 ns.

namespace {

struct LoadedLiveData {
    eAppSettings settings;
    ProgramObject<eAppSettings> installed{settings};
    LiveData liveData;
    LoadedLiveData() {
        if (!liveData.liveMap.parseXMLFile(QOR_SOURCE_DIR "/data/XML/log/version3_075.xml")) std::abort();
    }
};

void decodeFrame(benchmark::State& state) {
    LoadedLiveData loaded;
    eLogFrame frame;
    frame.bytes.fill(0x5A);
    for (auto _ : state) {
        float sum = 0;
        for (const eLogMapEntry& channel : loaded.liveData.liveMap.channels())
            for (int sample = 0; sample < channel.elementCount; ++sample)
                sum += channel.valueIn(frame, true, sample);
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(decodeFrame)->Unit(benchmark::kMicrosecond);

void findChannel(benchmark::State& state) {
    LoadedLiveData loaded;
    const wxString name = "knockVoltagePeakCyl8";
    for (auto _ : state) {
        benchmark::DoNotOptimize(loaded.liveData.liveMap.findChannel(name));
        benchmark::DoNotOptimize(loaded.liveData.liveMap.findChannel("RPM"));
    }
}
BENCHMARK(findChannel);

void recordFrame(benchmark::State& state) {
    LoadedLiveData loaded;
    const eLogFrame frame;
    for (auto _ : state)
        loaded.liveData.frames.record({&frame, 1});
}
BENCHMARK(recordFrame)->Iterations(100000);

/// The yardstick for all that walks through a log: what the memory needs to deliver its frames.
///
/// That holds only for a loop with a single load for each frame. With two, as when the word is put together
/// from its bytes, the processor fetches fewer frames at a time, and the sum takes three times as long.
void sumOneWordOfEachFrame(benchmark::State& state) {
    const LongLog log(LongLog::tenHours);
    const eFrameStore& store = log.live.frames;
    for (auto _ : state) {
        int walked = 0;
        unsigned sum = 0;
        for (auto run = store.recordedRun(0); !run.empty(); run = store.recordedRun(walked += run.size())) {
#pragma GCC unroll 8
            for (const eLogFrame& frame : run) {
                std::uint16_t word;
                std::memcpy(&word, frame.bytes.data() + 2, sizeof word);
                sum += word;
            }
        }
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(sumOneWordOfEachFrame)->Unit(benchmark::kMillisecond);

/// In at most twice the time of `sumOneWordOfEachFrame`.
void readOneChannel(benchmark::State& state, const char* name) {
    const LongLog log(LongLog::tenHours);
    const eLogMapEntry& channel = *log.live.liveMap.findChannel(name);
    std::vector<float> samples(log.live.frames.recordedFrameCount() * channel.elementCount);
    for (auto _ : state) {
        readSamples(log.live.frames, channel, 0, samples, false);
        benchmark::ClobberMemory();
    }
}
BENCHMARK_CAPTURE(readOneChannel, slow, "CLT")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(readOneChannel, fast, "RPM")->Unit(benchmark::kMillisecond);

/// Ten hours of which every frame counts, all over the table: in at most 60 times the time of
/// `sumOneWordOfEachFrame`.
void autotuneTenHours(benchmark::State& state) {
    LoadedLiveData log;
    std::mt19937 random;
    while (log.liveData.frames.recordedFrameCount() < LongLog::tenHours * LongLog::framesPerMinute) {
        eLogFrame frame;
        for (const auto& [name, least, most] : {std::tuple("RPM", 800.F, 7000.F),
                                                {"MAP", 25, 220},
                                                {"VE", 40, 100},
                                                {"CLT", 80, 90},
                                                {"wboLambda", 0.8F, 1.1F},
                                                {"lambdaTarget", 0.9F, 0.9F}}) {
            eLogMapEntry channel = *log.liveData.liveMap.findChannel(name);
            channel.bindTo(frame);
            channel.setValue(std::uniform_real_distribution(least, most)(random));
        }
        const int number = log.liveData.frames.recordedFrameCount(); // none is missing
        eLogMapEntry stamp = *log.liveData.liveMap.findChannel("frameStamp");
        stamp.bindTo(frame);
        stamp.setRawValue(number % 256);
        frame.setTimeOfDay(number / logFrameRate);
        log.liveData.frames.record({&frame, 1});
    }
    eTableSnapshot table({20, 30, 40, 50, 60, 70, 80, 90, 100, 120, 140, 160, 180, 200, 230, 260}, {});
    for (int row = 0; row < 20; ++row)
        table.yBreakpoints.push_back(500 + 400 * row);
    table.cells.assign(16 * 20, 70);
    const eMemoryMap project;
    const TableUse use("veTable", project, log.liveData.liveMap);
    for (auto _ : state) {
        const auto samples = collectSamples(log.liveData, {}, LoadKind::pressure, use, project);
        benchmark::DoNotOptimize(proposeVe(table, *samples));
    }
}
BENCHMARK(autotuneTenHours)->Unit(benchmark::kMillisecond);

} // namespace
