#include "Application/configTree/configTree.h"
#include "Application/help/helpDatabase.h"
#include "UI/help/helpSidePanel.h"
#include "UI/help/helpViewer.h"
#include "client.h"

/// A page shows within 30 ms, also when its file has to be read first. Help adds at most 30 ms to the start
/// and to a change of the firmware version.

namespace {

void HelpShowsAPage(benchmark::State& state, const HelpTopic& topic) {
    if (!hasToolkit(state)) return;
    Client client;
    for (auto _ : state) {
        helpDatabase().files().forget();
        client.run.frame().helpPanel().viewer().showHelp(topic);
        untilPainted(client.run.frame());
    }
}
BENCHMARK_CAPTURE(HelpShowsAPage, logGroup, miscHelpTopic("log_Engine"))
    ->Iterations(50)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(HelpShowsAPage, page, HelpTopic{"\\Fueling.xml", "General"})
    ->Iterations(50)
    ->Unit(benchmark::kMillisecond);

void HelpStarts(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    Client client;
    for (auto _ : state) {
        const eHelpSidePanel panel(&client.run.frame(), [] {});
        benchmark::DoNotOptimize(helpDatabase().reload());
    }
}
BENCHMARK(HelpStarts)->Iterations(50)->Unit(benchmark::kMillisecond);

} // namespace
