/*
 * Checks how display ranges and alarms of channels are kept: their defaults, their way through the
 * configuration file, their units and the alarms raised from them. The fixture joins three kinds
 * of channels, those of the log frame, groups of them and one math channel, behind a single
 * LogChannelSettings. Tests change settings, save them and call loadMap, which parses the log map
 * anew and then reads the file, much as a restart would. The alarm tests feed frames whose words
 * lie where that map expects them.
 */
#include "Application/channels/logChannelSettings.h"
#include "Application/channels/alarmWatch.h"
#include "Application/channels/channelReader.h"
#include "Application/channels/logChannelsFile.h"
#include "support/common/foundation.h"

#include <gmock/gmock.h>
#include <wx/filename.h>

#include <fstream>
#include <limits>
#include <sstream>

namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

// Stands in for the math channels with a single channel, 8192. Its newest sample is 5, after one
// that is not a number, and tests change the values directly to move it across an alarm limit.
class OneMathChannel : public MathChannelSource {
public:
    std::vector<int> ids() const override { return {8192}; }
    int findByName(const wxString&) const override { return noChannel; }
    wxString displayName(int) const override { return "math.a"; }
    wxString unit(int) const override { return "kg"; }
    ValueRange displayRange(int) override { return {-2, 7}; }
    // Other ids give an empty span, which is how a channel that no longer exists, such as 8193,
    // looks to its reader.
    std::span<const float> samples(int id, int) override {
        return id == 8192 ? std::span<const float>(values) : std::span<const float>();
    }
    std::array<float, 2> values{std::numeric_limits<float>::quiet_NaN(), 5};
};

class ChannelSettings : public testing::Test {
protected:
    void SetUp() override {
        loadMap("");
        liveData.liveMap.mathChannels = &math;
    }

    // Parses a map of four fixed channels plus the given symbols, then loads the settings file.
    // The order matters: the file names frame channels by their names, which have to be in the map
    // first. A failed parse ends this method but not the test that called it.
    void loadMap(const std::string& more) {
        const auto loaded = liveData.liveMap.parseXMLFile(
            foundation.folder.write("a.xml", R"(<log><frameData><variables>
            <symbol guid="0" name="zero" type="value" storage="ubyte"/>
            <symbol guid="1" name="lambda" type="value" storage="word" divider="1000" gaugeMax="2"/>
            <symbol guid="2" name="canEGT1" type="value" storage="word" unit="C" gaugeMin="100" gaugeMax="900"/>
            <symbol guid="3" name="canEGT3" type="value" storage="word" unit="C" gaugeMin="0" gaugeMax="800"/>)" +
                                                 more + "</variables></frameData></log>"));
        ASSERT_TRUE(loaded) << loaded.error();
        loadLogChannelsConfig(settings);
    }

    static eLogFrame frameOf(std::initializer_list<int> words) {
        eLogFrame frame;
        // The ubyte channel "zero" takes byte 0, so the words begin at byte 1: lambda at 1, the
        // two exhaust temperatures at 3 and 5, and a word added through loadMap at 7.
        std::size_t offset = 1;
        for (const int word : words) {
            writeLittleEndian<std::uint16_t>(frame.bytes, offset, word);
            offset += 2;
        }
        return frame;
    }
    void record(std::initializer_list<int> words) {
        const eLogFrame frame = frameOf(words);
        liveData.frames.record({&frame, 1});
    }

    wxString file() { return foundation.documents.logChannelsFile(); }
    std::string fileContent() {
        std::stringstream content;
        content << std::ifstream(file().utf8_string()).rdbuf();
        return content.str();
    }
    // Replaces the whole file, past the settings in memory. They learn of it at the next loadMap
    // or when a change is stored.
    void writeFile(const std::string& channels) {
        ensureFolder(foundation.documents.configurationFolder());
        std::ofstream(file().utf8_string())
            << "<LogChannelsConfiuguration>" + channels + "</LogChannelsConfiuguration>";
    }

    // The group of both exhaust temperatures of the map.
    static constexpr int egtGroup = 4099;

    TestFoundation foundation;
    LiveData liveData;
    OneMathChannel math;
    // Refers to liveData, so it has to be declared after it.
    LogChannelSettings settings{liveData};
};

TEST_F(ChannelSettings, StartWithWhatTheChannelsAreDefinedFor) {
    // The group spans its elements: 100 to 900 and 0 to 800 give 0 to 900. The alarm limit starts
    // at the upper end.
    const ChannelDisplaySettings group = settings.get(egtGroup);
    EXPECT_EQ(group.min, 0);
    EXPECT_EQ(group.max, 900);
    EXPECT_EQ(group.alarm, 900);
    EXPECT_FALSE(group.autoscale);
    EXPECT_EQ(settings.get(8192).min, -2);
    EXPECT_EQ(settings.get(8192).redline, 7);
    EXPECT_TRUE(settings.get(8192).autoscale);
    EXPECT_EQ(settings.get(4100).max, 1) << "switches are on or off";
    EXPECT_EQ(settings.get(1).max, 2);
}

TEST_F(ChannelSettings, SurviveAFileAndAnotherFirmware) {
    // Channel 4 exists in this map but not in the next one. Its settings must outlast a save made
    // while it is unknown, so that they are back when the first map returns.
    loadMap(R"(<symbol guid="4" name="newer" type="value" storage="ubyte"/>)");
    const ChannelDisplaySettings changed{0.5f, 1.5f, 1.25f, 0.875f, AlarmCondition::lower, true, true};
    for (const int channel : {1, 4, egtGroup, 8192})
        ASSERT_TRUE(settings.set(channel, changed));
    ASSERT_TRUE(saveLogChannelsConfig(settings));

    loadMap("");
    // This save has to carry over the file's entry for "newer", although no channel of the current
    // map bears that name.
    ASSERT_TRUE(saveLogChannelsConfig(settings));
    loadMap(R"(<symbol guid="4" name="newer" type="value" storage="ubyte"/>)");
    for (const int channel : {1, 4, egtGroup, 8192}) {
        const ChannelDisplaySettings loaded = settings.get(channel);
        EXPECT_EQ(loaded.min, 0.5f) << channel;
        // The new channel has no divider, so 0.875 is written as 0.88; lambda, with its divider of
        // 1000, keeps three decimals.
        EXPECT_EQ(loaded.alarm, channel == 4 ? 0.88f : 0.875f)
            << "two decimals, or as many as the channel has";
        EXPECT_EQ(loaded.alarmCondition, AlarmCondition::lower);
        EXPECT_TRUE(loaded.alarmEnabled && loaded.autoscale);
    }
    EXPECT_FALSE(settings.get(2).autoscale);
}

TEST_F(ChannelSettings, AreWrittenRoundedForFrameChannelsAndExactForOthers) {
    loadMap(R"(<symbol guid="4" name="RPM" type="value" storage="word" gaugeMax="8000"/>)");
    ASSERT_TRUE(settings.set(4, {.min = 0, .max = 8000, .redline = 1234.567f, .alarm = 7500}));
    ASSERT_TRUE(settings.set(8192, {.min = 0.1f, .max = 7, .redline = 7, .alarm = 7}));
    ASSERT_TRUE(saveLogChannelsConfig(settings));
    // Nine significant digits are enough to read the same float back, so 0.1f returns unchanged
    // from 0.100000001, while the frame channel's 1234.567 comes back as 1234.57.
    EXPECT_THAT(fileContent(), AllOf(HasSubstr("<LogChannelsConfiuguration version=\"1.0\">"),
                                     HasSubstr("Redline=\"1234.57\""), HasSubstr("Min=\"0.100000001\"")));

    loadLogChannelsConfig(settings);
    EXPECT_EQ(settings.get(4).redline, 1234.57f);
    EXPECT_EQ(settings.get(8192).min, 0.1f);
}

TEST_F(ChannelSettings, AutoscaleBeginsAtTheUsersMinimum) {
    constexpr char rpm[] = R"(<symbol guid="4" name="RPM" type="value" storage="word" gaugeMax="8000"/>)";
    loadMap(rpm);
    ASSERT_TRUE(settings.set(4, {.min = 2000, .max = 8000}));
    // Setting a minimum also moves the start of the observed range, and so does loading it from
    // the file after the map was parsed again.
    EXPECT_EQ(settings.liveMap().entryAt(4).observedMin, 2000);
    ASSERT_TRUE(saveLogChannelsConfig(settings));

    loadMap(rpm);
    EXPECT_EQ(settings.liveMap().entryAt(4).observedMin, 2000);
}

