#include "Foundation/helpers/textHelpers.h"

#include <benchmark/benchmark.h>
#include <wx/log.h>

// Each file names at its top the limits that its benchmarks are held to. One run takes a few minutes:
//
//     tools/withDisplay --size 1920x1080 build/release/bench/benchmarks

int main(int argc, char** argv) {
    learnAllLetters();
    wxLog::SetLogLevel(wxLOG_Warning); // every definition that is loaded tells about itself
    benchmark::Initialize(&argc, argv);
    if (benchmark::ReportUnrecognizedArguments(argc, argv)) return 1;
    benchmark::RunSpecifiedBenchmarks();
    benchmark::Shutdown();
}
