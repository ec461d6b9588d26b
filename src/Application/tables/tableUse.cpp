/*
 * Works out which table of a pair is in use at a log frame, and why the given one rests. The
 * constructor reads the settings once, so the answers follow the project as it was then. tableIn
 * combines two sources, the channel of a switch and the ethanol content, and gives 0 where they
 * leave it open.
 */
#include "Application/tables/tableUse.h"

#include "Application/liveData/logFrame.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisPosition.h"
#include "Application/tables/tableSnapshot.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>
#include <cmath>

namespace {

struct Pair {
    // The place in here gives the table its number, 1 or 2, so the order counts.
    const char* tables[2];
    const char* isSwitched; ///< with the table set
    const char* ownSwitch;  ///< of this pair alone; empty without
    const char* blend;      ///< likewise: mixes both
    const char* channel;    ///< tells which one it is
};
constexpr Pair pairs[] = {
    {{"veTable", "veTable2"}, "tablesSwitchVE", "", "", "tablesSet"},
    {{"ignTable", "ignTable2"}, "tablesSwitchIgn", "", "", "tablesSet"},
    {{"lambdaTable", "lambdaTable2"}, "tablesSwitchLambda", "", "", "tablesSet"},
    {{"boostTarget1", "boostTarget2"},
     "tablesSwitchBoost",
     "boostTarget2Input",
     "boostBlendTargetSource",
     "boostTargetTable"},
};

} // namespace

TableUse::TableUse(const wxString& table, const eMemoryMap& project, const eLogMap& channels) {
    // An empty name counts as off, without asking the project.
    const auto isOn = [&](const char* setting) {
        return *setting && project.getRawValueByName(ifDefined(setting)) != 0;
    };
    if (table.StartsWith("ignTable") && isOn("lockIgnition"))
        m_lockedAngle = wxString::Format("%g", project.getVariableValue("lockIgnitionAngle"));
    for (const Pair& pair : pairs) {
        const auto place = std::ranges::find_if(pair.tables, [&](const char* name) { return table == name; });
        if (place == std::end(pair.tables)) continue;
        m_number = static_cast<int>(place - pair.tables) + 1;
        m_isBlended = isOn(pair.blend);
        m_isSwitched = isOn(pair.isSwitched) || isOn(pair.ownSwitch);
        m_hasSwitch = isOn("tablesSwitchInput");
        m_choice = channels.findChannel(ifDefined(pair.channel));
        // Rounded up, so that a part of a frame counts as a whole one: 7.2 becomes 8.
        m_blendFrames =
            int(std::ceil(project.getVariableValue(ifDefined("tablesSwitchTime")) * logFrameRate));
    }
    // Without fuel blending the shares stay empty, by which tableIn knows to go by the switch
    // alone.
    const eMemoryMapTblEntry* const shares = project.getTable(ifDefined("flexFuelBlend"));
    if (!shares || !isOn("flexFuelSensorSource") || !isOn("flexFuelBlendTables")) return;
    m_ethanol = channels.findChannel(ifDefined("flexFuelEthanolContent"));
    m_ethanolBins = breakpointsOf(project.getTable(shares->xBins), shares->width);
    // The first row of cells, read like breakpoints so that each share lines up with its ethanol
    // bin.
    m_shares = breakpointsOf(shares, shares->width);
}

/// 1 or 2; 0 while both have a share, or when that is not known.
int TableUse::tableIn(const eLogFrame* frame) const {
    // Past this line a switched pair has both a channel and a frame, which the next line relies
    // on.
    if (m_isBlended || (m_isSwitched && (!m_choice || !frame))) return 0;
    const int switched = m_isSwitched && m_choice->rawValueIn(frame->bytes) != 0 ? 2 : 1;
    if (m_shares.empty()) return switched;
    // Without a switch input, 2 by fuel holds even against 1 by the channel. Fuel 1 against a
    // switched 2 gives 0.
    const int blended = frame && m_ethanol ? tableByFuel(*frame) : 0;
    // Where the fuel alone decides, the frames need not name a set. A switch has to agree with it.
    return blended == switched || (blended == 2 && !m_hasSwitch) ? blended : 0;
}

int TableUse::tableByFuel(const eLogFrame& frame) const {
    const auto [index, fraction] = positionOn(m_ethanolBins, m_ethanol->valueIn(frame, false));
    // Needs at least two shares, as the one after the index is read too. Halfway between 0 and 100
    // the share is 50, so both tables count and the result is 0.
    const double share = std::lerp(m_shares[index], m_shares[index + 1], fraction);
    return share <= 0 ? 1 : share >= 100 ? 2 : 0;
}

wxString TableUse::reasonToRest(const eLogFrame* frame) const {
    // A locked angle comes first, as it holds whichever table is chosen.
    if (!m_lockedAngle.empty()) return localizedText(Text::ignitionLockedAt, m_lockedAngle);
    // The subtraction names the other table of the pair: 2 for 1, and 1 for 2.
    return isOther(frame) ? localizedText(Text::tableSetNotInUse, 3 - m_number) : wxString();
}
