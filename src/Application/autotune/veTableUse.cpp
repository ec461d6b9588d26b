/*
 * Decides for a frame which VE table was in use, from the table set that the frame reports and, if
 * the project blends by fuel, from the ethanol content. Project settings are read once, in the
 * constructor, so a change to them needs a new object. Every doubt ends in 0.
 */
#include "Application/autotune/veTableUse.h"

#include "Application/liveData/logFrame.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisPosition.h"
#include "Application/tables/tableSnapshot.h"

#include <cmath>

VeTableUse::VeTableUse(const eMemoryMap& project, const eLogMap& channels)
    : m_set(channels.findChannel("tablesSet")), m_ethanol(channels.findChannel("flexFuelEthanolContent")),
      m_hasSwitch(project.getRawValueByName("tablesSwitchInput") != 0),
      m_switchesVe(project.getRawValueByName("tablesSwitchVE") != 0),
      m_blendsByFuel(project.getRawValueByName("flexFuelSensorSource") != 0 &&
                     project.getRawValueByName("flexFuelBlendTables") != 0),
      m_blendFrames(int(std::ceil(project.getVariableValue("tablesSwitchTime") * logFrameRate))) {
    // Without this table the shares stay empty, and tableByFuel answers 0.
    const eMemoryMapTblEntry* shares = project.getTable("flexFuelBlend");
    if (!shares) return;
    m_ethanolBins = breakpointsOf(project.getTable(shares->xBins), shares->width);
    m_shares = breakpointsOf(shares, shares->width);
}

int VeTableUse::tableIn(const eLogFrame& frame) const {
    if (!m_set) return 0;
    const int switched = m_switchesVe && m_set->rawValueIn(frame.bytes) != 0 ? 2 : 1;
    if (!m_blendsByFuel) return switched;
    // Fuel that says 2 beside a frame that says 1 gives 2 without a switch, but 0 with one.
    const int blended = tableByFuel(frame);
    // Where the fuel alone decides, the frames need not name a set. A switch has to agree with it.
    return blended == switched || (blended == 2 && !m_hasSwitch) ? blended : 0;
}

int VeTableUse::tableByFuel(const eLogFrame& frame) const {
    // The interpolation reads the share at index and the one behind it, so it takes at least two.
    if (!m_ethanol || m_shares.size() < 2) return 0;
    const auto [index, fraction] = positionOn(m_ethanolBins, m_ethanol->valueIn(frame, false));
    const double share = std::lerp(m_shares[index], m_shares[index + 1], fraction);
    // Only the ends name a table: a share of 25 means that both contribute, hence 0.
    return share <= 0 ? 1 : share >= 100 ? 2 : 0;
}
