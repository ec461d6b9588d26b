#include "Application/liveData/logMap.h"

#include "Application/liveData/arrayChannelGroups.h"
#include "Application/liveData/logMapReader.h"
#include "Foundation/helpers/runMode.h"

#include <wx/log.h>

#include <algorithm>
#include <optional>
#include <utility>

Result<void> eLogMap::parseXMLFile(const wxString& path) {
    wxLogStatus("Start parsing log map");
    auto definition = readLogMap(path, m_role, m_project);
    // A failed read adopts an empty definition, so that the tables are emptied and the revision
    // grows just as after a successful load.
    adopt(definition ? std::move(*definition) : LogMapDefinition(), path);
    if (!definition) return Failure{definition.error()};
    wxLogStatus("%d log variables found", channelCount());
    return {};
}

void eLogMap::adopt(LogMapDefinition definition, const wxString& path) {
    ChannelPlaces layout = placesOf(definition.channels);
    // The copy must be taken before the first member is overwritten. With an unchanged layout
    // there is none, and nobody is told.
    const auto before = layout == m_layout ? std::nullopt : std::optional(*this);
    m_layout = std::move(layout);
    ++m_revision;
    m_channels = std::move(definition.channels);
    m_presets = std::move(definition.presets);
    m_groups = std::move(definition.groups);
    m_frameSize = definition.frameSize;
    m_firmware = definition.firmware;

    m_byName.clear(path);
    // Ids without a channel keep `noChannel`. Should two channels share an id, the later one is
    // found.
    m_indexById.assign(lastFrameChannelId + 1, noChannel);
    for (int i = 0; i < channelCount(); ++i) {
        m_byName.add(m_channels[i].name);
        if (m_channels[i].guid != noChannelId) m_indexById[m_channels[i].guid] = i;
    }
    resetObservedRanges();
    // Comes last, so that whoever is told finds the new map complete beside the old one.
    if (before) layoutChanged(*before);
}

void eLogMap::resetObservedRanges() {
    for (eLogMapEntry& channel : m_channels)
        channel.observedMin = channel.observedMax = channel.getMinValue(false);
}

const eLogMapEntry& eLogMap::entryAt(int index) const {
    if (index >= 0 && index < channelCount()) return m_channels[index];
    return channelCount() > 1 ? m_channels[1] : m_missingChannel;
}

eLogMapEntry& eLogMap::entryAt(int index) {
    return const_cast<eLogMapEntry&>(std::as_const(*this).entryAt(index));
}

int eLogMap::longestName() const {
    std::size_t longest = 0;
    for (const eLogMapEntry& channel : m_channels)
        longest = std::max(longest, channel.name.length());
    return static_cast<int>(longest);
}

const eLogSymbol* eLogMap::findGroup(const wxString& name) const {
    const auto found = std::ranges::find(m_groups, name, &eLogSymbol::name);
    return found == m_groups.end() ? nullptr : &*found;
}

const eLogMapEntry* eLogMap::findChannel(SymbolName name) const {
    const int index = findChannelIndex(name);
    return index == noChannel ? nullptr : &m_channels[index];
}

eLogMapEntry* eLogMap::findChannel(SymbolName name) {
    return const_cast<eLogMapEntry*>(std::as_const(*this).findChannel(name));
}

int eLogMap::getChannelIndex(int id) const {
    // Client ids are their own index and must be sorted out before the table, which covers frame
    // channels only.
    if (isClientChannelId(id)) return id;
    return id >= 0 && id < std::ssize(m_indexById) ? m_indexById[id] : noChannel;
}

ChannelId eLogMap::getChannelId(int channel) const {
    if (channel == noChannel) return noChannelId;
    return isClientChannelId(channel) ? static_cast<ChannelId>(channel) : entryAt(channel).guid;
}

int eLogMap::getSpecialChannelIndex(int groupId, int element) const {
    const eArrayChannelGroup* group = findArrayChannelGroup(groupId);
    if (!group || element < 1 || element > group->elementCount) return noChannel;
    // Elements are found by name: a prefix "temp" and element 3 give "temp3".
    const int index = findChannelIndex(wxString::Format("%s%d", group->prefix, element));
    return index != noChannel && isVetrano() && m_channels[index].neroxOnly ? noChannel : index;
}
