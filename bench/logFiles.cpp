/*
 * Measures reading and writing logs of simulated driving against bare zlib. Inflating and loading
 * share one compressed file, which the first call of savedLog writes into a temporary folder.
 * Saving stands against a plain deflate of the frames in memory at two levels, and CSV export
 * reports bytes per second. A setup that fails aborts the process, while a failed load or save
 * marks its benchmark with an error.
 */
#include "Core/logs/logFiles.h"
#include "Core/logs/csvExport.h"
#include "longLog.h"
#include "support/common/tempFolder.h"

#include <benchmark/benchmark.h>
#include <wx/filename.h>
#include <zlib.h>

#include <cstdlib>
#include <memory>

/// A log of ten hours loads in at most 0.65 times the time that zlib takes to inflate it into new memory, and
/// is saved in at most 0.4 times the time that zlib takes to deflate it. CSV is written with at least 200 MB
/// of text per second.

namespace {

constexpr int frameCount = LongLog::tenHours * LongLog::framesPerMinute;

/// Ten hours, saved once for all who read them.
wxString savedLog() {
    // The folder is static, so the file outlives the call, and later callers find it and skip the
    // save.
    static const TempFolder folder;
    const wxString path = folder.path("log.qornlog3");
    if (!wxFileExists(path) && !saveLogFile(LongLog(LongLog::tenHours).live, path)) std::abort();
    return path;
}

std::vector<std::uint8_t> packedLog() {
    std::vector<std::uint8_t> packed(wxFileName::GetSize(savedLog()).GetValue());
    std::FILE* file = std::fopen(savedLog().fn_str(), "rb");
    if (!file || std::fread(packed.data(), 1, packed.size(), file) != packed.size()) std::abort();
    std::fclose(file);
    return packed;
}

void inflateOnly(benchmark::State& state) {
    auto packed = packedLog();
    for (auto _ : state) {
        // The unpacked stream holds 12 bytes besides the frames. With Z_FINISH, zlib returns
        // Z_STREAM_END only if the whole output fits, so a size that is too small ends in the
        // error below.
        const std::size_t size = 12 + std::size_t{frameCount} * sizeof(eLogFrame);
        // Plain new leaves the bytes uninitialised, and a fresh block each turn keeps the cost of
        // new memory in the measured time.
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
BENCHMARK(inflateOnly)->Iterations(3)->Unit(benchmark::kMillisecond);

void loadLog(benchmark::State& state) {
    const LongLog log(LongLog::tenHours);
    const wxString path = savedLog();
    for (auto _ : state) {
        LiveData live;
        const auto loaded = loadLogFile(live, path);
        if (!loaded || loaded->frames != frameCount) state.SkipWithError("not loaded");
    }
}
BENCHMARK(loadLog)->Iterations(3)->Unit(benchmark::kMillisecond);

void deflateOnly(benchmark::State& state) {
    const LongLog log(LongLog::tenHours);
    const eFrameStore& store = log.live.frames;
    for (auto _ : state) {
        std::vector<std::uint8_t> packed(1 << 20);
        z_stream stream{};
        deflateInit(&stream, static_cast<int>(state.range(0)));
        std::size_t size = 0;
        for (int first = 0; first < frameCount;) {
            const auto run = store.recordedRun(first);
            // Counting the run before it is compressed makes first equal frameCount at the last
            // run, which turns the flush below into Z_FINISH.
            first += static_cast<int>(run.size());
            stream.next_in = const_cast<Bytef*>(run.front().bytes.data());
            stream.avail_in = run.size_bytes();
            do {
                stream.next_out = packed.data();
                stream.avail_out = packed.size();
                deflate(&stream, first < frameCount ? Z_NO_FLUSH : Z_FINISH);
                // The output is only counted, as each pass overwrites the same 1 MiB. A full
                // buffer means that zlib may hold more, so the loop goes on until some room is
                // left.
                size += packed.size() - stream.avail_out;
            } while (stream.avail_out == 0);
        }
        deflateEnd(&stream);
        state.counters["packed MB"] = size / 1e6;
    }
}
BENCHMARK(deflateOnly)->Arg(1)->Arg(6)->Unit(benchmark::kMillisecond);

void saveLog(benchmark::State& state) {
    const LongLog log(LongLog::tenHours);
    const TempFolder folder;
    const wxString path = folder.path("log.qornlog3");
    for (auto _ : state)
        if (!saveLogFile(log.live, path)) state.SkipWithError("not saved");
}
BENCHMARK(saveLog)->Unit(benchmark::kMillisecond)->UseRealTime();

void writeCsv(benchmark::State& state) {
    const LongLog log(20);
    const TempFolder folder;
    const wxString path = folder.path("log.csv");
    const CsvOptions options{.rowsPerFrame = static_cast<int>(state.range(0))};
    std::size_t bytes = 0;
    for (auto _ : state) {
        if (!exportCsv(log.live, path, options, [](double) { return true; }))
            state.SkipWithError("not written");
        // The sizes add up over the turns because SetBytesProcessed takes the total, not the bytes
        // of one turn.
        bytes += wxFileName::GetSize(path).GetValue();
    }
    state.SetBytesProcessed(bytes);
}
BENCHMARK(writeCsv)->Iterations(3)->Arg(1)->Arg(4)->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace
