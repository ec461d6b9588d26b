#include "Application/channels/logChannelsFile.h"

#include "Application/channels/logChannelSettings.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/numberParsing.h"
#include "Foundation/helpers/xmlHelpers.h"

#include <wx/log.h>

#include <cmath>
#include <limits>

namespace {

/// The attributes of one element, by type. Each answers whether the attribute is there and makes sense; only
/// then it changes the value.
struct Attributes {
    const wxXmlNode& element;

    bool read(const char* name, float& value) const {
        double number = 0;
        if (!toDoubleLenient(element.GetAttribute(name), &number)) return false;
        if (!(std::abs(number) <= std::numeric_limits<float>::max())) return false;
        value = static_cast<float>(number);
        return true;
    }

    bool read(const char* name, bool& value) const {
        long number = 0;
        const bool isNumber = element.GetAttribute(name).ToCLong(&number);
        if (isNumber) value = number != 0;
        return isNumber;
    }

    bool read(const char* name, AlarmCondition& value) const {
        long number = 0;
        const bool isKnown = element.GetAttribute(name).ToCLong(&number) && number >= 0 && number <= 2;
        if (isKnown) value = static_cast<AlarmCondition>(number);
        return isKnown;
    }
};

void readFrameChannel(const wxXmlNode& element, eLogMap& map) {
    const int index = map.findChannelIndex(ifDefined(element.GetAttribute("Name")));
    if (index < 1) return;
    eLogMapEntry& channel = map.entryAt(index);
    const Attributes attributes{element};
    attributes.read("Min", channel.displayMin);
    attributes.read("Max", channel.displayMax);
    attributes.read("Redline", channel.redStart);
    attributes.read("Alarm", channel.alarmValue);
    attributes.read("AlarmEnabled", channel.alarmEnabled);
    attributes.read("AlarmCondition", channel.alarmCondition);
    attributes.read("Autoscale", channel.autoscale);
}

/// A client channel counts only as a whole.
void readClientChannel(const wxXmlNode& element, LogChannelSettings::ClientSettings& all) {
    const long id = attributeAsLong(&element, "Id", noChannel);
    const Attributes attributes{element};
    ChannelDisplaySettings settings;
    const bool isWhole = attributes.read("Min", settings.min) && attributes.read("Max", settings.max) &&
                         attributes.read("Redline", settings.redline) &&
                         attributes.read("Alarm", settings.alarm) &&
                         attributes.read("AlarmCondition", settings.alarmCondition) &&
                         attributes.read("AlarmEnabled", settings.alarmEnabled) &&
                         attributes.read("Autoscale", settings.autoscale);
    if (isWhole && settings.isValid() && std::in_range<int>(id) && isClientChannelId(static_cast<int>(id)))
        all[static_cast<int>(id)] = settings;
}

void writeFrameChannel(wxXmlNode& root, const eLogMapEntry& channel) {
    int decimals = 2;
    for (float step = 100; step < channel.divider && decimals < 6; step *= 10)
        ++decimals;
    const auto number = [&](float value) { return wxString::FromCDouble(value, decimals); };
    const auto flag = [](bool value) { return value ? "1" : "0"; };

    wxXmlNode* element = addXmlChild(&root, "Channel");
    element->AddAttribute("Name", channel.name);
    element->AddAttribute("Min", number(channel.getMinValue(false)));
    element->AddAttribute("Max", number(channel.getMaxValue(false)));
    element->AddAttribute("Redline", number(channel.redStart));
    element->AddAttribute("Alarm", number(channel.alarmValue));
    element->AddAttribute("AlarmEnabled", flag(channel.alarmEnabled));
    element->AddAttribute("AlarmCondition", wxString::Format("%d", static_cast<int>(channel.alarmCondition)));
    element->AddAttribute("Autoscale", flag(channel.autoscale));
}

void writeClientChannel(wxXmlNode& root, int id, const ChannelDisplaySettings& settings) {
    const auto number = [](float value) { return wxString::Format("%.9g", value); };
    const auto flag = [](bool value) { return value ? "1" : "0"; };

    wxXmlNode* element = addXmlChild(&root, "ClientChannel");
    element->AddAttribute("Id", wxString::Format("%d", id));
    element->AddAttribute("Min", number(settings.min));
    element->AddAttribute("Max", number(settings.max));
    element->AddAttribute("Redline", number(settings.redline));
    element->AddAttribute("Alarm", number(settings.alarm));
    element->AddAttribute("AlarmCondition",
                          wxString::Format("%d", static_cast<int>(settings.alarmCondition)));
    element->AddAttribute("AlarmEnabled", flag(settings.alarmEnabled));
    element->AddAttribute("Autoscale", flag(settings.autoscale));
}

/// Other firmware versions have channels that this one lacks; their settings wait in the file.
void keepForeignChannels(wxXmlNode& root, const wxXmlDocument& oldFile, const eLogMap& map) {
    for (const wxXmlNode& channel : XmlChildren(oldFile.GetRoot(), "Channel"))
        if (map.findChannelIndex(ifDefined(channel.GetAttribute("Name"))) == noChannel)
            root.AddChild(new wxXmlNode(channel));
}

void logAlarmChannels(const eLogMap& map) {
    for (int index = 1; index < map.channelCount(); ++index)
        if (const eLogMapEntry& channel = map.entryAt(index); channel.alarmEnabled)
            wxLogStatus("Alarm for channel = %d  %s", index, channel.userName);
}

void readSettings(const wxXmlDocument& file, LogChannelSettings& settings) {
    for (const wxXmlNode& element : XmlChildren(file.GetRoot(), "Channel"))
        readFrameChannel(element, settings.liveMap());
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
        settings.setClientSettings({});
    }
    settings.liveMap().resetObservedRanges(); // they begin at the user's minimum
    logAlarmChannels(settings.liveMap());
}

