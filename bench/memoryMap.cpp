#include "Application/memoryMap/memoryMap.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/definitionFile.h"

#include <benchmark/benchmark.h>
#include <wx/log.h>

namespace {

const wxString definition = QOR_SOURCE_DIR "/data/XML/project/version3_075.xml";
const wxString liveDefinition = QOR_SOURCE_DIR "/data/XML/log/version3_075.xml";
const wxString referenceDefinition = QOR_SOURCE_DIR "/data/XML/log/version2_156.xml";

eMemoryMap& loadedMap() {
    static eMemoryMap map;
    if (map.variables().empty() && !map.parseXMLFile(definition, 3075)) std::abort();
    return map;
}

/// What a switch to another firmware version reads, but for the configuration tree.
void loadDefinitions(benchmark::State& state) {
    const wxLogNull quiet;
    eMemoryMap map;
    eLogMap liveMap;
    eLogMap referenceMap(eLogMap::Role::reference);
    for (auto _ : state) {
        benchmark::DoNotOptimize(map.parseXMLFile(definition, 3075));
        benchmark::DoNotOptimize(liveMap.parseXMLFile(liveDefinition));
        benchmark::DoNotOptimize(referenceMap.parseXMLFile(referenceDefinition));
    }
}
BENCHMARK(loadDefinitions)->Unit(benchmark::kMillisecond);

void loadMemoryMap(benchmark::State& state) {
    const wxLogNull quiet;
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
    for (auto _ : state) {
        benchmark::DoNotOptimize(map.undo.undo());
        benchmark::DoNotOptimize(map.undo.redo());
    }
    map.undo.clear();
}
BENCHMARK(undoAndRedoOneCell);

} // namespace
