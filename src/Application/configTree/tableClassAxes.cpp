/*
 * Finds the names of the axis tables that a table can use. Both public functions run the same
 * lookup, once for X and once for Y: the list of the window class comes first, then the axis from
 * the table's own definition.
 */
#include "Application/configTree/tableClassAxes.h"

#include "Application/configTree/treeNodes.h"
#include "Application/memoryMap/memoryMap.h"

namespace {

/// An empty list leaves the axis of the table's definition.
struct ClassAxes {
    const char* wndClass;
    std::vector<wxString> x;
    std::vector<wxString> y;
};

// The two member pointers select the axis, so X and Y cannot drift apart in their rules. They must
// name the same axis.
std::vector<wxString> axesOf(const eParamBlock& node, const eMemoryMap& map,
                             std::vector<wxString> ClassAxes::*choice, wxString eMemoryMapTblEntry::*own) {
    static const ClassAxes classes[] = {
        {"eTable3DWithLoad", {"mapBins", "tpsBins"}, {}},
        {"eTable3DWithLoadAFR", {"mapBinsL8", "tpsBinsL8"}, {}},
        {"eTable3DIgnition", {"mapBins", "tpsBins"}, {}},
        {"eTable3DWithLoad8", {"mapBins8", "tpsBins8"}, {}},
        {"eTable3DWithLoad8B", {"mapBins8B", "tpsBins8B"}, {}},
        {"eTableInjAngle", {"mapBins8B", "tpsBins8B"}, {}},
        {"eTable3DVVTi", {"vvtiMapBins10", "vvtiTPSBins10"}, {}},
        {"eTable3DBoost", {"tpsBoostBins", "mapBoostBins", "targetBoostBins"}, {}},
        {"eTable3DEngineTorque", {"eTqMapBins8", "tpsBinsDSG", "dsgCombinedLoadBin"}, {}},
        {"eTable3DWithLoadWarmup", {}, {"mapBinsWarmup", "tpsBinsWarmup"}},
        {"eTableETCOpening", {}, {"dbwRPMBins", "dbwMAPBins"}},
    };
    const eMemoryMapTblEntry* table = map.getTable(node.variable);
    // Tested before the window class, so a table that the map lacks gets no axes even if its class
    // lists some.
    if (!table) return {};
    // An empty list counts as no match: "eTable3DWithLoadWarmup" offers two Y axes but falls
    // through to the table's own X axis.
    for (const ClassAxes& row : classes)
        if (node.wndClass == row.wndClass && !(row.*choice).empty()) return row.*choice;
    if ((table->*own).empty()) return {};
    return {table->*own};
}

} // namespace

std::vector<wxString> tableClassAxes(const eParamBlock& table, const eMemoryMap& map) {
    return axesOf(table, map, &ClassAxes::x, &eMemoryMapTblEntry::xBins);
}

std::vector<wxString> tableClassAxesForLoad(const eParamBlock& table, const eMemoryMap& map) {
    return axesOf(table, map, &ClassAxes::y, &eMemoryMapTblEntry::yBins);
}
