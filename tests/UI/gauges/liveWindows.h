/*
 * Sets up live data for the window tests that derive from it. The constructor parses a small log
 * definition into the map, and record then plays the engine by writing one frame in that layout.
 * Windows find the data through the ProgramObject members, which install it for as long as a test
 * runs.
 */
#pragma once

#include "Application/channels/logChannelSettings.h"
#include "UI/desktops/testDesktops.h"

/// The windows of live channels, over a small definition and frames of the test's making.
class LiveWindowsTest : public DesktopsTest {
protected:
    LiveWindowsTest() {
        const auto loaded = live.liveMap.parseXMLFile(foundation.folder.write("live.xml", R"(<log>
            <frameData><variables>
            <symbol guid="0" name="zero" userName="None" type="value" storage="ubyte"/>
            <symbol guid="3" name="RPM" userName="Engine speed" type="value" storage="word" unit="rpm"
                gaugeMax="8000" maxLimit="20000" alarm="7000" alarmCond="gt" gauge="1"/>
            <symbol guid="1" name="Batt" userName="Battery" type="value" storage="word" divider="10" unit="V"
                gaugeMax="16" gauge="1"/>
            <symbol guid="2" name="state" userName="Engine state" type="paramList" storage="ubyte"/>
            <paramlist name="state"><list value="0" name="Off"/><list value="1" name="On"/></paramlist>
            </variables></frameData>
            <logGroups><group name="Engine"><item name="RPM" color="7"/><item name="Batt" color="1"/></group>
            </logGroups></log>)"));
        // EXPECT, because ASSERT returns from its function and cannot be used in a constructor.
        EXPECT_TRUE(loaded) << loaded.error();
    }

    /// What a running engine sends.
    void record(int rpm, int decivolts, int state = 0) {
        eLogFrame frame;
        // The offsets follow the storage sizes in the definition: byte 0 is "zero", 1 and 2 the
        // speed, 3 and 4 the battery, 5 the state. With the divider of 10, 123 means 12.3 V.
        writeLittleEndian<std::uint16_t>(frame.bytes, 1, rpm);
        writeLittleEndian<std::uint16_t>(frame.bytes, 3, decivolts);
        frame.bytes[5] = static_cast<std::uint8_t>(state);
        live.frames.record({&frame, 1});
        live.history.add(frame);
    }

    // Positions in the map, not ids: the same channels have the ids 3, 1 and 2.
    static constexpr int rpm = 1, battery = 2, engineState = 3;

    // Declared first and so destroyed last, after the members that refer to it.
    LiveData live;
    LogChannelSettings channelSettings{live};

private:
    ProgramObject<LiveData> m_live{live};
    ProgramObject<LogChannelSettings> m_settings{channelSettings};
    ProgramObject<eChildrenManager> m_manager{manager};
};
