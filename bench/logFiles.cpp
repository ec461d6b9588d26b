#include "Core/logs/logFiles.h"
#include "Application/liveData/liveData.h"
#include "Core/logs/csvExport.h"
#include "Foundation/settings/appSettings.h"
#include "drivenLog.h"

#include <benchmark/benchmark.h>
#include <wx/filename.h>
#include <wx/log.h>
#include <zlib.h>

#include <cstdlib>
#include <filesystem>

/// A log of ten hours loads in at most 1.3 times the time that inflating it into new memory takes, and is
/// saved in at most 1.3 times the time of deflating it. CSV is written with at least 200 MB of text per
/// second.

namespace {

constexpr int frameCount = 900'000;

struct LongLog {
    eAppSettings settings;
    ProgramObject<eAppSettings> installed{settings};
    LiveData live;
    wxString folder = std::filesystem::temp_directory_path().string();
    wxString path = folder + "/qor-benchmark.qornlog3";

    LongLog() {
        recordDrive(live, frameCount);
        if (!saveLogFile(live, path)) std::abort();
    }
    ~LongLog() { std::filesystem::remove(path.utf8_string()); }
};

LongLog& longLog() {
    static LongLog log;
    return log;
}

std::vector<std::uint8_t> packedLog() {
    std::vector<std::uint8_t> packed(wxFileName::GetSize(longLog().path).GetValue());
    std::FILE* file = std::fopen(longLog().path.fn_str(), "rb");
    if (!file || std::fread(packed.data(), 1, packed.size(), file) != packed.size()) std::abort();
    std::fclose(file);
    return packed;
}

void inflateOnly(benchmark::State& state) {
    auto packed = packedLog();
    for (auto _ : state) {
        const std::size_t size = 12 + std::size_t{frameCount} * sizeof(eLogFrame);
        std::unique_ptr<std::uint8_t[]> target(new std::uint8_t[size]);
        z_stream stream{};
        inflateInit(&stream);
        stream.next_in = packed.data();
        stream.avail_in = packed.size();
        stream.next_out = target.get();
        stream.avail_out = size;
        if (inflate(&stream, Z_FINISH) != Z_STREAM_END) state.SkipWithError("not inflated");
        inflateEnd(&stream);
    }
    state.counters["packed MB"] = packed.size() / 1e6;
}
BENCHMARK(inflateOnly)->Unit(benchmark::kMillisecond);

void loadLog(benchmark::State& state) {
    const wxString path = longLog().path;
    for (auto _ : state) {
        LiveData live;
        const auto loaded = loadLogFile(live, path);
        if (!loaded || loaded->frames != frameCount) state.SkipWithError("not loaded");
    }
}
BENCHMARK(loadLog)->Unit(benchmark::kMillisecond);

void deflateOnly(benchmark::State& state) {
    eFrameStore& store = longLog().live.frames;
    for (auto _ : state) {
        std::vector<std::uint8_t> packed(1 << 20);
        z_stream stream{};
        deflateInit(&stream, static_cast<int>(state.range(0)));
        std::size_t size = 0;
        for (int first = 0; first < frameCount;) {
            const auto run = store.recordedRun(first);
            first += static_cast<int>(run.size());
            stream.next_in = const_cast<Bytef*>(run.front().bytes.data());
            stream.avail_in = run.size_bytes();
            do {
                stream.next_out = packed.data();
                stream.avail_out = packed.size();
                deflate(&stream, first < frameCount ? Z_NO_FLUSH : Z_FINISH);
                size += packed.size() - stream.avail_out;
            } while (stream.avail_out == 0);
        }
        deflateEnd(&stream);
        state.counters["packed MB"] = size / 1e6;
    }
}
BENCHMARK(deflateOnly)->Arg(1)->Arg(6)->Unit(benchmark::kMillisecond);

void saveLog(benchmark::State& state) {
    const wxString path = longLog().folder + "/qor-benchmark-saved.qornlog3";
    for (auto _ : state)
        if (!saveLogFile(longLog().live, path)) state.SkipWithError("not saved");
    std::filesystem::remove(path.utf8_string());
}
BENCHMARK(saveLog)->Unit(benchmark::kMillisecond)->UseRealTime();

void writeCsv(benchmark::State& state) {
    const wxString path = longLog().folder + "/qor-benchmark.csv";
    const CsvOptions options{.rowsPerFrame = static_cast<int>(state.range(0)), .selectionEnd = drivenFrames};
    std::size_t bytes = 0;
    for (auto _ : state) {
        if (!exportCsv(longLog().live, path, options, [](double) { return true; }))
            state.SkipWithError("not written");
        bytes += wxFileName::GetSize(path).GetValue();
    }
    state.SetBytesProcessed(bytes);
    std::filesystem::remove(path.utf8_string());
}
BENCHMARK(writeCsv)->Arg(1)->Arg(4)->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace
