#include "Application/parameters/pinConflicts.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"

PinConflicts::PinConflicts(const eMemoryMap& map, const eConfigTreeStructure& tree)
    : m_tree(tree), m_claims(activeOutputClaims(map)) {
    for (const eMemoryMapEntry& variable : map.variables())
        if (const PinUse use = useOf(variable); use.pool != Pool::none) m_uses.push_back(use);
}

PinConflicts::PinUse PinConflicts::useOf(const eMemoryMapEntry& variable) {
    const bool isAnalogInput = variable.listName().StartsWith("analogInputs");
    if (!isAnalogInput && !selectsOutput(variable)) return {&variable, Pool::none, 0};
    const auto channels = isAnalogInput ? ecuInputs() : ecuOutputs();
    const int channel = findSelectedChannel(channels, variable);
    if (channel < 0) return {&variable, Pool::none, 0};
    return {&variable, isAnalogInput ? Pool::analogInputs : Pool::outputs, channels[channel].code};
}

bool PinConflicts::mayShare(const eMemoryMapEntry& a, const eMemoryMapEntry& b) {
    return (a.name.StartsWith("ignCyl") && b.name.StartsWith("ignCyl")) ||
           (a.listName() == "injectorIdx" && b.listName() == "injectorIdx");
}

wxString PinConflicts::conflictsOf(const eMemoryMapEntry& variable) const {
    wxString lines;
    const auto add = [&](const wxString& text) { lines += "- " + text + " \n"; };

    const PinUse own = useOf(variable);
    for (const OutputClaim& claim : m_claims)
        if (own.pool == Pool::outputs && claim.covers(own.code)) add(claim.reason);
    for (const PinUse& other : m_uses)
        if (own.pool == other.pool && own.code == other.code && other.variable != &variable &&
            !mayShare(variable, *other.variable))
            add(m_tree.variablePathText(other.variable->name));

    for (const OutputClaim& claim : m_claims) {
        if (variable.name != claim.variable) continue;
        for (const PinUse& other : m_uses)
            if (other.pool == Pool::outputs && claim.covers(other.code))
                add(m_tree.variablePathText(other.variable->name));
        for (const OutputClaim& other : m_claims)
            if (&other != &claim && other.firstCode <= claim.lastCode && claim.firstCode <= other.lastCode)
                add(other.place);
    }
    if (lines.empty()) return lines;
    return wxString::Format("The following entries have the same value as %s \n\n",
                            m_tree.variablePathText(variable.name)) +
           lines;
}
