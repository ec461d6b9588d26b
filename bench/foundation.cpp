#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/textNames.h"

#include <benchmark/benchmark.h>

namespace {

/// Menus, lists and captions look their texts up whenever they are built.
void lookUpText(benchmark::State& state) {
    for (auto _ : state)
        benchmark::DoNotOptimize(localizedTextIn(Text::propertiesOfChannel, 6));
}
BENCHMARK(lookUpText);

/// Tables and surfaces colour each of their cells in every paint.
void colourValues(benchmark::State& state) {
    eAppSettings settings;
    const ProgramObject<eAppSettings> installed(settings);
    for (auto _ : state)
        for (int cell = 0; cell < 1000; ++cell)
            benchmark::DoNotOptimize(colourRamp(cell / 1000.0, 0.8, 0.9));
}
BENCHMARK(colourValues);

} // namespace
