#include "Application/liveData/liveData.h"
#include "Application/autotune/veProposal.h"
#include "Application/liveData/sampleReader.h"
#include "Application/tables/tableSnapshot.h"
#include "Foundation/settings/appSettings.h"

#include <benchmark/benchmark.h>

#include <random>

/// Live data comes 25 times a second and is read by every view: a frame must decode in under 10 µs, a name be
/// found in under 100 ns. The definitions of one firmware load in 60 ms, those of the memory map included.

namespace {

wxString definition(const char* version) {
    return wxString(QOR_SOURCE_DIR) + "/data/XML/log/version" + version + ".xml";
}

struct LoadedLiveData {
    eAppSettings settings;
    ProgramObject<eAppSettings> installed{settings};
    LiveData liveData;
    LoadedLiveData() {
        if (!liveData.liveMap.parseXMLFile(definition("3_075"))) std::abort();
    }
};

void loadLiveDefinitions(benchmark::State& state) {
    for (auto _ : state) {
        LiveData liveData;
        if (!liveData.liveMap.parseXMLFile(definition("3_075")) ||
            !liveData.referenceMap.parseXMLFile(definition("2_156")))
            state.SkipWithError("a definition does not load");
    }
}
BENCHMARK(loadLiveDefinitions)->Unit(benchmark::kMillisecond);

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

/// One channel of ten hours is read in at most twice the time of `sumOneWordOfEachFrame`.
struct TenHours {
    static constexpr int frameCount = 900000;
    LiveData liveData;
    TenHours() {
        if (!liveData.liveMap.parseXMLFile(definition("3_075"))) std::abort();
        const std::vector<eLogFrame> frames(1000);
        while (liveData.frames.recordedFrameCount() < frameCount)
            liveData.frames.record(frames);
    }
};

const TenHours& tenHours() {
    static const TenHours log;
    return log;
}

void sumOneWordOfEachFrame(benchmark::State& state) {
    const TenHours& log = tenHours();
    const eFrameStore& store = log.liveData.frames;
    for (auto _ : state) {
        int walked = 0;
        unsigned sum = 0;
        for (auto run = store.recordedRun(0); !run.empty(); run = store.recordedRun(walked += run.size()))
            for (const eLogFrame& frame : run)
                sum += readLittleEndian<std::uint16_t>(frame.bytes, 2);
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(sumOneWordOfEachFrame)->Unit(benchmark::kMillisecond);

void readOneChannel(benchmark::State& state, const char* name) {
    const TenHours& log = tenHours();
    const eLogMapEntry& channel = *log.liveData.liveMap.findChannel(name);
    std::vector<float> samples(log.frameCount * channel.elementCount);
    for (auto _ : state) {
        readSamples(log.liveData.frames, channel, 0, samples, false);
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
    while (log.liveData.frames.recordedFrameCount() < TenHours::frameCount) {
        eLogFrame frame;
        for (const auto& [name, least, most] : {std::tuple("RPM", 800.F, 7000.F),
                                                {"MAP", 25, 220},
                                                {"VE", 40, 100},
                                                {"wboLambda", 0.8F, 1.1F},
                                                {"lambdaTarget", 0.8F, 1}}) {
            eLogMapEntry channel = *log.liveData.liveMap.findChannel(name);
            channel.bindTo(frame);
            channel.setValue(std::uniform_real_distribution(least, most)(random));
        }
        log.liveData.frames.record({&frame, 1});
    }
    eTableSnapshot table({20, 30, 40, 50, 60, 70, 80, 90, 100, 120, 140, 160, 180, 200, 230, 260}, {});
    for (int row = 0; row < 20; ++row)
        table.yBreakpoints.push_back(500 + 400 * row);
    table.cells.assign(16 * 20, 70);
    for (auto _ : state)
        benchmark::DoNotOptimize(proposeVe(table, *collectSamples(log.liveData, {}, LoadKind::pressure)));
}
BENCHMARK(autotuneTenHours)->Unit(benchmark::kMillisecond);

/// 25 hours, as they come from a log file.
void recordFullLog(benchmark::State& state) {
    const std::vector<eLogFrame> frames(1000);
    for (auto _ : state) {
        LoadedLiveData loaded;
        while (loaded.liveData.frames.record(frames) == 1000) {
        }
    }
}
BENCHMARK(recordFullLog)->Unit(benchmark::kMillisecond)->Iterations(1);

} // namespace
