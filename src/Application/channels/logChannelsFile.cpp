/*
 * Loads and saves the channel settings as XML, in metric units. Frame channels are matched by name
 * and written into their records, client channels by id and replaced as a set. Loading ends by
 * resetting the observed ranges, which depend on the minimum just read. A single change is merged
 * under a lock: the file is read again, only the fields that the caller altered are laid over it,
 * and everything is saved. Saving carries over frame channels in the old file that the live map
 * does not know.
 */
#include "Application/channels/logChannelsFile.h"

#include "Application/channels/logChannelSettings.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/numberParsing.h"
#include "Foundation/helpers/xmlHelpers.h"

#include <wx/log.h>

#include <cmath>
#include <functional>
#include <limits>
#include <utility>

namespace {

/// The attributes of a channel's element, beside its name or id and the alarm's condition.
constexpr std::pair<const char*, float ChannelDisplaySettings::*> numbers[] = {
    {"Min", &ChannelDisplaySettings::min},
    {"Max", &ChannelDisplaySettings::max},
    {"Redline", &ChannelDisplaySettings::redline},
    {"Alarm", &ChannelDisplaySettings::alarm},
};
// Written as 1 or 0; on reading, every integer other than 0 means on.
constexpr std::pair<const char*, bool ChannelDisplaySettings::*> switches[] = {
    {"AlarmEnabled", &ChannelDisplaySettings::alarmEnabled},
    {"Autoscale", &ChannelDisplaySettings::autoscale},
};

/// Takes each attribute that is there and makes sense. False when one does not.
bool readAttributes(const wxXmlNode& element, ChannelDisplaySettings& settings) {
    // A bad or absent attribute only clears this flag: its field keeps the former value and
    // reading goes on. Frame channels accept such partial results, client channels do not.
    bool isWhole = true;
    for (const auto& [name, field] : numbers) {
        double number = 0;
        // The limit also turns away infinity and NaN, and keeps the cast to float within its
        // range.
        const bool isNumber = toDoubleLenient(element.GetAttribute(name), &number) &&
                              std::abs(number) <= std::numeric_limits<float>::max();
        if (isNumber) settings.*field = static_cast<float>(number);
        isWhole &= isNumber;
    }
    long code = 0;
    for (const auto& [name, field] : switches) {
        const bool isNumber = element.GetAttribute(name).ToCLong(&code);
        if (isNumber) settings.*field = code != 0;
        isWhole &= isNumber;
    }
    // Only codes 0 to 2 are accepted, so the cast cannot yield an unnamed condition.
    const bool isKnown = element.GetAttribute("AlarmCondition").ToCLong(&code) && code >= 0 && code <= 2;
    if (isKnown) settings.alarmCondition = static_cast<AlarmCondition>(code);
    return isWhole && isKnown;
}

void writeAttributes(wxXmlNode& element, const ChannelDisplaySettings& settings,
                     const std::function<wxString(float)>& textOf) {
    for (const auto& [name, field] : numbers)
        element.AddAttribute(name, textOf(settings.*field));
    for (const auto& [name, field] : switches)
        element.AddAttribute(name, settings.*field ? "1" : "0");
    addNumber(&element, "AlarmCondition", static_cast<int>(settings.alarmCondition));
}

/// A client channel counts only as a whole.
void readClientChannel(const wxXmlNode& element, LogChannelSettings::ClientSettings& all) {
    const long id = attributeAsLong(&element, "Id", noChannel);
    ChannelDisplaySettings settings;
    // The id is checked to fit an int before it is cast, as long is wider on some platforms. If an
    // id occurs twice, the later element wins.
    if (readAttributes(element, settings) && settings.isValid() && std::in_range<int>(id) &&
        isClientChannelId(static_cast<int>(id)))
        all[static_cast<int>(id)] = settings;
}

void writeFrameChannel(wxXmlNode& root, const eLogMapEntry& channel) {
    int decimals = 2;
    // Adds a decimal for each further power of ten in the divider, up to six: 100 or less keeps 2,
    // and 1000 gives 3.
    for (float step = 100; step < channel.divider && decimals < 6; step *= 10)
        ++decimals;
    ChannelDisplaySettings settings = channel.display;
    // The range is taken from the getters, which may differ from the one in `display`.
    settings.min = channel.getMinValue(false);
    settings.max = channel.getMaxValue(false);
    wxXmlNode* element = addXmlChild(&root, "Channel");
    element->AddAttribute("Name", channel.name);
    writeAttributes(*element, settings, [=](float value) { return wxString::FromCDouble(value, decimals); });
}

void writeClientChannel(wxXmlNode& root, int id, const ChannelDisplaySettings& settings) {
    wxXmlNode* element = addXmlChild(&root, "ClientChannel");
    addNumber(element, "Id", id);
    // Nine significant digits are enough to restore a float exactly.
    writeAttributes(*element, settings, [](float value) { return wxString::Format("%.9g", value); });
}

/// Other firmware versions have channels that this one lacks; their settings wait in the file.
void keepForeignChannels(wxXmlNode& root, const wxXmlDocument& oldFile, const eLogMap& map) {
    // The nodes are copied because the old document still owns its own; the new root takes
    // ownership of the copies.
    for (const wxXmlNode& channel : XmlChildren(oldFile.GetRoot(), "Channel"))
        if (map.findChannelIndex(ifDefined(channel.GetAttribute("Name"))) == noChannel)
            root.AddChild(new wxXmlNode(channel));
}

void logAlarmChannels(const eLogMap& map) {
    for (int index = 1; index < map.channelCount(); ++index)
        if (const eLogMapEntry& channel = map.entryAt(index); channel.display.alarmEnabled)
            wxLogStatus("Alarm for channel = %d  %s", index, channel.userName);
}

void readSettings(const wxXmlDocument& file, LogChannelSettings& settings) {
    eLogMap& map = settings.liveMap();
    // Values go straight into the records, so a channel that the file does not name keeps what it
    // has. Asking for at least 1 excludes record 0 along with names that are not found.
    for (const wxXmlNode& element : XmlChildren(file.GetRoot(), "Channel"))
        if (const int index = map.findChannelIndex(ifDefined(element.GetAttribute("Name"))); index >= 1)
            readAttributes(element, map.entryAt(index).display);
    // Collected apart and then swapped in whole, so client channels that are not in the file lose
    // their stored settings.
    LogChannelSettings::ClientSettings client;
    for (const wxXmlNode& element : XmlChildren(file.GetRoot(), "ClientChannel"))
        readClientChannel(element, client);
    settings.setClientSettings(std::move(client));
}

} // namespace

