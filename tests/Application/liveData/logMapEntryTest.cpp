#include "Application/liveData/channelChoices.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/settings/appSettings.h"
#include "support/common/tempFolder.h"

#include <gtest/gtest.h>

namespace {

class LogMapEntry : public testing::Test {
protected:
    void SetUp() override {
        const auto loaded = map.parseXMLFile(folder.write("a.xml", R"(<log><frameData><variables>
            <symbol guid="0" name="zero" type="value" storage="ubyte"/>
            <symbol guid="1" name="coolantFanHyst" type="value" storage="sbyte" unit="C" logFreqMult="2"/>
            <symbol guid="2" name="CLT" type="value" storage="sword" unit="C" gaugeMin="-20" gaugeMax="140"/>
            <symbol guid="3" name="MAP" type="value" storage="word" unit="kPa"/>
            <symbol guid="4" name="lambda" type="value" storage="word" divider="1000" logFreqMult="3"/>
            <symbol guid="5" name="sensor" type="value" storage="ubyte" unit="V" evaluatorIndex="2" gaugeMin="0"
                    gaugeMax="5" tick="1"/>
            </variables></frameData></log>)"));
        ASSERT_TRUE(loaded) << loaded.error();
    }

    void useImperialUnits() { settings.setValue(Option::usedUnits, 1); }

    TempFolder folder;
    eAppSettings settings;
    ProgramObject<eAppSettings> installedSettings{settings};
    eMemoryMap project;
    eLogMap map{eLogMap::Role::live, &project};
};

TEST_F(LogMapEntry, ReadsSamplesInTheUsersUnits) {
    eLogFrame frame;
    for (int i = 0; i < map.channelCount(); ++i)
        map.entryAt(i).bindTo(frame);
    eLogMapEntry& hysteresis = *map.findChannel("coolantFanHyst");
    eLogMapEntry& pressure = *map.findChannel("MAP");
    eLogMapEntry& lambda = *map.findChannel("lambda");
    hysteresis.setRawValue(-5, 1);
    map.findChannel("CLT")->setRawValue(-300);
    pressure.setRawValue(100);
    lambda.setValue(0.875f, 2);

    EXPECT_EQ(hysteresis.rawValueIn(frame.bytes, 1), -5);
    EXPECT_EQ(map.findChannel("CLT")->rawValueIn(frame.bytes), -300);
    EXPECT_EQ(lambda.valueIn(frame, true, 2), 0.875f);
    EXPECT_EQ(lambda.valueIn(frame, true, 1), 0);

    useImperialUnits();
    EXPECT_FLOAT_EQ(pressure.valueIn(frame, true), 14.503774f);
    EXPECT_EQ(pressure.valueIn(frame, false), 100);
}

TEST_F(LogMapEntry, AnalogInputsBringTheirOwnRangeAndUnit) {
    const eLogMapEntry& sensor = *map.findChannel("sensor");
    EXPECT_EQ(sensor.getMaxValue(true), 5) << "without a calibration the definition counts";
    EXPECT_EQ(sensor.getUnitText(), "V");

    const auto loaded = project.parseXMLFile(folder.write("m.xml", R"(<project><memorymap><variables>
        <symbol name="ainMin2" storage="sword" type="value" divider="10" default="-100"/>
        <symbol name="ainMax2" storage="sword" type="value" divider="10" default="400"/>
        <symbol name="ainUnit2" storage="ubyte" type="paramList" default="1"/>
        <paramlist name="ainUnit2"><list value="0" name="V"/><list value="1" name="bar"/></paramlist>
        </variables></memorymap></project>)"),
                                             3075);
    ASSERT_TRUE(loaded) << loaded.error();
    useImperialUnits();
    EXPECT_EQ(sensor.getMinValue(true), -10);
    EXPECT_EQ(sensor.getGaugeMax(), 40);
    EXPECT_EQ(sensor.getGaugeTick(), 10) << "as many ticks as the defined scale has";
    EXPECT_EQ(sensor.getUnitText(), "bar");
    project.setRawValueByName("ainUnit2", 7);
    EXPECT_EQ(sensor.getUnitText(), "Invalid");
}

TEST_F(LogMapEntry, RawValuesAsTexts) {
    EXPECT_EQ(formatValue(map.entryAt(4), 875), "0.88 ");
    EXPECT_EQ(formatValue(map.entryAt(3), 100), "100 kPa");
    useImperialUnits();
    EXPECT_EQ(formatValue(map.entryAt(3), 100), "14.504 psi");
    EXPECT_EQ(formatValue(map.entryAt(2), 20), L"68 °F");
}

} // namespace