Result<void> changeLogChannel(LogChannelSettings& settings, int channel,
                              const ChannelDisplaySettings& changed) {
    const ChannelDisplaySettings before = settings.get(channel);
    const SharedFileLock lock(documentPaths().logChannelsFile());
    if (const auto file = loadXmlFile(documentPaths().logChannelsFile())) readSettings(*file, settings);
    ChannelDisplaySettings stored = settings.get(channel);
    const auto take = [&](auto field) {
        if (changed.*field != before.*field) stored.*field = changed.*field;
    };
    for (const auto number : {&ChannelDisplaySettings::min, &ChannelDisplaySettings::max,
                              &ChannelDisplaySettings::redline, &ChannelDisplaySettings::alarm})
        take(number);
    take(&ChannelDisplaySettings::alarmCondition);
    take(&ChannelDisplaySettings::alarmEnabled);
    take(&ChannelDisplaySettings::autoscale);
    const Result<void> set = settings.set(channel, stored);
    return set ? saveLogChannelsConfig(settings) : set;
}

Result<void> saveLogChannelsConfig(const LogChannelSettings& settings) {
    const wxString path = documentPaths().logChannelsFile();
    const eLogMap& map = settings.liveMap();
    logAlarmChannels(map);
    auto* root = new wxXmlNode(wxXML_ELEMENT_NODE, "LogChannelsConfiuguration");
    wxXmlDocument document;
    document.SetRoot(root);
    root->AddAttribute("version", "1.0");
    for (int index = 1; index < map.channelCount(); ++index)
        writeFrameChannel(*root, map.entryAt(index));
    if (const auto oldFile = loadXmlFile(path)) {
        keepForeignChannels(*root, *oldFile, map);
    } else {
        setAsideUnreadableFile(path);
    }
    for (const auto& [id, client] : settings.clientSettings())
        writeClientChannel(*root, id, client);

    const bool saved = ensureFolder(documentPaths().configurationFolder()) && writeXmlFile(path, document);
    if (!saved) return Failure{"Cannot save channel configuration: " + path};
    return {};
}
