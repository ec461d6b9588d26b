/*
 * Turns an XML definition of log channels into a LogMapDefinition. readLogMap loads the file and
 * passes its root to readDocument, which reads the channels in document order, then the presets
 * and the version. Only the live role goes on to the check for guid gaps, the frame layout and the
 * groups. The frame layout and the indices in the groups both rest on the order of the channel
 * vector, so nothing may reorder it. Failures travel up as Result and gain context on the way:
 * readChannels adds the XML line, readLogMap the path.
 */
#include "Application/liveData/logMapReader.h"

#include "Application/liveData/logFrame.h"
#include "Application/memoryMap/bitFieldPacker.h"
#include "Application/memoryMap/definitionFile.h"
#include "Application/memoryMap/symbolAttributes.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"

#include <wx/arrstr.h>

#include <cmath>
#include <set>
#include <utility>

namespace {

// Splits a comma-separated list, where a leading "!" negates a name: "Engine,!Debug" gives
// {Engine, false} and {Debug, true}. The '\0' switches off wxSplit's escape character, so a
// backslash stays an ordinary letter. Only the ends of the whole text are trimmed, not the pieces
// between commas.
std::vector<eLogMapEntry::Membership> readMemberships(const wxString& text) {
    std::vector<eLogMapEntry::Membership> memberships;
    for (const wxString& piece : wxSplit(wxString(text).Trim().Trim(false), ',', '\0')) {
        const bool negated = piece.StartsWith("!");
        memberships.push_back({negated ? piece.Mid(1) : piece, negated});
    }
    // Blank text splits into nothing, yet a channel keeps at least one membership, here with the
    // text as it was given.
    if (memberships.empty()) memberships.push_back({text, false});
    return memberships;
}

// A negative divider in the file means a multiplier: -4 becomes -1 / -4 = 0.25, and dividing by
// that multiplies by 4. Zero counts as 1, so that nobody divides by zero later.
float readDivider(const SymbolAttributes& attributes) {
    const float divider = attributes.number("divider", 1);
    if (divider == 0) return 1;
    return divider < 0 ? -1 / divider : divider;
}

AlarmCondition readAlarmCondition(const wxString& text) {
    if (text == "gt") return AlarmCondition::greater;
    return text == "lt" ? AlarmCondition::lower : AlarmCondition::none;
}

/// Makes sure that the guids of one file are lasting numbers: each channel has its own, and none is left out.
class GuidCheck {
public:
    /// A guid that is no number leaves the channel without one.
    Result<void> assign(eLogMapEntry& channel, const wxString& text) {
        long guid = 0;
        // Returns success without touching the channel or m_used, so such a channel does not take
        // part in the search for gaps either.
        if (!text.ToCLong(&guid)) return {};
        const wxString subject = localizedText(Text::logChannelPrefix) + channel.name;
        // Has a message of its own, so it is tested before the general range.
        if (guid == noChannelId) return Failure{subject + localizedText(Text::undefinedGuidSuffix)};
        if (guid < 0 || guid > lastFrameChannelId)
            return Failure{subject + localizedText(Text::invalidGuidSuffix, static_cast<int>(guid))};
        // The insertion is also the test: `second` is false if the number was there already. The
        // channel gets its guid only after this last check has passed.
        if (!m_used.insert(static_cast<int>(guid)).second)
            return Failure{subject + localizedText(Text::duplicatedGuidSuffix, static_cast<int>(guid))};
        channel.guid = static_cast<ChannelId>(guid);
        return {};
    }

