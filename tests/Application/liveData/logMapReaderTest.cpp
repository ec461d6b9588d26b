#include "Application/liveData/liveData.h"
#include "support/common/tempFolder.h"

#include <gmock/gmock.h>

namespace {

using testing::HasSubstr;

/// A definition with these elements among its channels, and what follows them.
std::string definition(const std::string& variables, const std::string& rest = "") {
    return "<log><frameData><variables>" + variables + "</variables></frameData>" + rest + "</log>";
}

class LogMapReader : public testing::Test {
protected:
    Result<void> load(const std::string& xml) { return map.parseXMLFile(folder.write("channels.xml", xml)); }

    TempFolder folder;
    LiveData liveData;
    eLogMap& map = liveData.liveMap;
};

TEST_F(LogMapReader, BitFieldsShareBytesAndDecodeWhatWasPutIn) {
    ASSERT_TRUE(load(definition(R"(
        <symbol guid="0" name="a" type="value" storage="ubyte:3"/>
        <symbol guid="1" name="b" type="value" storage="ubyte:3"/>
        <symbol guid="2" name="c" type="value" storage="ubyte:4"/>
        <symbol guid="3" name="d" type="value" storage="word" divider="10"/>)")));
    EXPECT_EQ(map.frameSize(), 4);
    EXPECT_EQ(map.entryAt(1).freeBits, 2);
    EXPECT_EQ(map.entryAt(3).byteOffset, 2);

    eLogFrame frame;
    frame.bytes = {0b00'110'101, 0b1001, 0x10, 0x27};
    const float expected[] = {5, 6, 9, 1000};
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(map.entryAt(i).valueIn(frame, false), expected[i]) << i;
}

TEST_F(LogMapReader, ReadsAttributesWithTheirDefaults) {
    ASSERT_TRUE(load(definition(R"(
        <symbol guid="0" name="bare" type="value" storage="ubyte"/>
        <symbol guid="1" name="full" type="paramList:state" storage="sword" unit="C" divider="-10" gaugeMin="-5.5"
                gaugeMax="20" alarm="12" alarmCond="lt" group=" Fuel,!Ignition, Idle " userName="Full one"
                logFreqMult="3" interpolate="0" offset="-40.9" tick="x"/>
        <paramlist name="state" bitfield="1"> <list value="0" name="Off"/> <list value="1" name="A"/> </paramlist>
        <symbol guid="2" name="late" type="paramList:state" storage="ubyte"/>)")));

    const eLogMapEntry& bare = map.entryAt(0);
    EXPECT_EQ(bare.userName, "bare");
    EXPECT_EQ(bare.display.max, 1);
    EXPECT_EQ(bare.display.alarm, 1);
    EXPECT_EQ(bare.priority, 255);
    EXPECT_TRUE(bare.interpolate);

    const eLogMapEntry& full = map.entryAt(1);
    EXPECT_EQ(full.userName, "Full one");
    EXPECT_EQ(full.unit(), L"°C");
    EXPECT_FLOAT_EQ(full.divider, 0.1f);
    EXPECT_EQ(full.display.min, -5.5f);
    EXPECT_EQ(full.minLimit, -5.5f);
    EXPECT_EQ(full.display.redline, 20);
    EXPECT_EQ(full.display.alarm, 12);
    EXPECT_EQ(full.display.alarmCondition, AlarmCondition::lower);
    EXPECT_EQ(full.elementCount, 3);
    EXPECT_EQ(full.offset, -40);
    EXPECT_EQ(full.tick, 100);
    EXPECT_FALSE(full.interpolate);
    EXPECT_EQ(full.getValueText(1), "A");
    ASSERT_EQ(full.groups.size(), 3u);
    EXPECT_TRUE(full.groups[1].negated);
    EXPECT_EQ(full.groups[1].group, "Ignition");
    EXPECT_EQ(full.groups[2].group, " Idle");

    EXPECT_TRUE(map.entryAt(2).values.empty()) << "a list serves only the channels before it";
}

TEST_F(LogMapReader, RefusesWhatTheProgramCannotRelyOn) {
    const std::string first = R"(<symbol guid="0" name="first" type="value" storage="ubyte"/>)";
    const auto second = [&](const std::string& attributes) {
        return definition(first + "<symbol name=\"second\" " + attributes + "/>");
    };
    const struct {
        std::string xml;
        const char* error;
    } cases[] = {
        {definition(first + R"(<symbol guid="1" name="b" type="value" storage="ubyte"/>
                               <symbol guid="3" name="c" type="value" storage="ubyte"/>)"),
         "Log channels missing guid 2 "},
        {second(R"(type="value" storage="ubyte")"), "Log channel second guid undefined!"},
        {second(R"(guid="0" type="value" storage="ubyte")"), "Log channel second has duplicated guid! (0)"},
        {second(R"(guid="1000" type="value" storage="ubyte")"),
         "Log channel second guid value invalid! (1000)"},
        {second(R"(guid="1" type="number" storage="ubyte")"), "second"},
        {second(R"(guid="1" type="value" storage="qword")"), "second"},
        {second(R"(guid="1" type="value" storage="ubyte" logFreqMult="515")"), "second"},
        {second(R"(guid="1" type="value" storage="word" logFreqMult="2000000000")"), "second"},
        {second(R"(guid="1" type="value" storage="ubyte:1" logFreqMult="500")"), "second"},
        {second(R"(guid="1" type="value" storage="ubyte")").substr(0, 90), "channels.xml"},
        {"<log/>", "no channels"},
        {"", "channels.xml"},
    };
    for (const auto& each : cases) {
        ASSERT_TRUE(load(definition(first)));
        const auto result = load(each.xml);
        ASSERT_FALSE(result) << each.xml;
        EXPECT_THAT(result.error().utf8_string(), HasSubstr(each.error));
        EXPECT_THAT(result.error().utf8_string(), HasSubstr("channels.xml"));
        EXPECT_EQ(map.channelCount(), 0);
    }
    EXPECT_FALSE(map.parseXMLFile(folder.path("missing.xml")));
}

TEST_F(LogMapReader, GroupsComeFromTheFileOrFromTheChannels) {
    const std::string channels = R"(
        <symbol guid="0" name="a" type="value" storage="ubyte" group="fuel" color="3"/>
        <symbol guid="1" name="b" type="value" storage="ubyte" group="Boost,!fuel"/>
        <symbol guid="2" name="c" type="value" storage="ubyte" group="Debug"/>)";
    ASSERT_TRUE(load(definition(channels)));
    ASSERT_EQ(map.groups().size(), 2u);
    EXPECT_EQ(map.groups()[0].name, "Boost");
    const eLogSymbol* fuel = map.findGroup("fuel");
    ASSERT_TRUE(fuel && fuel->members.size() == 2);
    EXPECT_EQ(fuel->members[0].colour, 3);
    EXPECT_EQ(fuel->members[1].colour, 7) << "a negated membership";

    ASSERT_TRUE(load(definition(channels, R"(<logGroups><group name="Mine">
        <item name="c" color="5"/> <item name="gone"/> <item name="a"/></group></logGroups>)")));
    ASSERT_EQ(map.groups().size(), 1u);
    ASSERT_EQ(map.groups()[0].members.size(), 2u);
    EXPECT_EQ(map.groups()[0].members[0].index, 2);
    EXPECT_EQ(map.groups()[0].members[0].colour, 5);
}

} // namespace