TEST_F(ChannelSettings, TakeOnlyWhatMakesSenseFromAFile) {
    // A comma is taken as the decimal point. A value that is no finite number leaves the default
    // of that field alone, and the rest of the entry still counts. The client entries are dropped
    // as a whole: the first has an empty range, the second lacks Autoscale and the third has an id
    // that is no client channel.
    writeFile(
        R"(<Channel Name="lambda" Max="1,5" Min="nan" Redline="x" AlarmCondition="9"/> <Channel Name="zero" Max="5"/>
        <ClientChannel Id="8192" Min="0" Max="0" Redline="1" Alarm="1" AlarmCondition="0" AlarmEnabled="0" Autoscale="0"/>
        <ClientChannel Id="4099" Min="0" Max="9" Redline="1" Alarm="1" AlarmCondition="0" AlarmEnabled="0"/>
        <ClientChannel Id="100" Min="0" Max="9" Redline="1" Alarm="1" AlarmCondition="0" AlarmEnabled="0" Autoscale="0"/>)");
    loadMap("");
    EXPECT_EQ(settings.get(1).max, 1.5f);
    EXPECT_EQ(settings.get(1).min, 0);
    EXPECT_EQ(settings.get(1).redline, 2);
    // The entry for "zero" is passed over, although its maximum is a proper number.
    EXPECT_EQ(liveData.liveMap.entryAt(0).display.max, 1);
    EXPECT_TRUE(settings.clientSettings().empty());

    // An empty range, an alarm limit that is not a number, and a range whose width of 6e38 exceeds
    // the largest float of about 3.4e38.
    for (const auto& wrong : {ChannelDisplaySettings{5, 5}, ChannelDisplaySettings{0, 1, 1, NAN},
                              ChannelDisplaySettings{-3e38f, 3e38f}})
        for (const int channel : {1, egtGroup})
            EXPECT_FALSE(settings.set(channel, wrong)) << channel;

    liveData.liveMap.entryAt(1).display.min = 3; // as an analog input's calibration may run
    // The range now runs from 3 down to 1.5. Only equal ends are refused, not reversed ones.
    ChannelDisplaySettings downwards = settings.get(1);
    downwards.alarm = 1;
    EXPECT_TRUE(settings.set(1, downwards));
}

TEST_F(ChannelSettings, KeepAnAlarmThatAnotherClientHasSet) {
    loadMap("");
    // Written after loading, so the settings in memory don't know this alarm. Changing the math
    // channel has to read the file again before it writes, or the alarm would be lost.
    writeFile(R"(<Channel Name="lambda" Alarm="0.95" AlarmEnabled="1" AlarmCondition="1"/>)");
    ASSERT_TRUE(changeLogChannel(settings, 8192, {.min = 0, .max = 7}));
    loadMap("");
    EXPECT_TRUE(settings.get(1).alarmEnabled);
    EXPECT_EQ(settings.get(8192).max, 7);

    ChannelDisplaySettings lambda = settings.get(1);
    // The copy in lambda still holds the limit 0.95 when the file already says 0.8. A field that
    // the caller left as it was gives way to the file's newer value.
    writeFile(R"(<Channel Name="lambda" Alarm="0.8" AlarmEnabled="1" AlarmCondition="2"/>)");
    lambda.max = 2;
    ASSERT_TRUE(changeLogChannel(settings, 1, lambda));
    EXPECT_FLOAT_EQ(settings.get(1).alarm, 0.8F);
    EXPECT_FLOAT_EQ(settings.get(1).max, 2);
}

TEST_F(ChannelSettings, AnUnreadableFileIsKept) {
    writeFile("<broken");
    loadMap("");
    // Saving puts the broken file aside under the added ending .bad and writes a complete new one
    // from the settings in memory.
    ASSERT_TRUE(saveLogChannelsConfig(settings));
    EXPECT_THAT(fileContent(), HasSubstr("lambda"));
    EXPECT_TRUE(wxFileName::FileExists(file() + ".bad"));
}

