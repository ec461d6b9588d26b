#include "Application/configTree/configTree.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/tableOperations.h"
#include "Foundation/settings/appSettings.h"

#include <benchmark/benchmark.h>

/// Table windows repaint up to 21 times a second, several at once, and ask the model for every cell each
/// time. An edit must be over before the user sees the next frame.

namespace {

struct OpenVeTable {
    eAppSettings settings;
    ProgramObject<eAppSettings> installed{settings};
    LiveData liveData;
    eMemoryMap map;
    eConfigTreeStructure tree;
    std::optional<eTable3DCfg> model;
    std::optional<TableOperations> edits;

    OpenVeTable() {
        const wxString data = QOR_SOURCE_DIR "/data/XML/";
        if (!map.parseXMLFile(data + "project/version3_075.xml", 3075) ||
            !tree.parseXMLFile(data + "project/version3_075.xml", map) ||
            !liveData.liveMap.parseXMLFile(data + "log/version3_075.xml"))
            std::abort();
        const eParamBlock* node = tree.findParamBlock("Fueling", "VE table 1");
        model.emplace(*node, *map.getTable(node->variable), map, liveData);
        edits.emplace(*model, tree);
    }
};

void refreshTableModel(benchmark::State& state) {
    OpenVeTable table;
    for (auto _ : state)
        benchmark::DoNotOptimize(table.model->refresh());
}
BENCHMARK(refreshTableModel)->Unit(benchmark::kMicrosecond);

/// What a grid has to know before it can tell that nothing changed.
void readAllCells(benchmark::State& state) {
    OpenVeTable table;
    const TableCell last = table.model->allCells().last;
    for (auto _ : state)
        for (int y = 0; y <= last.y; ++y)
            for (int x = 0; x <= last.x; ++x) {
                benchmark::DoNotOptimize(table.model->getValue({x, y}, true));
                benchmark::DoNotOptimize(table.model->compareCellWithReference({x, y}));
            }
}
BENCHMARK(readAllCells)->Unit(benchmark::kMicrosecond);

/// The trail of the last ten seconds.
void followTheEngine(benchmark::State& state) {
    OpenVeTable table;
    const eLogFrame frame;
    for (auto _ : state)
        for (int i = 0; i < 10 * logFrameRate; ++i)
            benchmark::DoNotOptimize(table.model->operatingPoint(frame));
}
BENCHMARK(followTheEngine)->Unit(benchmark::kMicrosecond);

void typeIntoAllCells(benchmark::State& state) {
    OpenVeTable table;
    double change = 1;
    for (auto _ : state) {
        change = -change;
        benchmark::DoNotOptimize(
            table.edits->setValues(table.model->allCells(), {CellOperation::add, change}));
        table.map.undo.clear();
    }
}
BENCHMARK(typeIntoAllCells)->Unit(benchmark::kMicrosecond);

/// Fits all tables over the MAP axis anew.
void moveBreakpoint(benchmark::State& state) {
    OpenVeTable table;
    for (auto _ : state) {
        benchmark::DoNotOptimize(table.edits->setBreakpoint(TableSide::x, 3, 55));
        table.map.undo.clear();
    }
}
BENCHMARK(moveBreakpoint)->Unit(benchmark::kMicrosecond);

} // namespace
