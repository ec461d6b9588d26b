#pragma once

#include <benchmark/benchmark.h>

class wxWindow;

/// Starts the windows' toolkit once for all benchmarks. False, with the benchmark marked, without a display:
///
///     tools/withDisplay build/release/bench/benchmarks --benchmark_filter=Desktop
bool hasToolkit(benchmark::State& state);

/// Lets the toolkit lay out and paint until the next picture of the window's frame stands on the screen.
void untilPainted(wxWindow& window);