    // Reports the unused numbers below the highest guid, one per line: with 0, 1 and 4 in use,
    // these are 2 and 3. It makes sense only after the last assign, as a later channel may still
    // fill a gap. Without guids there is nothing to report.
    Result<void> finish() const {
        wxArrayString gaps;
        for (int guid = 0; guid < (m_used.empty() ? 0 : *m_used.rbegin()); ++guid)
            if (!m_used.contains(guid)) gaps.Add(localizedText(Text::logChannelGuidMissing, guid));
        if (gaps.empty()) return {};
        return Failure{wxJoin(gaps, '\n', '\0')};
    }

private:
    // Sorted, so that its last element is the highest guid.
    std::set<int> m_used;
};

/// Without a check the channel gets no guid.
Result<eLogMapEntry> readChannel(const wxXmlNode& symbol, GuidCheck* guids, const eMemoryMap* project) {
    const SymbolAttributes attributes(symbol);
    eLogMapEntry channel;
    channel.name = attributes.text("name", "undefined variable");
    // Five degrees Celsius of difference are nine degrees Fahrenheit, without the 32 that a
    // temperature would need on top. readSamples hands this flag to toImperial.
    channel.temperatureDifference = channel.name == "coolantFanHyst";
    if (const auto result = channel.setType(attributes.text("type", "unknown type")); !result)
        return Failure{result.error()};
    if (const auto result = channel.setStorage(attributes.text("storage", "unknown storage")); !result)
        return Failure{channel.name + ": " + result.error()};
    channel.elementCount = attributes.integer("logFreqMult", 1);
    // Zero would make readSamples and decodeAs divide by zero. The upper bound also ensures that
    // the buffer of decodeAs holds at least 16 frames.
    if (channel.elementCount < 1 || channel.elementCount > eLogFrame::maxDataSize)
        return Failure{wxString::Format("%s: logFreqMult %d", channel.name, channel.elementCount)};
    // Needs the storage set above, from which the bit width comes.
    if (channel.bitWidth() > 0 && channel.elementCount > 1)
        return Failure{channel.name + ": a bit field has one sample in a frame"};

    channel.userName = attributes.text("userName");
    if (channel.userName.empty()) channel.userName = channel.name;
    const wxString unit = attributes.text("unit");
    channel.setUnit(unit == "C" ? wxString(L"°C") : unit);
    channel.divider = readDivider(attributes);
    channel.offset = attributes.wholePart("offset", 0);
    channel.groups = readMemberships(attributes.text("group", "unknown"));

    channel.gauge = attributes.integer("gauge", 0) > 0;
    channel.gaugeMin = channel.display.min = attributes.number("gaugeMin", 0);
    channel.gaugeMax = channel.display.max = attributes.number("gaugeMax", 1);
    channel.tick = attributes.number("tick", 100);
    channel.gaugeDiv = attributes.integer("gaugeDiv", 1);
    channel.precision = attributes.integer("precision", 0);
    // The limits fall back to the gauge's range, so they are read after it: with gaugeMax 8000 and
    // no maxLimit, the upper limit is 8000.
    channel.minLimit = attributes.number("minLimit", channel.gaugeMin);
    channel.maxLimit = attributes.number("maxLimit", channel.gaugeMax);

    channel.analogInput = attributes.integer("evaluatorIndex", 0);
    channel.project = project;
    // getMaxValue is called on the half-filled channel, so whatever it reads has to be assigned
    // above this line.
    channel.display.redline = attributes.number("redStart", channel.getMaxValue(false));
    channel.display.alarm = attributes.number("alarm", channel.getMaxValue(false));
    channel.display.alarmCondition = readAlarmCondition(attributes.text("alarmCond", "0"));

    channel.interpolate = attributes.integer("interpolate", 1) > 0;
    channel.priority = attributes.integer("priority", 255);
    channel.colour = attributes.integer("color", 0);
    channel.channel = attributes.wholePart("channel", 0);
    channel.eVistarnTicks = attributes.integer("eVistarnTicks", 9);
    channel.neroxOnly = attributes.integer("neroxOnly", 0) != 0;
    channel.vetranoOnly = attributes.integer("vetranoOnly", 0) != 0;
    // A missing attribute is checked like a written 65535. It is not passed over as text that is
    // no number would be.
    if (guids)
        if (const auto result = guids->assign(channel, attributes.text("guid", "65535")); !result)
            return Failure{result.error()};
    return channel;
}

/// Gives the list's items to the channels read so far that use it.
void readValueList(const wxXmlNode& element, std::vector<eLogMapEntry>& channels) {
    ValueList list;
    list.name = element.GetAttribute("name", "undefined variable");
    list.exported = attributeAsLong(&element, "export", 1) > 0;
    list.bitFlags = attributeAsLong(&element, "bitfield", 0) != 0;
    for (const wxXmlNode& item : XmlChildren(&element, "list"))
        list.items.push_back(
            {SymbolAttributes(item).integer("value", 0), item.GetAttribute("name", "undefined param")});
    // Each matching channel gets its own copy. A later list of the same name replaces it, and
    // channels that follow the list in the file are not reached.
    for (eLogMapEntry& channel : channels)
        if (channel.listName() == list.name) channel.values = list;
}

/// Gives every channel its place in the frame and returns the frame's size.
Result<int> layoutFrame(std::vector<eLogMapEntry>& channels) {
    BitFieldPacker packer;
    for (eLogMapEntry& channel : channels) {
        packer.place(channel);
        // Can be tested only after place, which settles the byte offset. A word with 4 samples at
        // byte 10 ends at 10 + 2 × 4 = 18; ending exactly at the limit still fits.
        if (channel.byteOffset + channel.getStorageSize() * channel.elementCount > eLogFrame::maxDataSize)
            return Failure{
                wxString::Format("%s: behind the frame's %d bytes", channel.name, eLogFrame::maxDataSize)};
    }
    return packer.finish();
}

// Walks the elements in file order and stops at the first bad channel. Elements of other names are
// skipped without an error, but a result without any channel is a failure.
Result<std::vector<eLogMapEntry>> readChannels(const wxXmlNode* variables, GuidCheck* guids,
                                               const eMemoryMap* project) {
    std::vector<eLogMapEntry> channels;
    for (const wxXmlNode& element : XmlChildren(variables)) {
        if (element.GetName() == "symbol") {
            auto channel = readChannel(element, guids, project);
            if (!channel)
                return Failure{wxString::Format("%s (line %d)", channel.error(), element.GetLineNumber())};
            channels.push_back(std::move(*channel));
        } else if (element.GetName() == "paramlist") {
            readValueList(element, channels);
        }
    }
    if (channels.empty()) return Failure{"frameData: no channels"};
    return channels;
}

// Colour code that deriveGroup gives to a negated member in place of the channel's own.
constexpr int negatedColour = 7;

eLogSymbol readGroup(const wxXmlNode& element, const NameIndex& byName) {
    eLogSymbol group{element.GetAttribute("name", "undefined symbol"), {}};
    for (const wxXmlNode& item : XmlChildren(&element, "item")) {
        // Items that name no known channel are dropped silently, so a group may end up shorter
        // than in the file, or empty.
        const int index = byName.find(item.GetAttribute("name", "undefined item"));
        if (index >= 0)
            group.members.push_back({index, static_cast<int>(attributeAsLong(&item, "color", 0))});
    }
    return group;
}

// Members come in channel order. A channel with colour 3 that lists "!Engine" is still a member of
// Engine, but with colour 7.
eLogSymbol deriveGroup(const wxString& name, std::span<const eLogMapEntry> channels) {
    eLogSymbol group{name, {}};
    for (int i = 0; i < std::ssize(channels); ++i)
        for (const eLogMapEntry::Membership& membership : channels[i].groups)
            if (membership.group == name)
                group.members.push_back({i, membership.negated ? negatedColour : channels[i].colour});
    return group;
}

/// The names of all groups that the channels say they belong to, in order of appearance. "Debug" is none: it
/// marks channels that only developers want to see.
std::vector<wxString> collectGroupNames(std::span<const eLogMapEntry> channels) {
    // The linear search keeps the order of appearance. Names are compared with their case, so
    // "Engine" and "engine" are two groups. Since readMemberships has cut off the "!", a negated
    // Debug is left out too.
    std::vector<wxString> names;
    for (const eLogMapEntry& channel : channels)
        for (const eLogMapEntry::Membership& membership : channel.groups)
            if (membership.group != "Debug" && std::ranges::find(names, membership.group) == names.end())
                names.push_back(membership.group);
    return names;
}

/// An ordered list of channels with a colour code for each group. A definition without groups gets one for
/// each group name.
std::vector<eLogSymbol> readLogGroups(const wxXmlNode* logGroups, std::span<const eLogMapEntry> channels) {
    // readGroup stores what find returns as a channel index, so every channel is added, in vector
    // order.
    NameIndex byName(NameIndex::Case::sensitive);
    for (const eLogMapEntry& channel : channels)
        byName.add(channel.name);
    std::vector<eLogSymbol> groups;
    for (const wxXmlNode& element : XmlChildren(logGroups, "group"))
        groups.push_back(readGroup(element, byName));
    // A single group element in the file is enough to switch off the derived groups altogether.
    if (!groups.empty()) return groups;

    std::vector<wxString> names = collectGroupNames(channels);
    // Ignores case, so "fuel" comes after "Engine". Being stable, it leaves names that differ only
    // in case in their order of appearance.
    std::ranges::stable_sort(names, [](const wxString& a, const wxString& b) { return a.CmpNoCase(b) < 0; });
    for (const wxString& name : names)
        groups.push_back(deriveGroup(name, channels));
    return groups;
}

Result<LogMapDefinition> readDocument(const wxXmlNode* root, eLogMap::Role role, const eMemoryMap* project) {
    const bool isLive = role == eLogMap::Role::live;
    GuidCheck guids;
    auto channels = readChannels(findXmlChild(findXmlChild(root, "frameData"), "variables"),
                                 isLive ? &guids : nullptr, project);
    if (!channels) return Failure{channels.error()};

    LogMapDefinition definition;
    definition.channels = std::move(*channels);
    for (const wxXmlNode& preset : XmlChildren(findXmlChild(root, "presets"), "preset"))
        definition.presets.push_back(readLogPreset(preset));
    double version = 0;
    // ToCDouble expects a decimal point whatever the user's locale is. Rounding matters because
    // the product can lie just below the whole number: "3.075" has to give 3075. A missing or
    // unreadable version leaves the firmware at 0.
    if (root->GetAttribute("version").ToCDouble(&version))
        definition.firmware = static_cast<int>(std::lround(1000 * version));
    // For other roles the frame size stays 0, the groups stay empty and the channels are not
    // placed in a frame.
    if (!isLive) return definition;

    if (const auto result = guids.finish(); !result) return Failure{result.error()};
    const auto frameSize = layoutFrame(definition.channels);
    if (!frameSize) return Failure{frameSize.error()};
    definition.frameSize = *frameSize;
    definition.groups = readLogGroups(findXmlChild(root, "logGroups"), definition.channels);
    return definition;
}

} // namespace

// The document stays in a local variable because the nodes that readDocument walks through belong
// to it.
Result<LogMapDefinition> readLogMap(const wxString& path, eLogMap::Role role, const eMemoryMap* project) {
    const auto document = loadDefinitionFile(path);
    if (!document) return Failure{document.error()};
    auto definition = readDocument((*document)->GetRoot(), role, project);
    if (!definition) return Failure{definition.error() + "\n" + path};
    return definition;
}