void loadLogChannelsConfig(LogChannelSettings& settings) {
    const wxString path = documentPaths().logChannelsFile();
    if (const auto file = loadXmlFile(path)) {
        readSettings(*file, settings);
    } else {
        setAsideUnreadableFile(path);
        // Client settings of an earlier load must not survive; the frame channels' records are
        // left as they are.
        settings.setClientSettings({});
    }
    settings.liveMap().resetObservedRanges(); // they begin at the user's minimum
    logAlarmChannels(settings.liveMap());
}

Result<void> changeLogChannel(LogChannelSettings& settings, int channel,
                              const ChannelDisplaySettings& changed) {
    // Has to be taken before the file is read again; otherwise changes that another program
    // instance saved would be mistaken for the caller's own.
    const ChannelDisplaySettings before = settings.get(channel);
    // Lives until the function returns and so spans both the reading and the saving. Between them
    // no other holder of the lock can save.
    const SharedFileLock lock(documentPaths().logChannelsFile());
    if (const auto file = loadXmlFile(documentPaths().logChannelsFile())) readSettings(*file, settings);
    ChannelDisplaySettings stored = settings.get(channel);
    const auto take = [&](auto field) {
        // If the caller raised Max from 200 to 250 while the file's Alarm went from 150 to 180,
        // only Max differs from `before`, so 250 and 180 are both kept.
        if (changed.*field != before.*field) stored.*field = changed.*field;
    };
    for (const auto& [name, field] : numbers)
        take(field);
    for (const auto& [name, field] : switches)
        take(field);
    take(&ChannelDisplaySettings::alarmCondition);
    const Result<void> set = settings.set(channel, stored);
    // Settings that were refused are not saved. If saving fails, the new settings still hold in
    // memory.
    return set ? saveLogChannelsConfig(settings) : set;
}

Result<void> saveLogChannelsConfig(const LogChannelSettings& settings) {
    const wxString path = documentPaths().logChannelsFile();
    const eLogMap& map = settings.liveMap();
    logAlarmChannels(map);
    wxXmlDocument document;
    wxXmlNode* const root = addXmlRoot(document, "LogChannelsConfiuguration");
    root->AddAttribute("version", "1.0");
    for (int index = 1; index < map.channelCount(); ++index)
        writeFrameChannel(*root, map.entryAt(index));
    // The old file must be read before it is replaced below, or the channels unknown to this map
    // would be lost.
    if (const auto oldFile = loadXmlFile(path)) {
        keepForeignChannels(*root, *oldFile, map);
    } else {
        setAsideUnreadableFile(path);
    }
    for (const auto& [id, client] : settings.clientSettings())
        writeClientChannel(*root, id, client);

    // The folder comes first, and without it no writing is attempted.
    const bool saved = ensureFolder(documentPaths().configurationFolder()) && writeXmlFile(path, document);
    if (!saved) return Failure{"Cannot save channel configuration: " + path};
    return {};
}