TEST_F(ChannelSettings, GroupsGoByTheUnitsOfTheirElements) {
    foundation.settings.setValue(Option::usedUnits, 1);
    // 900 °C read as 1652 °F. Groups are stored in the unit of their elements, so 212 °F go into
    // the client settings as 100 and come out as 212 again.
    EXPECT_EQ(settings.get(egtGroup).max, 1652);
    ASSERT_TRUE(settings.set(egtGroup, {32, 212, 212, 212, AlarmCondition::greater, true, false}));
    EXPECT_EQ(settings.clientSettings().at(egtGroup).max, 100);
    EXPECT_EQ(settings.displayRange(egtGroup).maximum, 212);
}

TEST_F(ChannelSettings, AutoscaledGroupsFollowTheirElements) {
    eLogMapEntry& element = liveData.liveMap.entryAt(2);
    element.display.autoscale = true;
    element.observedMin = 50;
    element.observedMax = 300;
    // Observed ranges count once a frame has been recorded; until then the group shows its set
    // range.
    EXPECT_EQ(settings.displayRange(egtGroup).maximum, 900) << "nothing is stored";
    record({});
    EXPECT_EQ(settings.displayRange(egtGroup).minimum, 0);
    // The autoscaled element gives 50 to 300 and the other its set 0 to 800, which together make 0
    // to 800.
    EXPECT_EQ(settings.displayRange(egtGroup).maximum, 800);
    liveData.liveMap.resetObservedRanges();
    EXPECT_EQ(settings.displayRange(egtGroup).maximum, 900);
}

TEST_F(ChannelSettings, AlarmsLookAtOneFrame) {
    const auto alarm = [](AlarmCondition condition, float limit) {
        return ChannelDisplaySettings{0, 1000, 1000, limit, condition, true, false};
    };
    ASSERT_TRUE(settings.set(1, alarm(AlarmCondition::lower, 0.9f)));
    ASSERT_TRUE(settings.set(egtGroup, alarm(AlarmCondition::greater, 850)));
    ASSERT_TRUE(settings.set(8192, alarm(AlarmCondition::greater, 4)));
    ASSERT_TRUE(settings.set(8193, alarm(AlarmCondition::greater, -1))); // a math channel that is gone
    // Lambda is 0.8, below 0.9. One element of the group at 851 is enough, even with the other at
    // 0, and the math channel's 5 is above 4.
    record({800, 0, 851});
    EXPECT_THAT(settings.channelsInAlarm(liveData.frames.newestFrame()), ElementsAre(1, egtGroup, 8192));
    EXPECT_TRUE(readChannel(liveData, 1).isAlarm);
    // All values now equal their limits, which is not yet an alarm: both conditions are strict.
    record({900, 0, 850});
    math.values[1] = 4;
    EXPECT_THAT(settings.channelsInAlarm(liveData.frames.newestFrame()), ElementsAre());
}

TEST_F(ChannelSettings, AnAlarmOfASingleFrameStandsForSomeSeconds) {
    loadMap(R"(<symbol guid="4" name="frameStamp" type="value" storage="word"/>)");
    ASSERT_TRUE(settings.set(1, {0, 1000, 1000, 0.9f, AlarmCondition::lower, true, false}));
    AlarmWatch watch(settings, liveData);
    // The stamp lives in the lambda and goes on counting from call to call, so successive frames
    // differ even when their values repeat.
    auto send = [&, stamp = 0](int count, int lambda) mutable {
        for (int i = 0; i < count; ++i)
            liveData.history.add(frameOf({lambda, 0, 0, ++stamp}));
    };
    send(1, 900);
    send(1, 800);
    send(1, 900);
    // The watch finds alarms in follow(), not when frames arrive. The low value is no longer in
    // the newest frame by then, so follow() has to go through the frames since its last call.
    EXPECT_THAT(watch.channels(), ElementsAre());
    watch.follow();
    EXPECT_THAT(watch.channels(), ElementsAre(1));
    // The alarm still stands after three times the frame rate and has ended after five times, so
    // the test leaves the exact holding time open between the two.
    send(3 * logFrameRate, 900);
    watch.follow();
    EXPECT_THAT(watch.channels(), ElementsAre(1));
    send(2 * logFrameRate, 900);
    watch.follow();
    EXPECT_THAT(watch.channels(), ElementsAre());
    send(1, 800);
    watch.follow();
    // Clearing the history ends a standing alarm at once, without waiting for the holding time.
    liveData.history.clear();
    watch.follow();
    EXPECT_THAT(watch.channels(), ElementsAre()) << "the engine is out of sight";
}

} // namespace
