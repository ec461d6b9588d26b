/*
 * Reads a table at the engine's present state, over axes that project settings can exchange. The
 * constructor finds the axes, `at` renews them from time to time, and each axis names the live
 * channel whose value is taken from the car state.
 */
#include "Simulator/chosenTable.h"

#include "Application/tables/axisUsers.h"

namespace {

constexpr double axesLast = 0.1; ///< seconds

/// What an axis asks about the engine, by its live channel.
double valueOn(const eMemoryMapTblEntry* axis, const CarState& car) {
    static const struct {
        const char* channel;
        double CarState::*value;
    } quantities[] = {{"MAP", &CarState::map}, {"TPS", &CarState::throttle}, {"PPS", &CarState::pedal},
                      {"RPM", &CarState::rpm}, {"CLT", &CarState::clt},      {"IAT", &CarState::iat}};
    for (const auto& [channel, value] : quantities)
        if (axis && axis->logdep == channel) return car.*value;
    // Reached for a missing axis and for a channel that is not listed.
    return 0;
}

} // namespace

// Keeps the pointers to map and name, so both must outlive the object.
ChosenTable::ChosenTable(eMemoryMap& map, const eConfigTreeStructure* tree, const char* name)
    : m_map(&map), m_node(tree ? findTableNode(name, *tree) : nullptr), m_name(name) {
    if (m_node)
        m_axes = axesOf(*m_node, map);
    else if (const eMemoryMapTblEntry* table = map.getTable(name))
        m_axes = {map.getTable(table->xBins), map.getTable(table->yBins)};
}

double ChosenTable::at(const CarState& car, double seconds) {
    // Time adds up only with a node. At 40 ms a call, the third reaches 0.12 s and renews the
    // axes.
    if (m_node && (m_age += seconds) > axesLast) {
        m_axes = axesOf(*m_node, *m_map);
        m_age = 0;
    }
    return Calibration(*m_map).table(m_name, m_axes.x, valueOn(m_axes.x, car), m_axes.y,
                                     valueOn(m_axes.y, car));
}
