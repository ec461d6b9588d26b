#include "Application/liveData/channelReferences.h"
#include "Application/liveData/liveData.h"
#include "support/common/paths.h"

#include <gtest/gtest.h>

#include <fstream>
#include <map>
#include <sstream>

/// The delivered definition files, as the program reads them.

namespace {

wxString definitionFile(const char* version) {
    return sourceFolder() + "/data/XML/log/version" + version + ".xml";
}

/// What required-channels.txt may ask of a channel, as the file writes it.
std::string attribute(const eLogMapEntry& channel, const std::string& name) {
    if (name == "guid") return std::to_string(channel.guid);
    if (name == "storage") return channel.getStorageName().utf8_string();
    if (name == "type") return channel.getType().utf8_string();
    if (name == "logFreqMult") return std::to_string(channel.elementCount);
    if (name == "divider") return wxString::FromCDouble(channel.divider).utf8_string();
    if (name == "channel") return std::to_string(channel.channel);
    return "unknown attribute";
}

TEST(LiveDefinitions, HaveEveryChannelThatTheProgramLooksUp) {
    LiveData liveData;
    const auto loaded = liveData.liveMap.parseXMLFile(definitionFile("3_075"));
    ASSERT_TRUE(loaded) << loaded.error();

    std::ifstream required((sourceFolder() + "/data/required-channels.txt").utf8_string());
    int count = 0;
    for (std::string line; std::getline(required, line);) {
        std::istringstream words(line.substr(0, line.find('#')));
        std::string name, wanted;
        if (!(words >> name)) continue;
        ++count;
        const eLogMapEntry* channel = liveData.liveMap.findChannel(name.c_str());
        ASSERT_TRUE(channel) << name;
        while (words >> wanted) {
            const std::string key = wanted.substr(0, wanted.find('='));
            if (key == wanted) {
                EXPECT_NE(attribute(*channel, key), "0") << line;
            } else {
                EXPECT_EQ(attribute(*channel, key), wanted.substr(key.size() + 1)) << line;
            }
        }
    }
    EXPECT_GT(count, 200);
}

TEST(LiveDefinitions, KeepEveryValueWithoutTouchingAnother) {
    for (const char* version : {"3_075", "3_070"}) {
        LiveData liveData;
        ASSERT_TRUE(liveData.liveMap.parseXMLFile(definitionFile(version)));
        eLogFrame frame{};
        std::map<std::pair<int, int>, int> written;
        int raw = 0;
        for (int i = 0; i < liveData.liveMap.channelCount(); ++i) {
            eLogMapEntry channel = liveData.liveMap.entryAt(i);
            channel.bindTo(frame);
            const int bits = channel.bitWidth() ? channel.bitWidth() : 8 * channel.getStorageSize() - 1;
            for (int sample = 0; sample < channel.elementCount; ++sample) {
                raw = (raw * 31 + 17) & 0x7FFF;
                written[{i, sample}] = raw & ((1 << bits) - 1);
                channel.setRawValue(written[{i, sample}], sample);
            }
        }
        for (const auto& [place, value] : written)
            EXPECT_EQ(liveData.liveMap.entryAt(place.first).rawValueIn(frame.bytes, place.second), value)
                << liveData.liveMap.entryAt(place.first).name;
    }
}

TEST(LiveDefinitions, LeadFromOldCanStreamsToTodaysChannels) {
    LiveData liveData;
    ASSERT_TRUE(liveData.liveMap.parseXMLFile(definitionFile("3_075")));
    const auto loaded = liveData.referenceMap.parseXMLFile(definitionFile("2_156"));
    ASSERT_TRUE(loaded) << loaded.error();
    int found = 0;
    for (const eLogMapEntry& channel : liveData.referenceMap.channels())
        found += liveData.liveMap.findChannelIndex(ifDefined(channel.name)) != noChannel;
    EXPECT_GT(found, 100);
    EXPECT_EQ(liveData.referenceMap.frameSize(), 0);
}

} // namespace
