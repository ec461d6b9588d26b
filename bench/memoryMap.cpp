/*
 * Times loading a memory map from its XML definition, finding and reading a variable, and undoing
 * a change. All but the loading benchmark share one map, which loadedMap fills at its first call.
 * What a benchmark changes in it therefore remains for those that run later.
 */
#include "Application/memoryMap/memoryMap.h"
#include "Application/memoryMap/definitionFile.h"

#include <benchmark/benchmark.h>

/// Variables are looked up by name all over the program: in under 100 ns.

namespace {

const wxString definition = QOR_SOURCE_DIR "/data/XML/project/version3_075.xml";

eMemoryMap& loadedMap() {
    static eMemoryMap map;
    if (map.variables().empty() && !map.parseXMLFile(definition, 3075)) std::abort();
    return map;
}

void loadMemoryMap(benchmark::State& state) {
    // The document is loaded before the loop, so the turns time only the filling of the map from
    // XML that is already in memory.
    const auto document = loadDefinitionFile(definition);
    eMemoryMap map;
    for (auto _ : state)
        benchmark::DoNotOptimize(map.parseXML(*(*document)->GetRoot(), definition, 3075));
}
BENCHMARK(loadMemoryMap)->Unit(benchmark::kMillisecond);

void findVariableByLiteral(benchmark::State& state) {
    eMemoryMap& map = loadedMap();
    for (auto _ : state)
        benchmark::DoNotOptimize(map.getVariable("fuelRailBasepressure"));
}
BENCHMARK(findVariableByLiteral);

void findVariableByText(benchmark::State& state) {
    eMemoryMap& map = loadedMap();
    const wxString name = "fuelRailBasepressure";
    for (auto _ : state)
        benchmark::DoNotOptimize(map.getVariable(name));
}
BENCHMARK(findVariableByText);

void readVariable(benchmark::State& state) {
    const eMemoryMapEntry& variable = *loadedMap().getVariable("fuelRailBasepressure");
    for (auto _ : state)
        benchmark::DoNotOptimize(variable.getValue());
}
BENCHMARK(readVariable);

void undoAndRedoOneCell(benchmark::State& state) {
    eMemoryMap& map = loadedMap();
    map.undo.addOperation("cell");
    map.getTable("veTable")->setRawCell(3, 3, 500);
    // Undo and redo come in pairs, so each turn starts from the same state, with the one operation
    // done.
    for (auto _ : state) {
        benchmark::DoNotOptimize(map.undo.undo());
        benchmark::DoNotOptimize(map.undo.redo());
    }
    map.undo.clear();
}
BENCHMARK(undoAndRedoOneCell);

} // namespace
