#pragma once

#include "Application/liveData/channelPlaces.h"
#include "Application/liveData/logMapEntry.h"
#include "Application/memoryMap/nameIndex.h"
#include "Foundation/helpers/result.h"
#include "Foundation/settings/logPreset.h"

#include <wx/string.h>

#include <functional>
#include <span>
#include <vector>

class MathChannelSource;
struct LogMapDefinition;

/// A list of channels that belong together on the screen, in the order in which they are shown.
struct eLogSymbol {
    struct Member {
        int index = 0; ///< record index in the live map
        int colour = 0;
    };
    wxString name;
    std::vector<Member> members;
};

/// The description of a live frame: its channels in frame order, with their groups and presets.
///
/// Two of them exist. The live map describes the frames of the current firmware. The reference map holds the
/// channel list of firmware 2.156, in whose numbering user CAN streams store their channels: only names and
/// places count there, so it has neither guids nor a frame.
///
/// The map holds no values: a record reads them from a frame (`valueIn`), `readSamples` from many.
class eLogMap {
public:
    enum class Role { live, reference };

    /// `project` calibrates the analog inputs that channels can be bound to.
    explicit eLogMap(Role role = Role::live, const eMemoryMap* project = nullptr)
        : m_role(role), m_project(project) {}

    /// Replaces everything with the definition in this file. After a failure the map is empty.
    Result<void> parseXMLFile(const wxString& path);

    int channelCount() const { return static_cast<int>(m_channels.size()); }
    std::span<eLogMapEntry> channels() { return m_channels; }
    std::span<const eLogMapEntry> channels() const { return m_channels; }
    /// The record with this index. An index outside the map gives record 1, the first that names a channel.
    eLogMapEntry& entryAt(int index);
    const eLogMapEntry& entryAt(int index) const;

    int frameSize() const { return m_frameSize; } ///< bytes of channel data in a live frame
    int longestName() const;                      ///< characters of the longest channel name
    const std::vector<eLogPreset>& presets() const { return m_presets; }
    const std::vector<eLogSymbol>& groups() const { return m_groups; }
    const eLogSymbol* findGroup(const wxString& name) const;
    /// Grows with every load: values computed through an older layout are void.
    int revision() const { return m_revision; }
    const ChannelPlaces& layout() const { return m_layout; }
    int firmware() const { return m_firmware; } ///< whose frames these are, as version × 1000

    eLogMapEntry* findChannel(SymbolName name);
    const eLogMapEntry* findChannel(SymbolName name) const;
    /// Record index of the first channel with exactly this name, or `noChannel`.
    int findChannelIndex(SymbolName name) const { return m_byName.find(name); }

    /// From an id, as files and settings hold it, to the channel: groups and math channels stay what they
    /// are, a frame channel becomes its record index. `noChannel` when the map lacks it.
    int getChannelIndex(int id) const;
    /// The way back. An index outside the map gives the id of record 1, `noChannel` gives `noChannelId`.
    ChannelId getChannelId(int channel) const;
    /// Record index of an array group's element, counted from 1, or `noChannel`.
    int getSpecialChannelIndex(int groupId, int element) const;

    /// Told when a load has placed the channels elsewhere: frames from before can only be read by the map as
    /// it was.
    std::function<void(const eLogMap& before)> layoutChanged = [](const eLogMap&) {};

    /// Where math channels are looked up; null while the program knows none.
    MathChannelSource* mathChannels = nullptr;

    /// Forgets how far the scales of autoscaled channels have grown. For whoever loads another log.
    void resetObservedRanges();

private:
    void adopt(LogMapDefinition definition, const wxString& path);

    Role m_role;
    const eMemoryMap* m_project;
    std::vector<eLogMapEntry> m_channels;
    eLogMapEntry m_missingChannel; ///< stands in while the map is empty; reads 0
    std::vector<eLogPreset> m_presets;
    std::vector<eLogSymbol> m_groups;
    NameIndex m_byName{NameIndex::Case::sensitive};
    std::vector<int> m_indexById; ///< record index of every frame channel id
    int m_frameSize = 0;
    int m_revision = 0;
    ChannelPlaces m_layout;
    int m_firmware = 0;
};
