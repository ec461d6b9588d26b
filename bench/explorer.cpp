/*
 * Times the explorer's filter, and the opening and rebuilding of the page with most settings, each
 * in a whole client. The pages come from the program's configuration tree, so the client is
 * created before the largest one is looked for.
 */
#include "Application/configTree/configTree.h"
#include "Application/configTree/windowSubject.h"
#include "UI/childWindows/childFrame.h"
#include "UI/explorer/windowOpener.h"
#include "client.h"

/// A key in the search box filters the whole explorer within 10 ms. The page with most settings opens within
/// 100 ms and is refreshed, as after every edit and undo, within 5 ms.

namespace {

// The two tests are independent: a child that is both page and group is measured and then searched
// too. Of equally large pages the first stays, and null comes back if there is none.
const eParamBlock* largestPage(const eTreeGroup& group, const eParamBlock* largest) {
    for (const auto& child : group.children) {
        const auto* page = dynamic_cast<const eParamBlock*>(child.get());
        if (page && (!largest || page->params.size() > largest->params.size())) largest = page;
        if (child->isGroup()) largest = largestPage(static_cast<const eTreeGroup&>(*child), largest);
    }
    return largest;
}

WindowSubject largestPage() {
    const eParamBlock* largest = nullptr;
    for (const eItem* item : configTree().items())
        largest = largestPage(*item, largest);
    return {.kind = eChildKind::variables, .node = largest};
}

void ExplorerFilters(benchmark::State& state, const char* text) {
    if (!hasToolkit(state)) return;
    Client client;
    for (auto _ : state) {
        client.explorer().filterByText(text);
        // Paints at once what the filter changed, so that the turn includes it.
        client.explorer().Update();
    }
}
BENCHMARK_CAPTURE(ExplorerFilters, oneLetter, "e")->Iterations(50)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ExplorerFilters, twoWords, "boost target")->Iterations(50)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ExplorerFilters, nothing, "")->Iterations(50)->Unit(benchmark::kMillisecond);

void ExplorerOpensLargestPage(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    Client client;
    const WindowSubject page = largestPage();
    for (auto _ : state) {
        windowOpener().bringToFront(page);
        eChildFrame* window = windowOpener().find(page);
        // Without this the turn could end before the window is painted.
        window->Update();
        state.PauseTiming();
        // The window is closed outside the timing, so that the next turn has to open it anew and
        // not merely raise it.
        delete window;
        untilPainted(client.run.frame());
        state.ResumeTiming();
    }
    state.SetLabel(page.node->name.utf8_string());
}
BENCHMARK(ExplorerOpensLargestPage)->Iterations(50)->Unit(benchmark::kMillisecond);

void LargestPageRefreshes(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    Client client;
    const WindowSubject page = largestPage();
    windowOpener().bringToFront(page);
    untilPainted(client.run.frame());
    // The window is open and painted by now, so only finding and rebuilding it is timed.
    for (auto _ : state)
        windowOpener().find(page)->rebuild();
}
BENCHMARK(LargestPageRefreshes)->Iterations(50)->Unit(benchmark::kMillisecond);

} // namespace
