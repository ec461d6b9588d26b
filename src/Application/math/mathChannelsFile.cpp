/*
 * Carries a set of math channels to an XML file and back. Reading compiles each formula anew, then
 * binds the program's references by position to the stored ids, and adds a channel to the set only
 * once its parts have passed. The links between channels are checked last, over the whole set. The
 * first failure ends the reading, and the half-filled set is dropped with it.
 */
#include "Application/math/mathChannelsFile.h"

#include "Foundation/files/documentPaths.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/numberParsing.h"
#include "Foundation/helpers/xmlHelpers.h"

#include <wx/filename.h>

#include <algorithm>
#include <climits>

namespace {

constexpr int highestFrameReference = 1023;

/// A number in 0 … `highest`; −1 for anything else. `absent` stands for an attribute that is not there.
int numberIn(const wxXmlNode& node, const char* attribute, int highest, int absent = -1) {
    const wxString* text = findAttribute(node, attribute);
    // Only a missing attribute takes `absent`. One that is there but does not parse gives −1, so
    // damaged text is refused and not replaced by a default.
    const long number = text ? toLongOr(*text, -1) : absent;
    return number >= 0 && number <= highest ? static_cast<int>(number) : -1;
}

bool isStoredName(const wxString& name) {
    wxString rest;
    return name.StartsWith(MathChannel::namePrefix, &rest) && !rest.empty() && hasOnlyNameCharacters(rest);
}

// Needs the compiled program in place, whose lookbacks give the number of references to expect.
// For `[RPM] - [RPM-2]` the two slots start at 0 and take 0 and 2 from the file.
Result<void> readReferences(const wxXmlNode& element, MathChannel& channel) {
    std::vector<int>& lookbacks = channel.program.referenceLookbacks;
    for (const wxXmlNode& reference : XmlChildren(&element, "reference")) {
        const int id = numberIn(reference, "guid", lastMathChannelId);
        if (id < 0 || (id > highestFrameReference && !isMathChannelId(id)))
            return Failure{"Invalid channel reference."};
        const int lookback = numberIn(reference, "lookback", INT_MAX, 0);
        if (lookback < 0) return Failure{"Invalid sample offset."};
        // Checked before the write below, which would otherwise run past the end: the compiled
        // program has one lookback for each pair of brackets.
        if (channel.referenceIds.size() == lookbacks.size()) return Failure{"Too many channel references."};
        lookbacks[channel.referenceIds.size()] = lookback;
        channel.referenceIds.push_back(id);
    }
    if (channel.referenceIds.size() < lookbacks.size())
        return Failure{"Incomplete references in " + channel.name};
    return {};
}

Result<void> readChannel(const wxXmlNode& element, MathChannels& set) {
    MathChannel channel{
        {element.GetAttribute("name"), element.GetAttribute("expression"), element.GetAttribute("unit")},
        numberIn(element, "id", lastMathChannelId)};
    if (!isMathChannelId(channel.id) || set.findById(channel.id))
        return Failure{"Invalid or duplicate math channel ID."};
    // The default of 2 stands where the attribute is missing; 7 is over the limit and fails.
    channel.decimalPoints =
        numberIn(element, "decimalPoints", MathChannel::mostDecimalPoints, channel.decimalPoints);
    if (channel.decimalPoints < 0) return Failure{"Invalid math channel decimal points."};

    auto program = MathProgram::compile(channel.expression.utf8_string());
    if (!program || !isStoredName(channel.name) || set.findByName(channel.name) != noChannel)
        return Failure{"Invalid math channel: " + channel.name};
    channel.program = std::move(*program);
    if (auto read = readReferences(element, channel); !read) return read;

    // Keeps the next id above each one read, whatever the attribute said: with `nextId` 8193 and a
    // channel 8193 it becomes 8194.
    set.nextId = std::max(set.nextId, channel.id + 1);
    set.channels[channel.id] = channel;
    return {};
}

void writeChannel(wxXmlNode* element, const MathChannel& channel) {
    addNumber(element, "id", channel.id);
    element->AddAttribute("name", channel.name);
    element->AddAttribute("expression", channel.expression);
    element->AddAttribute("unit", channel.unit);
    addNumber(element, "decimalPoints", channel.decimalPoints);
    for (std::size_t i = 0; i < channel.referenceIds.size(); ++i) {
        wxXmlNode* reference = addXmlChild(element, "reference");
        addNumber(reference, "guid", channel.referenceIds[i]);
        // Zero is left out, since the reader takes a missing lookback as 0.
        if (const int lookback = channel.program.referenceLookbacks[i])
            addNumber(reference, "lookback", lookback);
    }
}

} // namespace

Result<MathChannels> readMathChannels(const wxString& path) {
    MathChannels set;
    if (!wxFileName::Exists(path)) return set;
    const auto document = loadXmlFile(path);
    const wxXmlNode* root = document ? document->GetRoot() : nullptr;
    if (!root || root->GetName() != "mathChannels" || root->GetAttribute("version") != "1")
        return Failure{"Cannot read math channels XML: " + path};

    // One past the last id is allowed, as that is what the set holds once the last id has been
    // given.
    set.nextId = numberIn(*root, "nextId", lastMathChannelId + 1, firstMathChannelId);
    if (set.nextId < firstMathChannelId) return Failure{"Invalid next math channel ID."};
    for (const wxXmlNode& element : XmlChildren(root, "channel"))
        if (const auto read = readChannel(element, set); !read) return Failure{read.error()};
    // Has to wait for the last channel, because a formula may refer to one that stands further
    // down in the file.
    if (const auto sound = set.validateDependencies(); !sound) return Failure{sound.error()};
    return set;
}

Result<void> writeMathChannels(const wxString& path, const MathChannels& set) {
    if (!ensureFolder(wxFileName(path).GetPath())) return Failure{"Cannot create math channels directory."};
    wxXmlDocument document;
    wxXmlNode* const root = addXmlRoot(document, "mathChannels");
    root->AddAttribute("version", "1");
    addNumber(root, "nextId", set.nextId);
    for (const auto& [id, channel] : set.channels)
        writeChannel(addXmlChild(root, "channel"), channel);
    if (!writeXmlFile(path, document)) return Failure{"Cannot save math channels XML: " + path};
    return {};
}
