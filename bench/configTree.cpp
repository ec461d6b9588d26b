/*
 * Times the steps from the definition files to what the explorer and the parameter pages show. The
 * memory map, the tree and the two live maps are read first; the explorer's records are built from
 * the tree and the live map, and the search and the page descriptions work on the results. Apart
 * from the first benchmark, this loading is done before the timed loop, and a failure there ends
 * the program.
 */
#include "Application/configTree/configTree.h"
#include "Application/configTree/explorerSearch.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/definitionFile.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/parameterPage.h"
#include "Foundation/settings/appSettings.h"

#include <benchmark/benchmark.h>

/// A switch to another firmware reads everything in under 60 ms. A key in the search box filters the explorer
/// in under 10 ms. The largest parameter page is described in well under 5 ms, since every edit asks for it.

namespace {

const wxString definition = QOR_SOURCE_DIR "/data/XML/project/version3_075.xml";
const wxString liveDefinition = QOR_SOURCE_DIR "/data/XML/log/version3_075.xml";
const wxString referenceDefinition = QOR_SOURCE_DIR "/data/XML/log/version2_156.xml";

struct Definitions {
    // Members are constructed in this order, so the settings are installed before the maps and the
    // tree come into being, and stay until these are gone.
    eAppSettings settings;
    ProgramObject<eAppSettings> installed{settings};
    eMemoryMap map;
    eConfigTreeStructure tree;
    LiveData liveData;

    // The map must be filled before the tree, which is parsed from the same document with the map
    // at hand. The first file that fails ends the load with false, and what was read before it
    // stays in place.
    bool load() {
        const auto document = loadDefinitionFile(definition);
        if (!document || !map.parseXML(*(*document)->GetRoot(), definition, 3075)) return false;
        tree.parseXML(*(*document)->GetRoot(), map);
        return liveData.liveMap.parseXMLFile(liveDefinition) &&
               liveData.referenceMap.parseXMLFile(referenceDefinition);
    }
};

void loadAllDefinitions(benchmark::State& state) {
    Definitions definitions;
    for (auto _ : state)
        if (!definitions.load()) state.SkipWithError("a definition does not load");
}
BENCHMARK(loadAllDefinitions)->Unit(benchmark::kMillisecond);

void loadConfigTree(benchmark::State& state) {
    Definitions definitions;
    if (!definitions.load()) std::abort();
    // load() hands out no document, so the file is read once more here; the loop then times the
    // parsing of the tree alone.
    const auto document = loadDefinitionFile(definition);
    for (auto _ : state)
        definitions.tree.parseXML(*(*document)->GetRoot(), definitions.map);
}
BENCHMARK(loadConfigTree)->Unit(benchmark::kMillisecond);

void buildExplorer(benchmark::State& state) {
    Definitions definitions;
    if (!definitions.load()) std::abort();
    ExplorerRecords records;
    for (auto _ : state)
        records.build(definitions.tree, definitions.liveData.liveMap);
}
BENCHMARK(buildExplorer)->Unit(benchmark::kMillisecond);

void searchThreeWords(benchmark::State& state) {
    Definitions definitions;
    if (!definitions.load()) std::abort();
    ExplorerRecords records;
    records.build(definitions.tree, definitions.liveData.liveMap);
    for (auto _ : state)
        benchmark::DoNotOptimize(searchExplorer(records, "e boost table"));
}
BENCHMARK(searchThreeWords)->Unit(benchmark::kMillisecond);

// Walks the groups in depth and hands the best page so far from call to call. Only a larger page
// replaces it, so of pages with 12, 30 and 30 parameters the first with 30 wins. The result is
// null as long as no page was met.
const eParamBlock* largestPage(const eTreeGroup& group, const eParamBlock* largest) {
    for (const auto& child : group.children) {
        if (child->isGroup()) {
            largest = largestPage(static_cast<const eTreeGroup&>(*child), largest);
            continue;
        }
        const auto& page = static_cast<const eParamBlock&>(*child);
        if (!largest || page.params.size() > largest->params.size()) largest = &page;
    }
    return largest;
}

void describeLargestPage(benchmark::State& state) {
    Definitions definitions;
    if (!definitions.load()) std::abort();
    const eParamBlock* largest = nullptr;
    for (const eItem* item : definitions.tree.items())
        largest = largestPage(*item, largest);
    for (auto _ : state)
        benchmark::DoNotOptimize(describeParameters(*largest, definitions.map, definitions.tree));
    // Tells which page was measured, as the definition file decides that.
    state.SetLabel(largest->windowName.utf8_string());
}
BENCHMARK(describeLargestPage)->Unit(benchmark::kMillisecond);

/// Lists of outputs and inputs are the slowest rows.
void describePageWithPins(benchmark::State& state) {
    Definitions definitions;
    if (!definitions.load()) std::abort();
    const eParamBlock* page = definitions.tree.findParamBlock("Sensors and inputs", "Other temperatures");
    for (auto _ : state)
        benchmark::DoNotOptimize(describeParameters(*page, definitions.map, definitions.tree));
}
BENCHMARK(describePageWithPins)->Unit(benchmark::kMillisecond);

} // namespace
