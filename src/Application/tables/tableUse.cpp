#include "Application/tables/tableUse.h"

#include "Application/liveData/logFrame.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>

namespace {

struct Pair {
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
    const auto isOn = [&](const char* setting) {
        return *setting && project.getRawValueByName(ifDefined(setting)) != 0;
    };
    if (table.StartsWith("ignTable") && isOn("lockIgnition"))
        m_lockedAngle = wxString::Format("%g", project.getVariableValue("lockIgnitionAngle"));
    const bool isBlended = isOn("flexFuelSensorSource") && isOn("flexFuelBlendTables");
    for (const Pair& pair : pairs) {
        const auto place = std::ranges::find_if(pair.tables, [&](const char* name) { return table == name; });
        if (place == std::end(pair.tables) || isBlended || isOn(pair.blend)) continue;
        m_number = static_cast<int>(place - pair.tables) + 1;
        if ((isOn("tablesSwitchInput") && isOn(pair.isSwitched)) || isOn(pair.ownSwitch))
            m_choice = channels.findChannel(ifDefined(pair.channel));
    }
}

bool TableUse::isOther(const eLogFrame* frame) const {
    if (m_number == 0 || (m_choice && !frame)) return false;
    return m_number != (m_choice && m_choice->rawValueIn(frame->bytes) != 0 ? 2 : 1);
}

wxString TableUse::reasonToRest(const eLogFrame* frame) const {
    if (!m_lockedAngle.empty()) return localizedText(Text::ignitionLockedAt, m_lockedAngle);
    return isOther(frame) ? localizedText(Text::tableSetNotInUse, 3 - m_number) : wxString();
}
